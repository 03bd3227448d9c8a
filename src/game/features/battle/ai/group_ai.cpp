// A soldier's place in his troop, and his blows.
#include "game/features/battle/ai/group_ai.h"

#include "engine/math/random.h"
#include "game/features/battle/ai/group_combat.h"
#include "game/features/battle/ai/group_states.h"
#include "game/features/battle/ai/troop_ai.h"
#include "game/features/battle/effects/actor_projectile.h"

// Runs a soldier's own decisions and lands his blows. OnUpdate() ticks the state machine that
// OnInit() fills, while messages from the same object bring in the rest: an animation trigger lets
// the current skill strike, and ActorDead takes him out of the fight. He shares the grid with
// others by locking a cell, and GroupID fixes his place in the troop. The troop supplies his camp,
// his side and his target troop.
void GroupAI::Describe(engine::ComponentDescription<GroupAI>& type) {
  type.Message(ActorEvent::AnimationEvent, &GroupAI::OnAnimatonEvent);
  type.Message(ActorEvent::ActorDead, &GroupAI::ActorDead);
}

void GroupAI::OnInit() {
  AddStates(aiFSM.emplace(actor()));
  aiFSM->InitAllStates();
  aiFSM->ChangeState<GroupAIIdle>();
}

void GroupAI::AddStates(AIStateMachine& machine) const {
  machine.Add<GroupAIIdle>();
  // Both fighting states fill the same role, and the soldier's data picks the one his machine
  // gets.
  if (actor().Data->IsMelee()) {
    machine.Add<GroupAICombat>();
  } else {
    machine.Add<GroupAIRangedCombat>();
  }
  machine.Add<GroupAIFollow>();
  machine.Add<GroupAIEscape>();
  machine.Add<GroupAIVictory>();
}

void GroupAIRanged::AddStates(AIStateMachine& machine) const {
  machine.Add<GroupAIIdle>();
  machine.Add<GroupAIRangedCombat>();
  machine.Add<GroupAIFollow>();
}

void GroupAI::OnUpdate() {
  if (!enableAI) {
    return;
  }
  const float delta = Scene().DeltaTime();
  aiFSM->Tick(delta);
  passTime += delta;
  if (passTime > 1) {
    // Taking off 1 keeps the surplus, so the beat doesn't drift: 1.02 goes on from 0.02.
    passTime -= 1;
    RenewRandomOffset();
  }
}

void GroupAI::RenewRandomOffset() {
  constexpr int32_t SmallestCrowd = 6;
  // With fewer than six men there is no scatter.
  randomOffset = InTroop->GetMemberCount() >= SmallestCrowd ? Troop::RandomScatter(2) : engine::Vector3(0);
}

int32_t GroupAI::Camp() const {
  return InTroop->Camp();
}

bool GroupAI::IsAttacker() const {
  return InTroop->IsAttacker();
}

Troop* GroupAI::GetTargetTroop() const {
  const BaseTroopAI* enemy = InTroop->AI().TargetTroop.Get();
  return enemy ? &enemy->InTroop() : nullptr;
}

AICoordinate GroupAI::GetActorTroopPosition() const {
  return InTroop->CellOfPlace(GroupID);
}

bool GroupAI::LockCoord(AICoordinate coord, int32_t lockLevel) {
  // When the cell is refused, currentCoord and _holdsLock stay as they were.
  if (!Grid().LockGrid(coord, *this, lockLevel)) {
    return false;
  }
  currentCoord = coord;
  _holdsLock = true;
  return true;
}

void GroupAI::UnLockCurrentGrid() {
  // The flag is cleared first, so a second call unlocks nothing.
  if (std::exchange(_holdsLock, false)) {
    Grid().UnLockGrid(currentCoord, *this);
  }
}

void GroupAI::HandleGroupEvent(GroupEvent evt) {
  if (evt.eventType == GroupEventType::memberDead) {
    HandleMemberDead(evt);
  }
}

/// Those who stood behind the dead man step forward.
void GroupAI::HandleMemberDead(GroupEvent evt) {
  // Places are counted row by row, so a multiple of Column apart means the same file. With 4
  // columns, when 1 dies, 9 is 8 behind and becomes 5, and 5 becomes 1; 10 is 9 behind and stays.
  if (evt.GroupID < GroupID && (GroupID - evt.GroupID) % InTroop->Column == 0) {
    GroupID -= InTroop->Column;
  }
}

void GroupAI::ActorDead() {
  // Only the first message counts. Clearing enableAI also stops OnUpdate() while the body still
  // falls and fades.
  if (std::exchange(enableAI, false)) {
    isValid = false;
    // The cell is given up before the troop hears of the death.
    UnLockCurrentGrid();
    InTroop->OnMemberDead(*this);
  }
}

void GroupAI::OnAnimatonEvent(const AnimationTrigger& trigger) {
  // The blow falls at the clip's trigger and not when the skill starts, so a clip with two such
  // triggers strikes twice.
  if (trigger.functionName == ActorEvent::animationName_Attack) {
    AttackTarget();
  }
}

void GroupAI::AttackTarget() {
  const SkillData* skill = actor().CurrentSkill();
  if (skill == nullptr) {
    return;
  }
  if (skill->skillType == SkillType::special) {
    ProcessSpecialSkill(*skill);
  } else if (skill->skillType == SkillType::common) {
    ProcessSkill(*skill);
  }
  // Also reached when nobody was struck.
  ProcessSound();
}

void GroupAI::ProcessSpecialSkill(const SkillData& skill) {
  const std::vector<int32_t>& classes =
      ActorTypeData::Instance().GetAttackPriority(skill.attackPriorityConfigIndex);
  // One class is drawn at random, and no other is tried if no enemy troop of that class has men
  // left.
  const int32_t drawn =
      classes[static_cast<size_t>(engine::SharedRandom().Range(0, static_cast<int32_t>(classes.size())))];
  for (const Ref<Troop>& troop : Scene().GetAllTroops()) {
    // The count is checked so that there is a nearest member to strike; the first troop that fits
    // takes the only blow.
    if (troop->Camp() != Camp() && troop->SoldierID() == drawn && troop->GetMemberCount() > 0) {
      Strike(*troop->GetNearestMember(currentCoord));
      return;
    }
  }
}

void GroupAI::ProcessSkill(const SkillData& skill) {
  if (skill.projectileId != 0) {
    // Aimed at the cell, so it flies even if the target has died meanwhile.
    ActorProjectile::Launch(actor(), actor().Position(), GetPositionByCoord(TargetCoord));
  } else if (Target && Target->IsValid()) {
    // The blow comes from the middle of the attacker's cell, and a victim who dies is thrown away
    // from there.
    Target->actor().OnAttack(GetPositionByCoord(currentCoord), skill, *actor().Data);
  }
}
