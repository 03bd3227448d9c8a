// A beast's states of mind.
#pragma once

#include "framework/core/ticker.h"
#include "game/features/battle/ai/combat_cycle.h"
#include "game/features/battle/ai/hero_ai.h"

namespace HeroAIStateName {
inline constexpr const char* HeroAICombatState = "heroAICombat";
inline constexpr const char* HeroAIIdleState = "heroAIIdle";
inline constexpr const char* HeroAIVictoryState = "heroAIVic";
inline constexpr const char* HeroAIEscapeState = "heroAIEscape";
}  // namespace HeroAIStateName

template <class Base = AIState>
class HeroAIState : public Base {
 public:
  void InitState() override {
    heroAI = this->baseActor().template Get<BaseHeroAI>();
    Base::InitState();
  }

 protected:
  BaseHeroAI* heroAI = nullptr;  // it owns this state
};

/// Looks for a troop to fight.
class HeroAIIdle : public HeroAIState<> {
 public:
  std::string GetName() const override { return HeroAIStateName::HeroAIIdleState; }
  void Enter() override;
  void Tick(float delta) override;

 private:
  float passTime = 0;
};

/// Plays the opening skill. The facade ticks it, because the AI is not ticked before the fight.
class HeroAIBeforeHand : public HeroAIState<>, public ITicker {
 public:
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;
  void Release() override;

 private:
  bool quickComplete = false;
  bool tickAdded = false;
};

class HeroAIVictory : public HeroAIState<> {
 public:
  std::string GetName() const override { return HeroAIStateName::HeroAIVictoryState; }
  void Enter() override;
};

class HeroAIEscape : public HeroAIState<> {
 public:
  std::string GetName() const override { return HeroAIStateName::HeroAIEscapeState; }
  void Enter() override;
};

class BaseHeroAICombat : public HeroAIState<CombatCycle> {
 public:
  std::string GetName() const override { return HeroAIStateName::HeroAICombatState; }
  /// Where a beast at `from` with a range of so many cells must be to strike `targetPos`.
  static engine::Vector3 GetAttackMovePos(engine::Vector3 from, engine::Vector3 targetPos,
                                          int32_t rangeInCells);

 protected:
  virtual bool CanStrike() = 0;
  /// It has come into range, or its walk is over.
  virtual void Arrive() = 0;

  engine::Vector3 PlaceToStrikeFrom();
  /// Along the ground.
  float GetSqrDistance(engine::Vector3 targetPos) const;

 private:
  float PauseAfterAttack() const override;
  void BeginIdle() override;
  void Choose() override;
  void BeginAttack() override;
  void BeginMove() override;
  void WatchMove() override;
};

class FlyHeroAICombat : public BaseHeroAICombat {
  bool CanStrike() override { return GetSqrDistance(PlaceToStrikeFrom()) < 0.01f; }
  void Arrive() override { PauseAgain(); }
};

class GroundHeroAICombat : public BaseHeroAICombat {
  bool CanStrike() override;
  void Arrive() override { Check(); }
  void CheckTarget() override;
};
