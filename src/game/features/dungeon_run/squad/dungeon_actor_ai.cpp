// Chooses targets by distance, and skills by what is ready.
#include "game/features/dungeon_run/squad/dungeon_actor_ai.h"

#include <algorithm>
#include <limits>

#include "game/features/dungeon_run/skills/squad_skill_system.h"
#include "game/features/dungeon_run/squad/dungeon_ai_states.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"
#include "game/features/dungeon_run/squad/dungeon_locomotion_system.h"

namespace {

// Returns a list of its own that holds the fighters, so the caller can walk it while others join
// or leave the side.
DungeonActorList LivingOf(const DungeonActorList& side) {
  DungeonActorList living;
  std::ranges::copy_if(side, std::back_inserter(living), &BaseDungeonActorAI::AliveFilter);
  return living;
}

// Goes by the order in which the skills were listed: if the second and third are ready, the second
// is taken. Null when all still cool down.
std::shared_ptr<BaseSquadSkill> FirstReady(const SquadSkillSystem& skills) {
  const auto& active = skills.GetActiveSkills();
  const auto ready = std::ranges::find_if(active, [](const auto& skill) { return skill->IsCDReady(); });
  return ready == active.end() ? nullptr : *ready;
}

}  // namespace

void BaseDungeonActorAI::Initialize() {
  _aiFSM = std::make_unique<DungeonAIStateMachine>(_owner);
  // The states have to be added before the first one is entered.
  _aiFSM->AddStates<DungeonActorAIIdle, DungeonActorAIEnter, DungeonActorAIUseSkill,
                    DungeonActorAIUsePassiveSkill, DungeonActorAIStun, DungeonActorAIDeath,
                    DungeonActorAIVictory>();
  _aiFSM->ChangeState<DungeonActorAIIdle>();
}

void BaseDungeonActorAI::Release() {
  if (_aiFSM) {
    _aiFSM->Release();
    _aiFSM = nullptr;
  }
  // Two fighters that target each other would otherwise keep each other alive.
  _targetActor = nullptr;
}

void BaseDungeonActorAI::OnTick(float delta) {
  if (_aiFSM) {
    _aiFSM->Tick(delta);
  }
}

// Gives null when the searcher itself isn't available or the list has nobody who is. It doesn't
// leave out the searcher, who would win at distance 0, so callers that search their own side
// remove it first.
DungeonActorPtr BaseDungeonActorAI::FindNeareast(const BaseDungeonActor& self, const DungeonActorList& list) {
  if (!DungeonBattleUtils::ActorAvaliable(&self)) {
    return nullptr;
  }
  DungeonActorPtr nearest;
  float least = std::numeric_limits<float>::max();
  for (const DungeonActorPtr& actor : list) {
    if (!DungeonBattleUtils::ActorAvaliable(actor)) {
      continue;
    }
    const float distance =
        glm::distance(actor->LocomotionSystem()->GetPosition(), self.LocomotionSystem()->GetPosition());
    if (distance < least) {
      least = distance;
      nearest = actor;
    }
  }
  return nearest;
}

// The border itself is outside: with a range of 5, a target at 5 is too far and one at 4.9 is in
// range.
bool BaseDungeonActorAI::IsInRange(const BaseDungeonActor& target, float atkRange) const {
  return glm::distance(target.LocomotionSystem()->GetPosition(), _owner.LocomotionSystem()->GetPosition()) <
         atkRange;
}

DungeonActorPtr BaseDungeonActorAI::FindNeareastEnemy() const {
  // Confusion turns the search for one target; FindAllEnemies and FindAllFriends don't look at
  // IsChaos.
  return IsChaos ? FindNearestFriend() : FindNeareast(_owner, Enemies());
}

