// A beast's targets and skills.
#include "game/features/battle/ai/hero_ai.h"

#include <algorithm>

#include "game/features/battle/ai/hero_states.h"
#include "game/features/battle/scene/troop.h"
#include "game/features/battle/timeline/battle_controller.h"

// A beast picks the enemy troop to go for and carries out the effects of its skills when they
// land. OnUpdate drives the state machine, whose states call FindTargetTroop and
// ProcessAttackTargetPos to keep TargetTroop and Target current. The blow itself comes from the
// animation: its attack trigger leads to AttackTarget, which acts by the type of the current
// skill. Flying and ground beasts differ here only in the combat state they add.
void BaseHeroAI::Describe(engine::ComponentDescription<BaseHeroAI>& type) {
  type.Message(ActorEvent::AnimationEvent, &BaseHeroAI::OnAnimatonEvent);
}

void FlyHeroAI::AddCombatState(AIStateMachine& machine) const {
  machine.Add<FlyHeroAICombat>();
}

void GroundHeroAI::AddCombatState(AIStateMachine& machine) const {
  machine.Add<GroundHeroAICombat>();
}

void BaseHeroAI::OnInit() {
  AddCombatState(aiState.emplace(actor()));
  aiState->Add<HeroAIIdle>();
  aiState->Add<HeroAIVictory>();
  aiState->Add<HeroAIEscape>();
  aiState->Add<HeroAIBeforeHand>();
  // Comes after all states have been added and before the first change of state.
  aiState->InitAllStates();
  aiState->ChangeState(HeroAIStateName::HeroAIIdleState);
}

void BaseHeroAI::OnUpdate() {
  if (Scene().IsReady()) {
    aiState->Tick(Scene().DeltaTime());
  }
  if (Scene().IsEnd()) {
    // Also right for a defender: if the attackers have lost, both sides are false, and he has won.
    const bool hasWon = Scene().GetController()->IsAttackerWin() == IsAttacker();
    aiState->ChangeState(hasWon ? HeroAIStateName::HeroAIVictoryState : HeroAIStateName::HeroAIEscapeState);
  }
}

void BaseHeroAI::Release() {
  StopAllRoutines();
  if (aiState) {
    // The machine exists only once OnInit has run.
    aiState->Release();
  }
}

bool BaseHeroAI::IsAttacker() const {
  return Scene().GetController()->IsAttackerCamp(camp);
}

void BaseHeroAI::OnBattleEvent(BattleEvent evt, const std::any&) {
  if (evt == BattleEvent::preSkill) {
    aiState->ChangeState<HeroAIBeforeHand>();
  }
}

void BaseHeroAI::FindTargetTroop() {
  const std::vector<Troop*> enemies = Scene().ForemostEnemiesOf(camp);
  const auto nearest = std::ranges::min_element(enemies, {}, [this](const Troop* enemy) {
    // Squared lengths put the troops in the same order as lengths would.
    return engine::SqrLength(enemy->Position() - actor().Position());
  });
  TargetTroop = nearest == enemies.end() ? nullptr : *nearest;
}

// Needs a TargetTroop. It may replace Target on the way, and if the troop has no man to offer, the
// troop's own position is used.
engine::Vector3 BaseHeroAI::ProcessAttackTargetPos() {
  if (ValidTarget() == nullptr) {
    Target = TargetTroop->GetNearestMember(GetCurrentCoord());
  }
  return Target ? Target->actor().Position() : TargetTroop->Position();
}

void BaseHeroAI::OnAnimatonEvent(const AnimationTrigger& trigger) {
  if (trigger.functionName == ActorEvent::animationName_Attack) {
    AttackTarget();
  }
}

void BaseHeroAI::AttackTarget() {
  const SkillData* skill = actor().CurrentSkill();
  if (skill == nullptr) {
    return;
  }
  switch (skill->skillType) {
    case SkillType::beforehand:
      ProcessBeforehandSkill(*skill);
      break;
    case SkillType::special:
      ProcessSpecialSkill(*skill);
      break;
    case SkillType::common:
      ProcessSkill();
      break;
  }
  ProcessSound();
}

void BaseHeroAI::ProcessBeforehandSkill(const SkillData& skill) {
  if (const engine::Transform* mark =
          skill.TagPoint.empty() ? nullptr : Scene().GetTagPoint(skill.TagPoint, 1 - camp)) {
    ProcessLineEffect(mark->Position());
    ProcessTargetEffect(mark->Object());
    // With a projectile, no blow is dealt here; without one, a Target that is still valid is hit
    // at once. Neither happens unless the enemy camp's tag point was found.
    if (skill.projectileId != 0) {
      ShootAt(mark->Position());
    } else if (BaseAI* victim = ValidTarget()) {
      victim->actor().OnAttack(actor().Position(), skill, *actor().Data);
    }
  }
  if (skill.buffID != 0) {
    BuffTroops(skill.buffID, true);
  }
}

void BaseHeroAI::ProcessSpecialSkill(const SkillData& skill) {
  if (skill.attackPriorityConfigIndex == AllTroops) {
    StartRoutine(AttackAll());
  } else {
    ProcessSingleTarget(skill);
  }
}

void BaseHeroAI::ProcessSingleTarget(const SkillData& skill) {
  // The priority list is the outer loop, so it outranks the order of the troops: with priorities
  // 2, 1, a living enemy troop of soldier 2 is struck even if one of soldier 1 stands earlier in
  // the list. Only one man is hit.
  for (const int32_t soldierId :
       ActorTypeData::Instance().GetAttackPriority(skill.attackPriorityConfigIndex)) {
    for (const Ref<Troop>& troop : Scene().GetAllTroops()) {
      if (troop->Alive() && troop->Camp() != camp && troop->SoldierID() == soldierId) {
        Strike(*troop->GetNearestMember(GetCurrentCoord()));
        return;
      }
    }
  }
}

/// It goes on whatever the beast does meanwhile, and ends with it.
engine::Routine BaseHeroAI::AttackAll() {
  // Goes by index and reads the size anew each time, because the list of troops may change while
  // the routine waits between blows.
  for (size_t i = 0; i < Scene().GetAllTroops().size(); ++i) {
    const Troop& troop = *Scene().GetAllTroops()[i];
    if (GroupAI* victim = troop.Camp() != camp ? troop.GetNearestMember(GetCurrentCoord()) : nullptr) {
      Strike(*victim);
      co_await engine::Seconds(0.2f);
    }
  }
}

void BaseHeroAI::ProcessSkill() {
  // TargetPosition was stored when the attack began, so the effect and the damage go to where the
  // Target stood then, even if he has moved since.
  ProcessLineEffect(TargetPosition);
  if (const BaseAI* victim = ValidTarget()) {
    ProcessTargetEffect(victim->Object());
  }
  ProcessDamage(TargetPosition, Target.Get());
}
