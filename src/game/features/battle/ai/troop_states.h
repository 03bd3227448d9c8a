// The states of a troop's AI. Troops stay until their scene goes, so a target that was chosen is always
// there.
#pragma once

#include "game/features/battle/ai/troop_ai.h"

class TroopAIState : public State {
 public:
  explicit TroopAIState(BaseTroopAI& troopAI) : _troopAI(troopAI) {}

  void Tick(float) override {}
  void Exit() override {}

 protected:
  using Machine = TroopAIStateMachine;

  Troop& OwnTroop() const { return _troopAI.InTroop(); }
  /// The share of the target troop that still stands.
  float EnemiesLeft() const { return _troopAI.TargetTroop->InTroop().GetMemberRatio(); }
  /// Takes the step, and the soldiers follow. False for a step that goes nowhere.
  bool Take(const TroopStep& step);
  float SecondsForStep() const;
  /// For a troop that can't go on: fights, or walks round a friend. False when it can only wait.
  bool Confront(const TroopContact& contact);

  BaseTroopAI& _troopAI;  // it owns this state
};

/// Looks for a target, and decides what to do about it.
class TroopAIIdle : public TroopAIState {
 public:
  using TroopAIState::TroopAIState;
  std::string GetName() const override { return Machine::TroopAIStateIdle; }
  void Enter() override;
  void Tick(float delta) override;

 private:
  void ProcessTarget();

  float passTime = 0;
};

/// One step towards the target.
class TroopAIMove : public TroopAIState {
 public:
  using TroopAIState::TroopAIState;
  std::string GetName() const override { return Machine::TroopAIStateMove; }
  void Enter() override;
  void Tick(float delta) override;

 private:
  float passTime = 0;
};

/// Steps aside until the way ahead is free.
class TroopAIAvoid : public TroopAIState {
 public:
  using TroopAIState::TroopAIState;
  std::string GetName() const override { return Machine::TroopAIStateAvoid; }
  void Enter() override;
  void Tick(float delta) override;

 private:
  void StepAside(bool isFirstStep);

  AICoordinate avoidCoord;
  float passTime = 0;
};

class TroopAIMeleeCombat : public TroopAIState {
 public:
  using TroopAIState::TroopAIState;
  std::string GetName() const override { return Machine::TroopAIStateCombat; }
  void Enter() override { OwnTroop().MeleeAttack(); }
  void Tick(float delta) override;

 private:
  void Creep(float delta);

  bool useNormalRange = true;
  float passTime = 0;
};

class TroopAIRangedCombat : public TroopAIState {
 public:
  using TroopAIState::TroopAIState;
  std::string GetName() const override { return Machine::TroopAIStateCombat; }
  void Enter() override { OwnTroop().RangedAttack(); }
  void Tick(float delta) override;

 private:
  bool useAimMode = false;
};

class TroopAIEscape : public TroopAIState {
 public:
  using TroopAIState::TroopAIState;
  std::string GetName() const override { return Machine::TroopAIStateEscape; }
  void Enter() override { OwnTroop().Escape(); }
};

class TroopAIVictory : public TroopAIState {
 public:
  using TroopAIState::TroopAIState;
  std::string GetName() const override { return Machine::TroopAIStateVictory; }
  void Enter() override { OwnTroop().Victory(); }
};
