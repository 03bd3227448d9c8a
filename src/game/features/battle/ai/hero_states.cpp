// A beast's decisions.
#include "game/features/battle/ai/hero_states.h"

#include <cmath>

#include "engine/math/random.h"
#include "framework/core/game_facade.h"
#include "game/features/battle/actors/actor_states.h"
#include "game/features/battle/scene/troop.h"

// A beast goes from looking for a troop to fighting it, and back again once that troop has fallen.
// In the fight, Choose strikes if the Target is in reach and otherwise works out a place to strike
// from, which BeginMove reads from StepParameters. Before the battle, HeroAIBeforeHand can play an
// opening skill. Victory and escape only start the matching actor state.
void HeroAIIdle::Enter() {
  heroAI->FindTargetTroop();
  if (heroAI->TargetTroop) {
    _stateMachine->ChangeState(HeroAIStateName::HeroAICombatState);
  } else {
    baseActor().Act<ActorIdle>(baseActor().Position());
  }
}

void HeroAIIdle::Tick(float delta) {
  constexpr float SecondsBetweenScans = 0.3f;
  passTime += delta;
  if (passTime > SecondsBetweenScans) {
    passTime -= SecondsBetweenScans;
    // Entering again is the scan itself: it looks for a troop and, if there is one, starts the
    // fight.
    Enter();
  }
}

void HeroAIBeforeHand::Enter() {
  if (!std::exchange(tickAdded, true)) {
    // The beast's OnUpdate ticks its machine only when the scene is ready, so this state gets
    // ticks of its own. The flag keeps it from being added twice if it is entered again.
    GameFacade::Instance().AddTicker(this);
  }
  const auto skills = ActorSkillData::Instance().SkillsOf(*baseActor().Data, SkillType::beforehand);
  // With no opening skill there is no attack to wait for, and the next Tick goes straight to idle.
  quickComplete = skills.empty();
  if (!quickComplete) {
    baseActor().ActorFSM().StateParams().SetInt(AIParamName::UseSkillID, skills.back()->dataId);
    baseActor().ActorFSM().ChangeState<ActorAttack>();
  }
}

void HeroAIBeforeHand::Tick(float) {
  if (quickComplete || baseActor().ActorFSM().IsCurrentStateFinished()) {
    _stateMachine->ChangeState(HeroAIStateName::HeroAIIdleState);
  }
}

void HeroAIBeforeHand::Exit() {
  if (std::exchange(tickAdded, false)) {
    GameFacade::Instance().RemoveTicker(this);
  }
}

void HeroAIBeforeHand::Release() {
  // Takes the ticker away if the state is released while active; after an ordinary Exit the flag
  // is already false and nothing happens.
  Exit();
  HeroAIState::Release();
}

void HeroAIVictory::Enter() {
  baseActor().ActorFSM().ChangeState<ActorVictory>();
}

void HeroAIEscape::Enter() {
  baseActor().ActorFSM().ChangeState<ActorDefeat>();
}

engine::Vector3 BaseHeroAICombat::GetAttackMovePos(engine::Vector3 from, engine::Vector3 targetPos,
                                                   int32_t rangeInCells) {
  constexpr int32_t LongRange = 6;  // from here on, a beast keeps to the battlefield's axes
  const float range = static_cast<float>(rangeInCells) * GridSystem::CellSize;
  const engine::Vector3 way = engine::Flat(targetPos - from);
  const float distance = glm::length(way);
  if (distance <= range) {
    return from;
  }
  if (rangeInCells < LongRange) {
    // Stops short by the range on the straight line: from 10 units away with a range of 4, it
    // walks 6.
    return from + way / distance * (distance - range);
  }
  if (std::abs(way.x) > range) {
    // Too far off sideways: it lines up with the target in z and stays one range away in x.
    return {targetPos.x - std::copysign(range, way.x), from.y, targetPos.z};
  }
  // Keeps its x and walks along z only, until the distance equals the range: with a range of 10
  // and 6 units sideways, it stops 8 short in z. The check above keeps the root from going
  // negative.
  return {from.x, from.y, targetPos.z - std::copysign(std::sqrt(range * range - way.x * way.x), way.z)};
}

engine::Vector3 BaseHeroAICombat::PlaceToStrikeFrom() {
  return GetAttackMovePos(baseActor().Position(), heroAI->ProcessAttackTargetPos(),
                          baseActor().Data->attackRange);
}

float BaseHeroAICombat::GetSqrDistance(engine::Vector3 targetPos) const {
  return engine::SqrLength(engine::Flat(targetPos - baseActor().Position()));
}

float BaseHeroAICombat::PauseAfterAttack() const {
  return engine::SharedRandom().Range(0.0f, baseActor().Data->attackDelta);
}

void BaseHeroAICombat::BeginIdle() {
  baseActor().Act<ActorIdle>(heroAI->TargetTroop ? heroAI->ProcessAttackTargetPos() : baseActor().Position());
}

void BaseHeroAICombat::Choose() {
  // Must come first, since CanStrike() may ask the TargetTroop for a new man.
  if (!heroAI->TargetTroop || !heroAI->TargetTroop->Alive()) {
    _stateMachine->ChangeState(HeroAIStateName::HeroAIIdleState);
  } else if (CanStrike()) {
    Attack();
  } else {
    StepParameters().SetVector3(AIParamName::TargetPosition, PlaceToStrikeFrom());
    Move();
  }
}

void BaseHeroAICombat::BeginAttack() {
  // Kept for ProcessSkill, which runs later, when the animation reaches its blow.
  heroAI->TargetPosition = heroAI->ProcessAttackTargetPos();
  baseActor().Act<ActorAttack>(heroAI->TargetPosition);
}

void BaseHeroAICombat::BeginMove() {
  baseActor().GotoPosition(StepParameters().GetVector3(AIParamName::TargetPosition));
}

void BaseHeroAICombat::WatchMove() {
  // The goal was fixed when the move began, but the Target may come closer, so the run ends as
  // soon as he is in range.
  if (GetSqrDistance(heroAI->ProcessAttackTargetPos()) <= heroAI->SqrAttackRange() || IsActionFinished()) {
    Arrive();
  }
}

bool GroundHeroAICombat::CanStrike() {
  // The extra 0.1 lets a beast strike that has stopped at the edge of its range and is a rounding
  // error too far away.
  return GetSqrDistance(heroAI->ProcessAttackTargetPos()) <= heroAI->GetSqrAttackRangeWithThreshhold();
}

void GroundHeroAICombat::CheckTarget() {
  // Measured afresh, as the Target may have moved; if he is out of reach, a very short pause
  // replaces the blow.
  if (CanStrike()) {
    Attack();
  } else {
    Pause(engine::SharedRandom().Range(0.0f, 0.05f));
  }
}
