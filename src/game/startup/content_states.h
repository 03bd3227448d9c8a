// The load states around asset bundles and tables: what the package brought, what must be downloaded before
// the game can show anything, and what is fetched ahead of its need.
#pragma once

#include "framework/assets/sync/asset_bundle_synchro.h"
#include "game/startup/load_text.h"

/// Notes which version the writable folder belongs to.
class PrepareAssetState : public PlainLoadState<LoadingSteps::PrepareAssetState> {
 public:
  PrepareAssetState() : PlainLoadState("loading_unpacking_resources") {}
  void Enter() override;
  void Exit() override;
};

/// Waits until the static bundles are up to date; then all windows can be registered.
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

/// Loads two large tables ahead of need.
class ParseConfigsState : public PlainLoadState<LoadingSteps::ParseConfigsState> {
 public:
  ParseConfigsState() : PlainLoadState("loading_config_data") {}
  void Enter() override;
  void Exit() override;
};

/// Downloads the bundles that are wanted early, and lets the others come in the background.
class PrepareOtaState : public PlainLoadState<LoadingSteps::PrepareOtaState> {
 public:
  PrepareOtaState() : PlainLoadState("loading_game_resources") {}
  void Enter() override;
  void Exit() override;
  float Progress() const override;
  std::string Description() const override;

 private:
  int _totalCount = 0;
  int _currentCount = 0;
};
