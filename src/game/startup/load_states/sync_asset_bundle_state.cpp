// Listens to the bundle synchroniser.
#include "game/startup/load_states/sync_asset_bundle_state.h"

#include "framework/assets/asset_bundle_cache.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_exception.h"
#include "game/base/module_refer.h"
#include "game/startup/load_states/ota_utils.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/ui_register.h"

// Hands the work to AssetBundleSynchro and follows it as its listener. Enter sets up the bundle
// configuration, registers this object and then requests the check; the callbacks supply the
// counts or finish the state. Tick publishes a version text once the total is known, and Exit
// registers the windows and takes the listener away again.
void SyncAssetBundleState::Enter() {
  AssetBundleConfig::Instance().SetConstBundles(OtaUtils::constBundles);
  AssetBundleConfig::Instance().SetShaderBundle(OtaUtils::ShaderStandardBundleName);
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("SyncAssetBundleState Enter");
  AppInfoManager::Instance().UpdateDesc.clear();
  ModuleRefer::RestartErrorPopupModule();  // hears of damaged bundles from now on
  // The listener has to be in place before the request below, or the first reports could find
  // nobody.
  AssetBundleSynchro::Instance().Listener = this;
  AssetBundleSynchro::Instance().RequestCheckUpdate = true;
}

void SyncAssetBundleState::Tick(float) {
  // A positive total shows that the synchroniser has begun to report. The text always ends in a
  // bracket and so is never empty again, which makes this run once.
  if (_totalCount > 0 && _updateInfo.empty()) {
    _updateInfo = VersionSuffix();
    AppInfoManager::Instance().UpdateDesc = _updateInfo;
  }
}

std::string SyncAssetBundleState::VersionSuffix() {
  std::string suffix;
  for (const std::string& bundleType : AssetBundleSynchro::Instance().AllBundleType()) {
    std::string version = AssetBundleSynchro::Instance().GetRemoteVersion(bundleType);
    // Dots at the end go first, or the last part would be empty: "1.0.67." becomes "1.0.67" and
    // yields "67". A version without dots is taken whole.
    version.erase(version.find_last_not_of('.') + 1);
    suffix += (suffix.empty() ? "(" : " ") + version.substr(version.rfind('.') + 1);
  }
  return suffix + ")";
}

void SyncAssetBundleState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("SyncAssetBundleState Exit");
  // Waits for Exit because the windows are registered after the static bundles have been brought
  // up to date.
  UIRegister::RegisterAllUI();
  AssetManager& assets = AssetManager::Instance();
  assets.UnloadAsset(assets.LoadAsset("ShaderVariants"));  // the bundle stays, and has compiled them
  // The synchroniser holds a plain pointer to this state, which must not be called once the state
  // is over.
  AssetBundleSynchro::Instance().Listener = nullptr;
  AppInfoManager::Instance().UpdateDesc.clear();
}

float SyncAssetBundleState::Progress() const {
  // The total is 0 until the first report, and the check keeps that from becoming a division by
  // zero.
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
  Utils::RestartForDamagedFiles(LogException::ERROR_SYNC_BUNDLE_FAILED, "ERROR_SYNC_BUNDLE_FAILED");
}
