// CombatCycle: the round of waiting, choosing, and then striking or walking that soldiers and beasts go
// through while they fight. Each kind of fighter fills in the steps.
#pragma once

#include <optional>

#include "game/features/battle/ai/ai_state_machine.h"

class CombatCycle : public AIState {
 public:
  class CombatIdle;
  class CombatAttack;
  class CombatMoveTarget;
  class CombatCheckTarget;

  void InitState() override;
  void Enter() override { Pause(FirstPause()); }
  void Tick(float delta) override { _steps->Tick(delta); }
  void Exit() override { _steps->Reset(); }
  void Release() override;

 protected:
  virtual float FirstPause() const { return 0; }
  virtual float PauseAfterAttack() const = 0;
  /// Asked while it waits and after an attack. True ends the tick.
  virtual bool ReadCommand() { return false; }
  virtual void BeginIdle() = 0;
  /// The pause is over.
  virtual void Choose() = 0;
  virtual void BeginAttack() = 0;
  virtual void BeginMove() = 0;
  /// Asked while it walks, and until it has gone on to another step.
  virtual void WatchMove();
  virtual void CheckTarget() {}

  // The ways to the steps.
  void Pause(float seconds);
  /// Waits as long as the last time.
  void PauseAgain();
  void Attack();
  void Move();
  void Check();

  FSM::StateParamDic& StepParameters() { return _steps->StateParams(); }
  /// Whether the actor's attack or walk is over.
  bool IsActionFinished() const;

 private:
  class CombatState;

  std::optional<AIStateMachine> _steps;
};
