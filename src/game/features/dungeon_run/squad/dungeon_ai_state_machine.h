// The state machines of a fighter: one for what its model plays, one for what it does.
#pragma once

#include "framework/core/state_machine.h"

class BaseDungeonActor;

class DungeonAIState : public State {
 public:
  /// Called once, when the machine has all its states.
  virtual void Initialize() {}
  virtual bool IsFinished() const { return false; }
  void Enter() override {}
  void Tick(float) override {}
  void Exit() override {}

 protected:
  BaseDungeonActor& Owner() const;
};

/// A change to the current state calls its ReEnter.
class DungeonAIStateMachine : public StateMachine {
 public:
  explicit DungeonAIStateMachine(BaseDungeonActor& owner) : _owner(owner) { AllowReEnter(true); }

  /// Adds the states in this order, and lets them prepare.
  template <class... States>
  void AddStates() {
    static_assert((std::is_base_of_v<DungeonAIState, States> && ...));
    (AddState(std::make_shared<States>()), ...);
    InitAllStates();
  }
  void InitAllStates();
  /// Also true without a state.
  bool IsCurrentStateFinished() const;
  /// Forgets the current state without its Exit.
  void Reset() { DropCurrentState(); }
  BaseDungeonActor& Actor() const { return _owner; }

 private:
  using StateMachine::AddState;

  BaseDungeonActor& _owner;
};
