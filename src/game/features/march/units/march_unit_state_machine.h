// MarchUnitStateMachine: the states of one figure, which all know the figure's controller.
#pragma once

#include "framework/core/state_machine.h"

class UnitController;

// By default a state isn't finished, so one that should end by itself must override IsFinished.
class UnitState : public State {
 public:
  void Exit() override {}
  virtual void InitState() {}
  virtual bool IsFinished() const { return false; }

  UnitController& Controller() const;
};

class MarchUnitStateMachine : public StateMachine {
 public:
  explicit MarchUnitStateMachine(UnitController& controller) : _controller(controller) {}

  UnitController& Controller() const { return _controller; }
  void InitAllStates() const {
    for (const auto& state : States()) {
      // The cast to a reference throws if a state isn't a UnitState.
      dynamic_cast<UnitState&>(*state).InitState();
    }
  }
  bool IsCurrentStateFinished() const {
    // Having no state counts as finished, so a new one may start.
    return !CurrentState() || dynamic_cast<UnitState&>(*CurrentState()).IsFinished();
  }
  void Reset() { DropCurrentState(); }

 private:
  UnitController& _controller;
};

inline UnitController& UnitState::Controller() const {
  // The cast isn't checked: a UnitState may only be put into a MarchUnitStateMachine.
  return static_cast<MarchUnitStateMachine*>(GetStateMachine())->Controller();
}
