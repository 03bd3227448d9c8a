// Follows redirects, and stores what the manifest says where the later states look for it.
#include "game/startup/load_states/init_manifest_state.h"

#include <algorithm>
#include <optional>

#include "base/parse_number.h"
#include "engine/assets/asset_path.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_exception.h"
#include "framework/service/logging/logger_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/io_constant.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/player/translation/nlp_module.h"
#include "game/startup/call_init_module.h"
#include "game/startup/load_states/sync_configs_state.h"
#include "game/startup/load_states/sync_languages_state.h"
#include "game/startup/login_popup_module.h"
#include "game/ui/restart_dialogs.h"
#include "net/requests/call.h"
#include "net/strategies/request_strategies.h"
#include "sdk/distribution_manager.h"
#include "util/localization/text_helpers.h"

namespace {

/// The logger's settings, as the package and the manifest both write them.
struct LoggerParam {
  std::string biAppTag;
  std::vector<std::string> biAppTagList;
  std::string biAppSecret;
  std::string logAgentServer;

  void ReadJson(const Json& token) {
    biAppTag = token["biAppTag"].AsText();
    // The result is not looked at: a tag list that can't be read does not stop the other settings
    // from being taken.
    DataUtils::TryParse(token["biAppTagList"], biAppTagList);
    biAppSecret = token["biAppSecret"].AsText();
    logAgentServer = token["logAgentServer"].AsText();
  }
};

struct GateAddress {
  std::string host;
  int port = 0;
};

/// The first "host:port" of a list; the port ends at a further colon.
std::optional<GateAddress> ReadAddress(const Json& list) {
  // Only the first entry counts; further ones are not tried.
  const std::string text = list[0].AsText();
  const size_t colon = text.find(':');
  if (colon == std::string::npos) {
    return std::nullopt;
  }
  // For "gate:8443:2" the colons are at 4 and 9, so 4 characters from position 5 give "8443".
  // Without a second colon, find returns npos and the count becomes huge, which substr cuts to the
  // rest of the text.
  const auto port = ToInt(text.substr(colon + 1, text.find(':', colon + 1) - colon - 1));
  return port ? std::optional(GateAddress{text.substr(0, colon), *port}) : std::nullopt;
}

// A key that is there but null counts as missing.
bool HasAllKeys(const Json& object, std::initializer_list<const char*> keys) {
  return std::ranges::all_of(keys, [&object](const char* key) { return !object[key].IsNull(); });
}

/// Keys that change a setting only where they say something.
void TakeIfGiven(const Json& value, std::string& setting) {
  // An empty text leaves the setting at its previous value.
  if (!value.AsText().empty()) {
    setting = value.AsText();
  }
}

}  // namespace

void InitManifestState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("InitManifestState Enter");
  // The redirect is static and outlives this state, so one from an earlier run has to go before
  // the first call.
  IOConstant::Redirect.clear();
  // Done before the request, so that the logger has its packaged settings even if no manifest
  // arrives.
  SetDefaultLoggerParam();
  // Stays registered over all redirects, since each new call is answered through the same handler.
  ServiceManager::Instance().AddResponseCallback(CallManifestParameter::SERVICE_EVENT_NAME,
                                                 To<&InitManifestState::OnCallManifestCallback>(this));
  CallManifest();
}

void InitManifestState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("InitManifestState Exit");
  ServiceManager::Instance().RemoveResponseCallback(CallManifestParameter::SERVICE_EVENT_NAME,
                                                    To<&InitManifestState::OnCallManifestCallback>(this));
}

void InitManifestState::SetDefaultLoggerParam() {
  std::string problem;
  const Json settings =
      Json::Parse(AssetManager::Instance().LoadText(LoggerManager::DEFAULT_CONFIG_PATH), &problem);
  if (!settings.IsObject()) {
    // Not fatal: loading continues, and the manifest brings logger settings of its own.
    NLogger::Error("[InitManifestState]SetDefaultLoggerParam: {0}", problem);
    return;
  }
  InitSDK(settings, true);
}

