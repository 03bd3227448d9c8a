// GameFacade: holds the managers, the game's state machine and everything that ticks.
#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "base/delegate.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/core/state_machine.h"
#include "framework/core/ticker.h"

namespace Brimwork {

class GameFacadeConfig : public BrimObject {
 public:
  std::vector<std::shared_ptr<IManager>> Managers;          // in the order of their initialisation
  std::vector<std::shared_ptr<BrimObject>> ManagerConfigs;  // one for each manager, empty where it takes none
  std::vector<std::shared_ptr<State>> States;
  std::string StartupStateType;  // the name of the state that is entered first
};

class GameFacade : public Singleton<GameFacade>, public IManager {
 public:
  /// Application pause and focus, with the new state.
  Signal<bool> onApplicationPause;
  Signal<bool> onApplicationFocus;

  void Initialize(const std::shared_ptr<BrimObject>& configParam) override;
  /// Brings the game back to its first state; managers and tickers stay.
  void Reset() override;
  void Release() override;

  /// The manager of exactly that type, or null.
  template <class T>
  T* GetManager() const {
    const auto found = _managerDict.find(typeid(T));
    return found == _managerDict.end() ? nullptr : dynamic_cast<T*>(found->second.get());
  }
  void AddManager(std::shared_ptr<IManager> manager, const std::shared_ptr<BrimObject>& config);

  void AddTicker(ITicker* ticker) { ListOf(ticker).Add(ticker); }
  void RemoveTicker(ITicker* ticker) { ListOf(ticker).Remove(ticker); }
  /// Once a frame. Nothing runs while the game is paused.
  void Tick(float delta);
  void DumpTickers() const;

  StateMachine& GameStateMachine() { return *_stateMachine; }
  /// Changes the game's state at the end of this frame's update, also while the game is paused. For callers
  /// that the change destroys: the button of a dialog that restarts the game, a ticker.
  void ChangeStateAfterTick(std::string stateName) { _stateAfterTick = std::move(stateName); }
  /// Once a frame, after Tick.
  void FinishTick();
  bool GamePause() const { return _gamePause; }
  void SetGamePause(bool isPaused) { _gamePause = isPaused; }

  void OnApplicationPause(bool pause);
  void OnApplicationFocus(bool focus);

 private:
  TickerList& ListOf(ITicker* ticker);

  std::shared_ptr<GameFacadeConfig> _config;
  std::shared_ptr<StateMachine> _stateMachine = std::make_shared<StateMachine>();
  std::string _stateAfterTick;
  uint8_t _tickCounter = 0;
  bool _gamePause = false;
  std::unordered_map<std::type_index, std::shared_ptr<IManager>> _managerDict;
  std::vector<std::shared_ptr<IManager>> _managers;  // as registered
  TickerList _tickerList;
  TickerList _gapTickerList;
  TickerList _secondTickerList;
};

}  // namespace Brimwork
