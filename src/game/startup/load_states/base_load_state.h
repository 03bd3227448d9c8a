// BaseLoadState: one step of the way from the first server contact to the first scene.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/state_machine.h"

class BaseLoadState : public State {
 public:
  void Enter() override;
  void Tick(float) override {}
  /// Reports the step to the analytics.
  void Exit() override;

  /// Between 0 and 1; by time, unless a state has something to count.
  virtual float Progress() const;
  /// What the loading screen says meanwhile, in the player's language.
  virtual std::string Description() const = 0;
  virtual int StateNumber() const = 0;

  void AddDependence(std::shared_ptr<BaseLoadState> state) { _dependences.push_back(std::move(state)); }
  bool AllDepenceAlreadyFinished() const;
  bool Finished() const { return _finished; }
  /// Lets the next state begin. A state that can't go on never calls it: a restart is then the only way.
  void Finish() { _finished = true; }

 private:
  std::vector<std::shared_ptr<BaseLoadState>> _dependences;
  double _enterTime = 0;
  float _estimateTime = 2;
  int64_t _stateStarTimeTs = 0;
  bool _finished = false;
};

enum class LoadingSteps {
  InitManifestState = 0,
  PrepareAssetState = 1,
  AccountState = 2,
  SyncConfigsState = 3,
  SyncAssetBundleState = 4,
  ParseConfigsState = 5,
  PreparePaymentState = 6,
  CheckuserState = 7,
  PrepareOtaState = 8,
  InitDataState = 9,
  SyncLanguagesState = 10,
  EuropeState = 11,
  CinematicState = 12,
  SyncLoaderState = 13,
  PreloadingEndState = 14,
};

/// Estimated sizes in megabytes, for the descriptions of downloads.
namespace LoadingConstants {
inline constexpr float ConfigSize = 0.1f;
inline constexpr float BundleSize = 1.5f;

/// "1.5M/6.0M" behind a text, once there is something to count.
std::string WithSizes(const std::string& text, int current, int total, float size);
}  // namespace LoadingConstants
