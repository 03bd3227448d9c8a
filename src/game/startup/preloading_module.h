// PreloadingModule: runs the load states one after another behind the loading screen.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"
#include "game/startup/load_states/base_load_state.h"

class PreloadingModule : public BaseModule, public ITicker {
 public:
  void OnRegister() override;
  /// Ends the state that is running, too.
  void OnRemove() override;

  /// Lines up the fifteen load states, each behind the one before it.
  void SetupSubStates();
  /// The same for any chain of states.
  void SetupSubStates(std::vector<std::shared_ptr<BaseLoadState>> states);
  void Tick(float delta) override;

  bool Finished() const { return _allLoadState.empty() && _allExcutingState.empty(); }
  std::string Description() const;
  /// Of all states together, from 0 to 1.
  float GetCurrentProgress() const { return _progress; }

 private:
  using States = std::vector<std::shared_ptr<BaseLoadState>>;

  void UpdateProgress();

  float _progress = 0;
  double _lastStep = 0;
  States _allLoadState;  // a state goes from list to list, never back
  States _allExcutingState;
  States _allCompleteState;
};
