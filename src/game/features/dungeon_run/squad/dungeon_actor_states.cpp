// Hands actions to a fighter's model.
#include "game/features/dungeon_run/squad/dungeon_actor_states.h"

#include "game/features/dungeon_run/actions/dungeon_action_loader.h"
#include "game/features/dungeon_run/skills/squad_skill_system.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"

// Turns a state of the model's machine into one call on the fighter's avatar. Enter fetches an
// action from the loader, or for an attack the one named by the current skill's target data, and
// hands it to Play. A fighter without a model changes its state all the same and shows nothing.
void DungeonActorState::Play(std::shared_ptr<const GameSkill> action, const void* userData) const {
  if (Owner().Avatar()) {
    Owner().Avatar()->SetSkill(std::move(action), true, userData);
  }
}

void DungeonActorIdle::Enter() {
  DungeonBattleUtils::Log("{0} enter ActorState:Idle", Owner().Name());
  Play(DungeonActionLoader::Instance().GetIdle());
}

void DungeonActorRun::Enter() {
  DungeonBattleUtils::Log("{0} enter ActorState:Run", Owner().Name());
  Play(DungeonActionLoader::Instance().GetRun());
}

void DungeonActorAttack::Enter() {
  // The skill system must have its current skill before this state is entered. Keeping it here
  // holds the skill alive behind the raw pointer that Play gets below.
  _currentSKill = Owner().SkillSystem()->GetCurrentSkill();
  if (!_currentSKill) {
    return;
  }
  const std::string& target = _currentSKill->GetSkillTargetConfig().Id;
  DungeonBattleUtils::Log("{0} enter ActorState:Attack {1}", Owner().Name(), target);
  if (const LocalDungeonTargetData* look = Owner().DataSystem().GetTargetData(target)) {
    Play(DungeonActionLoader::Instance().LoadGameSkill(look->action_json), _currentSKill.get());
  }
}

void DungeonActorDeath::Enter() {
  Play(DungeonActionLoader::Instance().GetDeath());
}

void DungeonActorDizzy::Enter() {
  Play(DungeonActionLoader::Instance().GetDizzy());
}
