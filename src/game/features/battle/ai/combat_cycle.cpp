// The steps of a fight.
#include "game/features/battle/ai/combat_cycle.h"

#include "game/features/battle/actors/base_actor.h"

// Runs the round of a fight as a small state machine inside a state of the AI's machine. The step
// classes hold no tactics: they call back into the CombatCycle, whose virtual methods decide and
// then choose the next step through Pause(), Attack(), Move() or Check(). What the actor's body
// does is tracked by another machine, its ActorFSM(), which the steps only ask whether its action
// is over.
class CombatCycle::CombatState : public AIState {
 public:
  explicit CombatState(CombatCycle& cycle) : combatState(cycle) {}

 protected:
  CombatCycle& combatState;
};

class CombatCycle::CombatIdle : public CombatState {
 public:
  using CombatState::CombatState;

  void Enter() override {
    // Read at each entry, so PauseAgain() waits as long as the last Pause() said.
    idleTime = _stateMachine->StateParams().GetFloat(AIParamName::IdleTime);
    passTime = 0;
    combatState.BeginIdle();
  }

  void Tick(float delta) override {
    if (combatState.ReadCommand()) {
      return;
    }
    passTime += delta;
    if (passTime >= idleTime) {
      // If Choose() picks no other step, a whole new wait begins: with 0.5 s it is asked again 0.5
      // s later.
      passTime = 0;
      combatState.Choose();
    }
  }

 private:
  float idleTime = 0;
  float passTime = 0;
};

class CombatCycle::CombatAttack : public CombatState {
 public:
  using CombatState::CombatState;

  void Enter() override { combatState.BeginAttack(); }

  void Tick(float) override {
    // The order matters: a command is not read until the blow is over, and if one is taken there
    // is no pause.
    if (combatState.IsActionFinished() && !combatState.ReadCommand()) {
      combatState.Pause(combatState.PauseAfterAttack());
    }
  }
};

class CombatCycle::CombatMoveTarget : public CombatState {
 public:
  using CombatState::CombatState;

  void Enter() override { combatState.BeginMove(); }
  void Tick(float) override { combatState.WatchMove(); }
};

class CombatCycle::CombatCheckTarget : public CombatState {
 public:
  using CombatState::CombatState;

  // This step does nothing in its ticks, so the way out of it has to come from CheckTarget().
  void Enter() override { combatState.CheckTarget(); }
};

void CombatCycle::InitState() {
  // Made here and not in a constructor, because baseActor() goes through the machine that owns
  // this state.
  _steps.emplace(baseActor());
  _steps->Add<CombatIdle>(*this);
  _steps->Add<CombatAttack>(*this);
  _steps->Add<CombatMoveTarget>(*this);
  _steps->Add<CombatCheckTarget>(*this);
}

void CombatCycle::Release() {
  _steps->Release();
  AIState::Release();
}

void CombatCycle::WatchMove() {
  if (IsActionFinished()) {
    PauseAgain();
  }
}

void CombatCycle::Pause(float seconds) {
  // Has to be set before the change of state, since CombatIdle reads it on entering.
  StepParameters().SetFloat(AIParamName::IdleTime, seconds);
  PauseAgain();
}

void CombatCycle::PauseAgain() {
  _steps->ChangeState<CombatIdle>();
}

void CombatCycle::Attack() {
  _steps->ChangeState<CombatAttack>();
}

void CombatCycle::Move() {
  _steps->ChangeState<CombatMoveTarget>();
}

void CombatCycle::Check() {
  _steps->ChangeState<CombatCheckTarget>();
}

bool CombatCycle::IsActionFinished() const {
  return baseActor().ActorFSM().IsCurrentStateFinished();
}
