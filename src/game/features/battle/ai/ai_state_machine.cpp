// What a machine asks of its states.
#include "game/features/battle/ai/ai_state_machine.h"

// Leads from a state to its actor and asks the states to initialise or report their end; the casts
// hold because Add() takes only AIStates.
BaseActor& AIState::baseActor() const {
  return static_cast<AIStateMachine*>(_stateMachine)->baseActor();
}

void AIStateMachine::InitAllStates() {
  for (const auto& state : States()) {
    static_cast<AIState&>(*state).InitState();
  }
}

bool AIStateMachine::IsCurrentStateFinished() const {
  return !CurrentState() || static_cast<const AIState&>(*CurrentState()).IsFinished();
}
