// The course of a fighter's fight: to its place, passive skills, then one skill after another.
#include "game/features/dungeon_run/squad/dungeon_ai_states.h"

#include "game/features/dungeon_run/skills/squad_skill_system.h"
#include "game/features/dungeon_run/squad/dungeon_actor_ai.h"
#include "game/features/dungeon_run/squad/dungeon_actor_states.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/dungeon_run/squad/dungeon_battle_utils.h"
#include "game/features/dungeon_run/squad/dungeon_locomotion_system.h"

namespace {

// Decides tick by tick what a fighter does: Show changes what its model plays, Turn changes the
// AI's own state. The path leads from the walk to its place, through the passive skills if it has
// some, into a loop between Idle, which finds a target, and UseSkill, which closes in and fires. A
// skill has to be made current in the skill system before the attack is shown, because
// DungeonActorAttack reads it from there when it is entered.
constexpr float Pause = 0.3f;        // seconds between two looks for a target
constexpr float SecondsDead = 1.5f;  // for which the dead are seen
constexpr float EnterSpeed = 2;

}  // namespace

BaseDungeonActorAI& DungeonActorAIState::AI() const {
  return *Owner().AI();
}

bool DungeonActorAIState::FireOrApproach(const std::shared_ptr<BaseSquadSkill>& skill,
                                         const BaseDungeonActor& target, float delta) const {
  if (!AI().IsInRange(target, static_cast<float>(skill->GetSkillTargetConfig().AtkDis))) {
    Show<DungeonActorRun>();
    Owner().LocomotionSystem()->MoveDelta(target.LocomotionSystem()->GetPosition(), delta, 1);
    return false;
  }
  // A skill that needs no action is fired while the model goes on with what it was playing.
  if (skill->NeedAction()) {
    Show<DungeonActorAttack>();
  }
  skill->Fire();
  return true;
}

void DungeonActorAIEnter::Enter() {
  _targetPos = GetStateMachine()->StateParams().GetVector3(DungeonBattleConstant::AIEnterPosition);
  _isFinished = false;
  Show<DungeonActorRun>();
}

void DungeonActorAIEnter::Tick(float delta) {
  if (!_isFinished) {
    _isFinished = Owner().LocomotionSystem()->MoveDelta(_targetPos, delta, EnterSpeed);
  }
  // At its place but with no enemy found, the fighter tries again on each tick. It has to become
  // ready at some time, since the controller starts the fight only when all fighters are.
  if (_isFinished && !Owner().IsReady) {
    FaceEnemy();
    if (!Owner().IsReady) {
      return;
    }
  }
  // A fighter that is ready still waits here for the slowest one, so nobody uses a skill before
  // the controller has set BattleReady.
  if (!DungeonBattleController::Instance().BattleReady) {
    return;
  }
  if (Owner().SkillSystem()->HasPassiveSkill()) {
    Turn<DungeonActorAIUsePassiveSkill>();
  } else {
    Turn<DungeonActorAIIdle>();
  }
}

void DungeonActorAIEnter::FaceEnemy() {
  const DungeonActorPtr enemy = AI().FindNeareastEnemy();
  if (!enemy) {
    return;
  }
  AI().SetTarget(enemy);
  Owner().LocomotionSystem()->LookAt(*enemy->LocomotionSystem());
  Show<DungeonActorIdle>();
  Owner().IsReady = true;
}

void DungeonActorAIIdle::Enter() {
  Show<DungeonActorIdle>();
  DungeonBattleUtils::Log("{0} enter AIState:Idle", Owner().Name());
}

void DungeonActorAIIdle::Tick(float delta) {
  timer += delta;
  if (timer <= Pause) {
    return;
  }
  // Subtracting keeps what is over: at 0.35 the fighter looks for a target and 0.05 counts towards
  // the next look.
  timer -= Pause;
  if (!DungeonBattleUtils::ActorAvaliable(AI().TargetActor())) {
    AI().SetTarget(AI().FindNeareastEnemy());
  }
  const DungeonActorPtr target = AI().TargetActor();
  if (!DungeonBattleUtils::ActorAvaliable(target)) {
    return;
  }
  // When the target is the fighter itself, there is no direction to look in.
  if (target.get() != &Owner()) {
    Owner().LocomotionSystem()->LookAt(*target->LocomotionSystem());
  }
  _isFinished = true;
  Turn<DungeonActorAIUseSkill>();
}