// Sent from Enter, and again after each accepted redirect.
void InitManifestState::CallManifest() {
  SendRequest(CallManifestParameter(AppInfoManager::OS));
}

void InitManifestState::OnCallManifestCallback(bool result, const BaseServiceResponse& response) {
  if (!result) {
    NLogger::Error("load manifest error");
    // Fail does not call Finish, so the later states can't begin on missing settings.
    Fail();
    return;
  }
  const Json& manifest = response.payload;
  if (manifest.Has("redirect")) {
    // Counted before comparing: with a limit of 3, three redirects are followed and the fourth
    // fails. This ends a circle of servers that point at each other.
    if (++_redirects > MaxRedirects) {
      NLogger::Error("[InitManifestState]OnCallManifestCallback: too many redirects.");
      Fail();
      return;
    }
    IOConstant::Redirect = Utils::EnsureEndingSlash(manifest["redirect"].AsText());
    CallManifest();
    // Nothing else in a redirecting answer is applied; only the last manifest counts.
    return;
  }
  NLogger::Log("[InitManifestState]OnCallManifestCallback: no redirect url.");
  if (!Apply(manifest)) {
    NLogger::Error("[InitManifestState]OnCallManifestCallback: the manifest lacks something.");
    Fail();
    return;
  }
  Finish();
}

void InitManifestState::Fail() {
  Utils::RestartForNetError(LogException::ERROR_MANIFEST_FAILED, {}, "ERROR_MANIFEST_FAILED");
}

// Checks first and stores afterwards, so that a manifest that lacks a required key changes no
// setting. What is optional is left to the single Apply methods, which keep the old value or take
// what is there.
bool InitManifestState::Apply(const Json& manifest) {
  const bool isWhole = HasAllKeys(manifest, {"cdn", "en"}) &&
                       HasAllKeys(manifest["app_ver"], {"bundle_version_r", "bundle_version_g"}) &&
                       HasAllKeys(manifest["translate"], {"base_url", "loading_version", "game_version"});
  // ApplyRealTimeService both checks and stores. It stands last in the condition, so it is not
  // called for an incomplete manifest, and if it fails nothing has been stored yet.
  if (!isWhole || !ApplyRealTimeService(manifest["lyr"])) {
    return false;
  }
  LoggerManager& logger = LoggerManager::Instance();
  logger.Region = manifest["region"].AsText();
  logger.BehaviorTag = manifest["behavior_tag"].AsText();
  logger.BehaviorSecret = manifest["behavior_secret"].AsText();
  ApplyServers(manifest);
  ApplyVersions(manifest);
  ApplyDownloads(manifest);
  // Compared as text: "True" turns it on, and any other word, such as "yes", turns it off.
  ServiceParameter::Encrypt = engine::Lower(manifest["en"].AsText()) == "true";
  InitSDK(manifest["sdk"], false);
  // Follows InitSDK, which hands the manifest's settings to the same manager.
  DistributionManager::Instance().customerSupportSDKInit();
  return true;
}

void InitManifestState::ApplyServers(const Json& manifest) {
  // Configs, icons and asset bundles share this one base address.
  const std::string cdn = manifest["cdn"].AsText();
  SyncConfigsState::RemoteConfigUrl = cdn;
  CustomIconLoader::Instance().SetIconServerUrl(cdn);
  AssetBundleSynchro::Instance().RemoteCDN = cdn;
  // Without an address the client keeps the one it has.
  if (const std::string address = manifest["server_api_address"].AsText(); !address.empty()) {
    IOConstant::ServerBaseAddress = Utils::EnsureEndingSlash(address);
  }
  // Taken as it is; KeepAliveModule sends nothing while this is 0.
  IOConstant::KeepAliveTime = manifest["keepalive_time"].AsLong();
  // Zero or a negative number keeps the timeout that is already set.
  if (const int64_t timeout = manifest["client_restart_timeout"].AsLong(); timeout > 0) {
    LoginPopupModule::RestartTimeout = timeout;
  }
  TakeIfGiven(manifest["nlp_post_address"], NLPTrans::NLPUtils::postUrl);
  TakeIfGiven(manifest["nlp_host"], NLPTrans::NLPUtils::endpointHost);
  // Unlike the two settings above, this one is overwritten even by an empty text.
  ModuleRefer::PlayerModule().ProfanityURL = manifest["lyr_check_url"].AsText();
}

