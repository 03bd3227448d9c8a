// What a fighter's machines ask of their states.
#include "game/features/dungeon_run/squad/dungeon_ai_state_machine.h"

// Leads from a state through its machine to the fighter; the casts to DungeonAIState hold because
// AddStates admits nothing else at compile time.
BaseDungeonActor& DungeonAIState::Owner() const {
  return static_cast<DungeonAIStateMachine*>(GetStateMachine())->Actor();
}

void DungeonAIStateMachine::InitAllStates() {
  for (const auto& state : States()) {
    static_cast<DungeonAIState&>(*state).Initialize();
  }
}

bool DungeonAIStateMachine::IsCurrentStateFinished() const {
  return !CurrentState() || static_cast<const DungeonAIState&>(*CurrentState()).IsFinished();
}