void DungeonActorAIUseSkill::Enter() {
  _currentSkill = AI().ChooseSkill();
  // Without a choice null is passed on too, and the next Tick goes back to Idle.
  Owner().SkillSystem()->SetCurrentSkill(_currentSkill);
  if (_currentSkill) {
    _currentSkill->Reset();
    DungeonBattleUtils::Log("{0} enter AIState:UseSkill {1}", Owner().Name(), _currentSkill->GetSkillId());
  }
}

void DungeonActorAIUseSkill::Tick(float delta) {
  // The copy holds the skill for the whole tick, even if a change of state replaces the member
  // meanwhile.
  const auto skill = _currentSkill;
  if (!skill) {
    return Turn<DungeonActorAIIdle>();  // a fighter without any skill only stands there
  }
  if (skill->IsFiring()) {
    return;
  }
  // Out of range, the last branch below runs tick after tick, one step each time, and the target
  // is checked anew before every step.
  const DungeonActorPtr target = AI().TargetActor();
  if (skill->IsFinished()) {
    DungeonBattleUtils::Log("{0} enter AIState:UseSkill skill finish", Owner().Name());
    Turn<DungeonActorAIIdle>();
  } else if (!DungeonBattleUtils::ActorAvaliable(target)) {
    DungeonBattleUtils::Log("{0} enter AIState:UseSkill target gone", Owner().Name());
    Turn<DungeonActorAIIdle>();
  } else if (FireOrApproach(skill, *target, delta)) {
    DungeonBattleUtils::Log("{0} in AIState:UseSkill, fire {1}", Owner().Name(), skill->GetSkillId());
  }
}

void DungeonActorAIUsePassiveSkill::Enter() {
  DungeonBattleUtils::Log("{0} enter AIState:PassiveSkill", Owner().Name());
}

void DungeonActorAIUsePassiveSkill::Tick(float delta) {
  SquadSkillSystem& system = *Owner().SkillSystem();
  // This is the system's own list, which Exit empties, so nothing may index it after a Turn.
  const auto& skills = system.GetPassiveSkils();
  if (_skillIndex >= skills.size()) {
    return Turn<DungeonActorAIIdle>();
  }
  system.SetCurrentSkill(skills[_skillIndex]);
  if (system.IsSkillFiring()) {
    return;
  }
  if (system.IsSkillFinished()) {
    // The next skill begins in the same tick and looks for its own target. With two skills, the
    // end of the second raises the index from 1 to 2 and Idle takes over.
    if (++_skillIndex >= skills.size()) {
      return Turn<DungeonActorAIIdle>();
    }
    _nearestTarget = nullptr;
    system.SetCurrentSkill(skills[_skillIndex]);
  }
  const auto skill = system.GetCurrentSkill();
  if (!DungeonBattleUtils::ActorAvaliable(_nearestTarget)) {
    _nearestTarget = skill->GetNearestTarget();
  }
  const DungeonActorPtr target = _nearestTarget;
  if (!DungeonBattleUtils::ActorAvaliable(target)) {
    // Without a target the remaining passive skills are given up as well, because Exit clears
    // them.
    Turn<DungeonActorAIIdle>();
  } else if (FireOrApproach(skill, *target, delta)) {
    DungeonBattleUtils::Log("{0} in AIState:PassiveSkill, fire {1}", Owner().Name(), skill->GetSkillId());
  }
}

void DungeonActorAIUsePassiveSkill::Exit() {
  Owner().SkillSystem()->GetPassiveSkils().clear();
  _skillIndex = 0;
  _nearestTarget = nullptr;
}

void DungeonActorAIStun::Enter() {
  Show<DungeonActorDizzy>();
}

void DungeonActorAIDeath::Enter() {
  Show<DungeonActorDeath>();
  immediately = GetStateMachine()->StateParams().GetBool(DungeonBattleConstant::AIDeathImmediately);
}

void DungeonActorAIDeath::Tick(float delta) {
  timer += delta;
  // The controller drops the fighter on its next tick once NeedRemove is set. A death marked as
  // immediate gets there on the first tick instead of after 1.5 seconds.
  if (immediately || timer > SecondsDead) {
    Owner().NeedRemove = true;
    if (Owner().Avatar()) {
      Owner().Avatar()->Object().SetActive(false);
    }
  }
}