DungeonActorPtr BaseDungeonActorAI::FindNearestFriend() const {
  // A copy, since erasing the owner must not touch the controller's list.
  DungeonActorList others = Friends();
  std::erase_if(others, [this](const DungeonActorPtr& actor) { return actor.get() == &_owner; });
  // With nobody else in the list the owner is searched for alone, at distance 0. shared_from_this
  // needs the actor to be held by a shared_ptr already.
  return FindNeareast(_owner, others.empty() ? DungeonActorList{_owner.shared_from_this()} : others);
}

DungeonActorList BaseDungeonActorAI::FindAllFriends() const {
  return LivingOf(Friends());
}

DungeonActorList BaseDungeonActorAI::FindAllEnemies() const {
  return LivingOf(Enemies());
}

int32_t DragonAI::GetCamp() const {
  return DungeonBattleConstant::CAMP_ATTACKER;
}

const DungeonActorList& DragonAI::Friends() const {
  return DungeonBattleController::Instance().Dragons();
}

const DungeonActorList& DragonAI::Enemies() const {
  return DungeonBattleController::Instance().Monsters();
}

// Looks through the active skills; an id that isn't among them leaves the earlier choice as it is.
void DragonAI::ForceChooseSkill(int32_t skillId) {
  for (const auto& skill : _owner.SkillSystem()->GetActiveSkills()) {
    if (skill->SkillConfigCell().InternalId == skillId) {
      if (_assignedSkill) {
        // Cleared before the new flag is set, so picking the same skill twice still ends with
        // true.
        _assignedSkill->PrepareFire = false;  // it can be chosen again
      }
      _assignedSkill = skill;
      skill->PrepareFire = true;
      return;
    }
  }
}

bool DragonAI::HasAssginedSkill() const {
  // The pointer outlives the choice, so the flag decides whether it still waits.
  return _assignedSkill && _assignedSkill->PrepareFire;
}

// Tries the sources by rank: the player's choice, a skill called for by a buff, a ready active
// skill, and last the normal attack, which may be null.
std::shared_ptr<BaseSquadSkill> DragonAI::ChooseSkill() {
  SquadSkillSystem& skills = *_owner.SkillSystem();
  // Returns before the queue is touched, so skills called for by buffs wait until the confusion is
  // over.
  if (IsChaos) {
    return skills.GetNormalAttack();
  }
  const bool isAuto = DungeonBattleController::Instance().AutoFight();
  // A chosen skill that still cools down is passed over for now but stays chosen, and so does one
  // while the fight runs by itself.
  if (HasAssginedSkill() && !isAuto && _assignedSkill->IsCDReady()) {
    return _assignedSkill;  // and again, if the target falls before the beast has come into range
  }
  // Taking it removes it from the queue, so the caller gets each queued entry once.
  if (auto called = skills.DequeueBuffSkill()) {
    return called;
  }
  // When the player steers, active skills are left to him and the beast falls back to its normal
  // attack.
  const auto ready = isAuto ? FirstReady(skills) : nullptr;
  return ready ? ready : skills.GetNormalAttack();
}

int32_t MonsterAI::GetCamp() const {
  return DungeonBattleConstant::CAMP_DEFENDER;
}

// The two lists are the same as for DragonAI, with the sides swapped.
const DungeonActorList& MonsterAI::Friends() const {
  return DungeonBattleController::Instance().Monsters();
}

const DungeonActorList& MonsterAI::Enemies() const {
  return DungeonBattleController::Instance().Dragons();
}

// Ranks like DragonAI without the player's choice: active skills are used as soon as they are
// ready, whether or not the squad fights by itself.
std::shared_ptr<BaseSquadSkill> MonsterAI::ChooseSkill() {
  SquadSkillSystem& skills = *_owner.SkillSystem();
  if (IsChaos) {
    return skills.GetNormalAttack();
  }
  if (auto called = skills.DequeueBuffSkill()) {
    return called;
  }
  const auto ready = FirstReady(skills);
  return ready ? ready : skills.GetNormalAttack();
}
