// StateMachine: states by name, conditions that lead from one to another, and parameters that they share.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "base/delegate.h"
#include "base/type_name.h"
#include "framework/core/brim_object.h"
#include "framework/core/state_params.h"

namespace Brimwork {

class State;
class StateMachine;

class ICondition {
 public:
  virtual ~ICondition() = default;
  virtual bool IsSatisfied() = 0;
  virtual void SetSM(StateMachine* sm) = 0;
};

class BaseCondition : public ICondition {
 public:
  bool IsSatisfied() override { return false; }
  void SetSM(StateMachine* sm) override { _sm = sm; }

 protected:
  StateMachine* _sm = nullptr;
};

class StateTransition : public BrimObject {
 public:
  void SetTransition(StateMachine* machine, std::shared_ptr<ICondition> condition,
                     std::shared_ptr<State> target);
  /// Changes the machine's state when the condition holds. Returns whether it did.
  bool TrySwitch();
  void Release() override;

 private:
  StateMachine* _machine = nullptr;
  std::shared_ptr<ICondition> _condition;
  std::weak_ptr<State> _targetState;
};

class State : public BrimObject {
 public:
  virtual void Enter() = 0;
  virtual void Tick(float delta) = 0;
  virtual void Exit() = 0;
  virtual void ReEnter() {}
  /// The full name of the state's type, unless a state prefers one of its own.
  virtual std::string GetName() const { return TypeNameOf(*this); }
  void Release() override;

  void SetStateMachine(StateMachine* machine) { _stateMachine = machine; }
  StateMachine* GetStateMachine() const { return _stateMachine; }
  void AddTransition(std::shared_ptr<StateTransition> transition) {
    _transitions.push_back(std::move(transition));
  }
  void ClearAllTransitions();
  /// Tries the transitions in the order they were added; the first whose condition holds changes the state.
  bool TrySwitch();

 protected:
  StateMachine* _stateMachine = nullptr;

 private:
  std::vector<std::shared_ptr<StateTransition>> _transitions;
};

class StateMachine : public BrimObject {
 public:
  ~StateMachine() override;

  /// The old state and the new one; either may be none.
  Signal<std::shared_ptr<State>, std::shared_ptr<State>> OnStateChanged;

  void AddState(std::shared_ptr<State> state);
  void AddTransition(const std::string& stateFrom, const std::string& stateTo,
                     std::shared_ptr<ICondition> condition);
  template <class From, class To>
  void AddTransition(std::shared_ptr<ICondition> condition) {
    AddTransition(TypeName<From>(), TypeName<To>(), std::move(condition));
  }

  void ChangeState(const std::string& stateName);
  template <class T>
  void ChangeState() {
    ChangeState(TypeName<T>());
  }
  /// Tries the current state's transitions; when none has fired, ticks the state.
  void Tick(float delta);
  /// Exits the current state without an event and releases all of them.
  void ClearAllStates();
  void Release() override { ClearAllStates(); }
  /// Forgets the current state without its Exit.
  void DropCurrentState() { _currentState = nullptr; }

  const std::shared_ptr<State>& CurrentState() const { return _currentState; }
  template <class T>
  bool IsIn() const {
    return _currentState && typeid(*_currentState) == typeid(T);
  }
  std::shared_ptr<State> FindState(const std::string& name) const;
  /// In the order in which they were added.
  const std::vector<std::shared_ptr<State>>& States() const { return _states; }
  FSM::StateParamDic& StateParams() { return allParams; }
  void AllowReEnter(bool isAllowed) { _allowReEnter = isAllowed; }

 private:
  std::unordered_map<std::string, std::shared_ptr<State>> _stateDict;
  std::vector<std::shared_ptr<State>> _states;
  std::shared_ptr<State> _currentState;
  bool _allowReEnter = false;
  FSM::StateParamDic allParams;
};

}  // namespace Brimwork
