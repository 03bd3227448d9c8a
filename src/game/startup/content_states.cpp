// Bundles and tables before the first scene.
#include "game/startup/content_states.h"

#include "base/json.h"
#include "data/config/config_refer.h"
#include "framework/assets/asset_bundle_cache.h"
#include "framework/assets/io_utils.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_exception.h"
#include "game/base/module_refer.h"
#include "game/startup/ota_utils.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/ui_register.h"

namespace {

// Gets bundles and tables ready before the first scene. One state logs the versions, one listens
// to AssetBundleSynchro until the static bundles are done, one touches two tables, and the last
// fetches a chosen group of bundles early. Both downloading states keep a current and a total
// count, fed by callbacks, from which the loading screen's progress and text are made. If either
// download fails, the same restart for a network error follows.
constexpr const char* ExternalVersionFile = "GameAssets/external_version.json";

void ReportFailedBundle() {
  Utils::RestartForNetError(LogException::ERROR_SYNC_BUNDLE_FAILED, {}, "ERROR_SYNC_BUNDLE_FAILED");
}

// Serves the log alone: a missing file or an empty version is noted and the loading goes on.
void LogExternalVersion() {
  if (!IOUtils::HaveGameAssetInDocument(ExternalVersionFile)) {
    NLogger::Log("Not detect {0} in external storeage.", ExternalVersionFile);
    return;
  }
  const std::string version =
      Json::Parse(IOUtils::ReadGameAssetAsText(ExternalVersionFile))["version"].AsText();
  if (version.empty()) {
    TimeUtils::UpdateRecord("No version.json found at external storeage.");
    return;
  }
  TimeUtils::UpdateRecord("Internal verison {0} and external version {1}",
                          AppInfoManager::Instance().AppVersion, version);
}

}  // namespace

void PrepareAssetState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("PrepareAssetState Enter");
  LogExternalVersion();
  NLogger::Log("PrepareAssetState Finish");
  Finish();
}

void PrepareAssetState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("PrepareAssetState Exit");
}

void SyncAssetBundleState::Enter() {
  AssetBundleConfig::Instance().SetConstBundles(OtaUtils::ConstBundles());
  AssetBundleConfig::Instance().SetShaderBundle(OtaUtils::ShaderStandardBundleName);
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("SyncAssetBundleState Enter");
  AppInfoManager::Instance().UpdateDesc.clear();
  ModuleRefer::RestartErrorPopupModule();  // hears of damaged bundles from now on
  // The listener must be in place before the check is requested, because the state leaves through
  // its callbacks.
  AssetBundleSynchro::Instance().Listener = this;
  AssetBundleSynchro::Instance().RequestCheckUpdate = true;
}

void SyncAssetBundleState::Tick(float) {
  // Waits for the first total, then builds the suffix once. Even without bundle types
  // VersionSuffix gives "()", which is not empty, so the work is not repeated in later frames.
  if (_totalCount > 0 && _updateInfo.empty()) {
    _updateInfo = VersionSuffix();
    AppInfoManager::Instance().UpdateDesc = _updateInfo;
  }
}

std::string SyncAssetBundleState::VersionSuffix() {
  std::string suffix = "(";
  for (const std::string& bundleType : AssetBundleSynchro::Instance().AllBundleType()) {
    std::string version = AssetBundleSynchro::Instance().GetRemoteVersion(bundleType);
    // Strips dots at the end, so that the last part is not empty: "1.2.345." becomes "1.2.345",
    // and the next line keeps "345". A version without a dot is kept whole, since rfind then gives
    // npos and npos + 1 is 0.
    version.erase(version.find_last_not_of('.') + 1);
    suffix += (suffix.size() > 1 ? " " : "") + version.substr(version.rfind('.') + 1);
  }
  return suffix + ")";
}

void SyncAssetBundleState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("SyncAssetBundleState Exit");
  UIRegister::RegisterAllUI();
  // The synchroniser lives on after this state, so it must not go on calling a state that has been
  // left.
  AssetBundleSynchro::Instance().Listener = nullptr;
  AppInfoManager::Instance().UpdateDesc.clear();
}

// Before the first callback the total is 0, and the check avoids dividing by it. Afterwards 3 of
// 12 gives 0.25.
float SyncAssetBundleState::Progress() const {
  return _totalCount == 0 ? 0 : static_cast<float>(_currentCount) / static_cast<float>(_totalCount);
}

std::string SyncAssetBundleState::Description() const {
  return LoadingConstants::WithSizes(PlainLoadState::Description(), _currentCount, _totalCount,
                                     LoadingConstants::BundleSize);
}

void SyncAssetBundleState::OnUpdateStaticBundleProgress(int currentCount, int totalCount) {
  _currentCount = currentCount;
  _totalCount = totalCount;
}

void SyncAssetBundleState::OnLoadAssetFailed() {
  ReportFailedBundle();
}

void ParseConfigsState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("ParseConfigsState Enter");
  // The results are dropped on purpose: asking for a table is what loads it, so the cost falls
  // here and not at its first use in the game.
  ConfigRefer::BuildingsConfig();
  ConfigRefer::DailyRewardTypeConfig();
  Finish();
}

void ParseConfigsState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("ParseConfigsState Exit");
}

void PrepareOtaState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("PrepareOtaState Enter");
  std::vector<std::string> early;
  for (const auto& [bundle, md5] : AssetBundleSynchro::Instance().GetRemoteBundleMd5s("G")) {
    // Picks bundles by a mark in their name. Those of "G" with neither mark are not waited for;
    // they are left to the update that Exit requests.
    if (bundle.find("ota+cache") != std::string::npos || bundle.find("custom_cache") != std::string::npos) {
      early.push_back(bundle);
    }
  }
  // Enter does not finish the state; the completion callback does. The progress callback just
  // stores the counts for Progress and Description, and a failure goes to the restart.
  AssetBundleSynchro::Instance().SyncAssetBundles(
      early, true, Delegate<void()>::While(this, [this] { Finish(); }),
      Delegate<void(int, int)>::While(
          this,
          [this](int current, int total) {
            _currentCount = current;
            _totalCount = total;
            NLogger::WarnChannel("Prepare ota", "prepare ota current {0} , total {1}", current, total);
          }),
      &ReportFailedBundle);
}

void PrepareOtaState::Exit() {
  BaseLoadState::Exit();
  // Requested on leaving, so the general update starts after the early bundles instead of
  // competing with them.
  AssetBundleSynchro::Instance().RequestUpdateOta = true;
  TimeUtils::UpdateRecord("PrepareOtaState Exit");
}

float PrepareOtaState::Progress() const {
  // Until a total is known the base class supplies the progress, unlike SyncAssetBundleState,
  // which shows 0.
  return _totalCount < 1 ? BaseLoadState::Progress()
                         : static_cast<float>(_currentCount) / static_cast<float>(_totalCount);
}

std::string PrepareOtaState::Description() const {
  return LoadingConstants::WithSizes(PlainLoadState::Description(), _currentCount, _totalCount,
                                     LoadingConstants::BundleSize);
}