void InitManifestState::ApplyVersions(const Json& manifest) {
  const Json& versions = manifest["app_ver"];
  const Json& languages = manifest["translate"];
  AppInfoManager& app = AppInfoManager::Instance();
  // These two may be missing, and then the app keeps its own values. The bundle and language keys
  // below are read without asking, because Apply has already required them.
  if (versions.Has("config_version")) {
    app.ConfigVersion = versions["config_version"].AsText();
  }
  if (versions.Has("update_url")) {
    app.UpdateUrl = versions["update_url"].AsText();
  }
  AssetBundleSynchro::Instance().SetRemoteVersion("R", versions["bundle_version_r"].AsText());
  AssetBundleSynchro::Instance().SetRemoteVersion("G", versions["bundle_version_g"].AsText());
  SyncLanguagesState::RemoteUrlPrefix = languages["base_url"].AsText();
  SyncLanguagesState::RemoteLoadingLanguageVersion = languages["loading_version"].AsText();
  SyncLanguagesState::RemoteIngameLanguageVersion = languages["game_version"].AsText();
}

// Returns false when no address can be read, which makes Apply reject the whole manifest.
bool InitManifestState::ApplyRealTimeService(const Json& lyr) {
  auto address = ReadAddress(lyr["client_hosts"]);
  // client_hosts must be readable in either case. If client_nodes is an array, its first entry
  // replaces that address, and an unreadable entry there means failure, not a return to the host.
  const bool direct = lyr["client_nodes"].IsArray();
  if (address && direct) {
    address = ReadAddress(lyr["client_nodes"]);
  }
  if (!address) {
    return false;
  }
  // The last argument tells the module which of the two lists the address came from.
  ModuleRefer::CallInitModule().SetLyrParam(address->host, address->port, lyr["project_id"].AsInt(),
                                            lyr["timeout"].AsInt(), direct);
  return true;
}

void InitManifestState::ApplyDownloads(const Json& manifest) {
  ServiceManager& services = ServiceManager::Instance();
  // The two queue settings are passed on together or not at all.
  if (manifest.Has("dq") && manifest.Has("hdq")) {
    services.SetAssetDownloadQueue(manifest["dq"].AsInt(), manifest["hdq"].AsInt());
  }
  // Builds a strategy only if both keys are there. With one of them missing it returns null, and
  // the callers below leave the service's current strategy in place.
  const auto strategy = [&manifest](const char* tries, const char* timeout) {
    return manifest.Has(tries) && manifest.Has(timeout)
               ? std::make_shared<CustomAssetStrategy>(manifest[tries].AsInt(),
                                                       static_cast<float>(manifest[timeout].AsDouble()))
               : nullptr;
  };
  if (auto assets = strategy("asset_retry_times", "asset_timeout")) {
    services.SetAssetStrategy(std::move(assets));
  }
  if (auto configs = strategy("config_retry_times", "config_timeout")) {
    services.SetConfigStrategy(std::move(configs));
  }
}

// Runs twice in a successful start: with the packaged settings from Enter, then with those of the
// manifest, which replace the logger's configuration.
void InitManifestState::InitSDK(const Json& settings, bool isDefault) {
  // Settings that can't be parsed leave the logger as it was.
  if (LoggerParam logger; DataUtils::TryParse(settings, logger)) {
    LoggerManager::Instance().LoadConfig(logger.logAgentServer, logger.biAppTag, logger.biAppSecret,
                                         logger.biAppTagList);
  }
  // The packaged settings are for the logger alone; the SDK modules wait for the manifest.
  if (isDefault) {
    return;
  }
  // A failing SDK module is logged and does not stop loading: Apply still returns true afterwards.
  try {
    DistributionManager::Instance().initSDKModules(settings);
  } catch (const std::exception& exception) {
    NLogger::Error("[InitManifestState] InitSDK: get sdk config exception = {0}", exception.what());
  }
}
