// Picks those bundles by their names.
#include "game/startup/load_states/prepare_ota_state.h"

#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_exception.h"
#include "game/ui/restart_dialogs.h"

// Fetches a chosen few bundles before the game goes on. Enter collects their names and starts one
// sync, whose callbacks end the state, feed the counts behind Progress and Description, or lead to
// a restart. Exit then requests the general update.
void PrepareOtaState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("PrepareOtaState Enter");
  AssetBundleSynchro& synchro = AssetBundleSynchro::Instance();
  std::vector<std::string> early;
  for (const auto& [bundle, md5] : synchro.GetRemoteBundleMd5s("G")) {
    // A match anywhere in the name is enough: ota+cache_a and ota+custom_cache_b both qualify,
    // static+cache does not.
    if (bundle.find("ota+cache") != std::string::npos || bundle.find("custom_cache") != std::string::npos) {
      early.push_back(bundle);
    }
  }
  synchro.SyncAssetBundles(early, true, To<&PrepareOtaState::Finish>(this),
                           To<&PrepareOtaState::OnProgress>(this), To<&PrepareOtaState::OnFailed>(this));
}

void PrepareOtaState::OnProgress(int current, int total) {
  _currentCount = current;
  _totalCount = total;
  NLogger::WarnChannel("Prepare ota", "prepare ota current {0} , total {1}", current, total);
}

void PrepareOtaState::OnFailed() {
  Utils::RestartForDamagedFiles(LogException::ERROR_SYNC_BUNDLE_FAILED, "ERROR_SYNC_BUNDLE_FAILED");
}

void PrepareOtaState::Exit() {
  BaseLoadState::Exit();
  // Set on the way out, so the request comes after the early bundles.
  AssetBundleSynchro::Instance().RequestUpdateOta = true;
  TimeUtils::UpdateRecord("PrepareOtaState Exit");
}

float PrepareOtaState::Progress() const {
  // Until a total is reported the base class answers. Then 3 of 4 gives 0.75, where whole-number
  // division would give 0.
  return _totalCount < 1 ? BaseLoadState::Progress()
                         : static_cast<float>(_currentCount) / static_cast<float>(_totalCount);
}

std::string PrepareOtaState::Description() const {
  return LoadingConstants::WithSizes(PlainLoadState::Description(), _currentCount, _totalCount,
                                     LoadingConstants::BundleSize);
}
