// The state machines of actors: one for an actor's actions, and others for what its AI has in mind.
#pragma once

#include <memory>
#include <utility>

#include "framework/core/state_machine.h"

class BaseActor;

/// Each machine has parameters of its own.
namespace AIParamName {
inline constexpr const char* TargetPosition = "tarPos";  // what an action faces, or walks to
inline constexpr const char* TargetGroupPosition = "tarGPos";
inline constexpr const char* TargetCoordX = "tarX";
inline constexpr const char* TargetCoordY = "tarY";
inline constexpr const char* IdleTime = "idlT";
inline constexpr const char* FlyDirection = "flydir";
inline constexpr const char* FlyDistance = "flydis";
inline constexpr const char* UseSkillID = "skillId";
inline constexpr const char* GroupAIStateCombat = "combat";  // the name of a state
}  // namespace AIParamName

class AIState : public State {
 public:
  /// Called once, when the machine has all its states.
  virtual void InitState() {}
  virtual bool IsFinished() const { return false; }
  void Tick(float) override {}
  void Exit() override {}

 protected:
  BaseActor& baseActor() const;
};

/// A change to the current state calls its ReEnter.
class AIStateMachine : public StateMachine {
 public:
  explicit AIStateMachine(BaseActor& owner) : _ownerActor(owner) { AllowReEnter(true); }

  /// The machine takes only AIStates.
  template <class T, class... Arguments>
  void Add(Arguments&&... arguments) {
    static_assert(std::is_base_of_v<AIState, T>);
    AddState(std::make_shared<T>(std::forward<Arguments>(arguments)...));
  }
  void InitAllStates();
  /// Forgets the current state without its Exit.
  void Reset() { DropCurrentState(); }
  /// Also true without a state.
  bool IsCurrentStateFinished() const;

  BaseActor& baseActor() const { return _ownerActor; }

 private:
  using StateMachine::AddState;

  BaseActor& _ownerActor;
};
