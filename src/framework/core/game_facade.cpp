// Start, tick, reset and release of the whole game.
#include "framework/core/game_facade.h"

#include <stdexcept>

#include "base/type_name.h"
#include "engine/log.h"
#include "engine/time.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

// Builds the game from its config and then drives it frame by frame. Managers are registered and
// initialised in the config's order before the states are added and the startup state is entered,
// so a state can rely on the managers. Tick runs the state machine first and the three ticker
// lists after it, while FinishTick carries out a state change that was put off until the frame's
// update is over. Reset keeps the managers and the config and enters the startup state again;
// Release gives up both.
void GameFacade::Initialize(const std::shared_ptr<BrimObject>& configParam) {
  TimeUtils::UpdateRecord("GameFacade begin initialize...");
  _config = std::dynamic_pointer_cast<GameFacadeConfig>(configParam);
  NLogger::Assert(_config != nullptr, "GameFacade config is null. You must setup config with yourself.");
  if (!_config) {
    return;
  }
  const bool isPaired = _config->Managers.size() == _config->ManagerConfigs.size();
  NLogger::Assert(isPaired, "GameFacase's config must have same number managers and manager configs.");
  for (size_t i = 0; i < _config->Managers.size(); ++i) {
    AddManager(_config->Managers[i],
               i < _config->ManagerConfigs.size() ? _config->ManagerConfigs[i] : nullptr);
  }
  NLogger::Assert(!_config->States.empty(),
                  "GameFacade config has no states. You must setup states with yourself.");
  for (const auto& state : _config->States) {
    _stateMachine->AddState(state);
  }
  if (!_config->States.empty()) {
    _stateMachine->ChangeState(_config->StartupStateType);
  }
  TimeUtils::UpdateRecord("GameFacade initialize complete.");
  _gamePause = false;
}

// The key is the type of the object itself, not that of the pointer, so GetManager finds a manager
// by its concrete class only. A second one of the same type throws before it is listed or
// initialised.
void GameFacade::AddManager(std::shared_ptr<IManager> manager, const std::shared_ptr<BrimObject>& config) {
  const IManager& added = *manager;
  if (!_managerDict.try_emplace(typeid(added), manager).second) {
    throw std::logic_error("manager " + TypeNameOf(added) + " has been registered.");
  }
  _managers.push_back(manager);
  manager->Initialize(config);
}

// The second kind is tested first, so a ticker that is both kinds goes to the list for seconds.
// Adding and removing both ask here and so agree on the list.
TickerList& GameFacade::ListOf(ITicker* ticker) {
  if (dynamic_cast<ISecondTicker*>(ticker) != nullptr) {
    return _secondTickerList;
  }
  return dynamic_cast<IGapTicker*>(ticker) != nullptr ? _gapTickerList : _tickerList;
}

void GameFacade::Tick(float delta) {
  if (_gamePause) {
    return;
  }
  _stateMachine->Tick(delta);
  _tickerList.Tick();
  // Even counts run the gap tickers: 0, 2, 4 and so on. The counter wraps from 255 to 0, odd to
  // even, so the rhythm holds.
  if (_tickCounter % 2 == 0) {
    _gapTickerList.Tick();
  }
  ++_tickCounter;
  if (engine::Time::NowExactly() - _secondTickerList.LastTickTime() > 1) {
    _secondTickerList.Tick();
  }
}

void GameFacade::FinishTick() {
  if (!_stateAfterTick.empty()) {
    // The name is taken out before the change runs, so a new request made during the change is
    // kept for the next FinishTick.
    _stateMachine->ChangeState(std::exchange(_stateAfterTick, {}));
  }
}

void GameFacade::Reset() {
  TimeUtils::UpdateRecord("GameFacade begin reset...");
  // The loop walks a copy, since a manager may register another one while it resets.
  for (const auto& manager : std::vector(_managers)) {
    // Whoever fails here doesn't keep the game from starting anew.
    engine::Guarded("GameFacade.Reset", [&manager] { manager->Reset(); });
  }
  if (_config) {
    _stateMachine->ChangeState(_config->StartupStateType);
  }
  _tickCounter = 0;
  onApplicationPause.Clear();
  TimeUtils::UpdateRecord("GameFacade reset complete.");
}

void GameFacade::Release() {
  TimeUtils::UpdateRecord("GameFacade begin Release...");
  // Tickers go first and the managers last, so the state machine can still reach the managers
  // while it is released.
  _tickerList.Clear();
  _gapTickerList.Clear();
  _secondTickerList.Clear();
  _stateMachine->Release();
  for (const auto& manager : std::vector(_managers)) {
    manager->Release();
  }
  _managers.clear();
  _managerDict.clear();
  if (_config) {
    _config->Release();
    _config = nullptr;
  }
  onApplicationPause.Clear();
  TimeUtils::UpdateRecord("GameFacade release complete.");
}

void GameFacade::OnApplicationPause(bool pause) {
  NLogger::Log("GameFacade OnApplicationPause: " + ToText(pause));
  onApplicationPause(pause);
}

void GameFacade::OnApplicationFocus(bool focus) {
  NLogger::Log("GameFacade OnApplicationFocus: " + ToText(focus));
  onApplicationFocus(focus);
}

void GameFacade::DumpTickers() const {
  _secondTickerList.DumpList();
  _gapTickerList.DumpList();
  _tickerList.DumpList();
}

}  // namespace Brimwork
