// Waits until the static bundles are up to date; then all windows can be registered.
#pragma once

#include "framework/assets/sync/asset_bundle_synchro.h"
#include "game/startup/load_states/plain_load_state.h"

class SyncAssetBundleState : public PlainLoadState<LoadingSteps::SyncAssetBundleState>,
                             public AssetBundleSynchro::IListener {
 public:
  SyncAssetBundleState() : PlainLoadState("loading_game_resources") {}
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;
  float Progress() const override;
  std::string Description() const override;

  void OnUpdateStaticBundleProgress(int currentCount, int totalCount) override;
  void OnUpdateStaticBundleFinished(bool) override { Finish(); }
  void OnUpdateOtaBundleFinished() override { Finish(); }
  void OnUpdateFinished() override { Finish(); }
  void OnLoadAssetFailed() override;

 private:
  /// "(345 67)": the last part of each bundle set's version.
  static std::string VersionSuffix();

  int _currentCount = 0;
  int _totalCount = 0;
  std::string _updateInfo;
};
