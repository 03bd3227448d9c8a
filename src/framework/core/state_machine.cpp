// How a machine goes from state to state.
#include "framework/core/state_machine.h"

#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

// Moves a machine from state to state, either through a direct ChangeState or from Tick, which
// lets the current state's transitions try first. A transition that fires calls ChangeState as
// well, so both ways share the order Exit, Enter, OnStateChanged. The machine owns its states,
// while transitions hold their targets weakly and states point back to the machine without owning
// it. State code may change the machine while it runs, which is why methods here work on local
// copies.
void StateTransition::SetTransition(StateMachine* machine, std::shared_ptr<ICondition> condition,
                                    std::shared_ptr<State> target) {
  _machine = machine;
  _condition = std::move(condition);
  _targetState = target;
  if (_condition) {
    _condition->SetSM(machine);
  }
}

bool StateTransition::TrySwitch() {
  // A target that no longer exists counts as a condition that doesn't hold.
  const auto target = _targetState.lock();
  if (!_condition || !target || !_condition->IsSatisfied()) {
    return false;
  }
  _machine->ChangeState(TypeNameOf(*target));
  return true;
}

void StateTransition::Release() {
  _machine = nullptr;
  _condition = nullptr;
  _targetState.reset();
}

void State::Release() {
  ClearAllTransitions();
  _stateMachine = nullptr;
}

void State::ClearAllTransitions() {
  for (const auto& transition : std::exchange(_transitions, {})) {
    transition->Release();
  }
}

bool State::TrySwitch() {
  const auto transitions = _transitions;  // a change may release this state
  for (const auto& transition : transitions) {
    if (transition->TrySwitch()) {
      return true;
    }
  }
  return false;
}

StateMachine::~StateMachine() {
  // States may outlive the machine through other owners and must not keep a pointer to it. Exit
  // isn't called here.
  for (const auto& [name, state] : _stateDict) {
    state->SetStateMachine(nullptr);
  }
}

void StateMachine::AddState(std::shared_ptr<State> state) {
  state->SetStateMachine(this);
  // The first state under a name stays; a later one is not stored.
  const auto [entry, isNew] = _stateDict.try_emplace(state->GetName(), state);
  if (isNew) {
    _states.push_back(std::move(state));
  } else {
    NLogger::Warn("StateMachine already has the state : " + TypeNameOf(*state));
  }
}

void StateMachine::AddTransition(const std::string& stateFrom, const std::string& stateTo,
                                 std::shared_ptr<ICondition> condition) {
  const auto from = FindState(stateFrom), to = FindState(stateTo);
  if (!from || !to) {
    NLogger::Warn("Add transition from " + stateFrom + " to " + stateTo + " failed.");
    return;
  }
  const auto transition = std::make_shared<StateTransition>();
  transition->SetTransition(this, std::move(condition), to);
  from->AddTransition(transition);
}

void StateMachine::ChangeState(const std::string& stateName) {
  const std::string name = stateName;  // the caller's text may go with the state that is left
  const auto old = _currentState;
  if (TimeUtils::EnableRecord) {  // names take time
    TimeUtils::UpdateRecord("ChangeState from {0} to {1}", old ? old->GetName() : "null", name);
  }
  if (old) {
    // Re-entering runs neither Exit nor Enter and raises no OnStateChanged.
    if (old == FindState(name)) {
      if (_allowReEnter) {
        old->ReEnter();
      }
      return;
    }
    old->Exit();
    _currentState = nullptr;
  }
  const auto next = FindState(name);
  if (next) {
    _currentState = next;
    next->Enter();
  } else {
    NLogger::Error("state {0} not exist", name);
  }
  // If B's Enter changes on to C during a change from A to B, listeners first get (B, C) from the
  // inner call, then (A, C) from this one.
  OnStateChanged(old, next ? _currentState : nullptr);
}

void StateMachine::Tick(float delta) {
  // After a switch the new state gets its first Tick with the next call.
  if (const auto current = _currentState; current && !current->TrySwitch()) {
    current->Tick(delta);
  }
}

void StateMachine::ClearAllStates() {
  // Emptied before Exit runs, so the state that leaves no longer finds itself as the current one.
  if (const auto current = std::exchange(_currentState, nullptr)) {
    current->Exit();
  }
  _stateDict.clear();
  for (const auto& state : std::exchange(_states, {})) {
    state->Release();
  }
}

std::shared_ptr<State> StateMachine::FindState(const std::string& name) const {
  const auto found = _stateDict.find(name);
  return found == _stateDict.end() ? nullptr : found->second;
}

}  // namespace Brimwork
