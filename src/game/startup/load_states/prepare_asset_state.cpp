// Reads the version record, for the log only.
#include "game/startup/load_states/prepare_asset_state.h"

#include "base/json.h"
#include "framework/assets/io_utils.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace {

// Compares nothing and changes nothing: Enter writes the application's version and the one noted
// in the writable folder to the log, then finishes at once. A missing file or an empty version
// only shortens the log.
constexpr const char* ExternalVersionFile = "GameAssets/external_version.json";

void LogExternalVersion() {
  if (!IOUtils::HaveGameAssetInDocument(ExternalVersionFile)) {
    NLogger::Log("Not detect {0} in external storeage.", ExternalVersionFile);
    return;
  }
  const std::string version =
      Json::Parse(IOUtils::ReadGameAssetAsText(ExternalVersionFile))["version"].AsText();
  // A record without a version is logged like a missing one, so the line below has both numbers to
  // show.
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
  // Its early returns leave only the helper, so Finish below is reached in those cases too.
  LogExternalVersion();
  NLogger::Log("PrepareAssetState Finish");
  Finish();
}

void PrepareAssetState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("PrepareAssetState Exit");
}
