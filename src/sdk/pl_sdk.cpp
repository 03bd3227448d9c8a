// Start of the publisher's kit.
#include "sdk/pl_sdk.h"

#include <charconv>
#include <stdexcept>

#include "engine/log.h"
#include "framework/core/app_info_manager.h"
#include "sdk/http/pl_legacy_web_http_api.h"
#include "sdk/pl_internal.h"
#include "sdk/pl_utils.h"

namespace {

// Brings up the publisher's kit and fills the state that its modules share. initCoreModule takes
// the HTTP client, hands the channel configuration to the native kit, parses it and then builds
// the device record, which carries the channel named there. Problems with the configuration or the
// record are logged here and not thrown on, so a caller notices them by a null configuration or an
// empty plAppData.
void Fail(const std::string& problem) {
  engine::Log(engine::LogKind::Error, problem);
}

PLAppData ReadAppData(const std::string& packageChannel) {
  PLAppData data;
  data.gaid = PLInternal::getAndroidGAID();
  data.imei = PLInternal::getAndroidIMEI();
  data.android_id = PLInternal::getAndroidId();
  data.idfa = PLInternal::getiOSIDFA();
  data.idfv = PLInternal::getIOSIDFV();
  data.device_type = PLInternal::getDeviceType();
  data.os = PLInternal::getOSName();
  data.os_version = PLInternal::getOSVersion();
  data.time_zone = PLInternal::getDeviceTimeZone();
  data.device_lang = PLInternal::getDeviceLanguage();
  data.device_id = PLInternal::getDeviceID();
  data.device_uuid = PLUtils::getDeviceUuid();
  data.app_version = AppInfoManager::Instance().AppVersion;
  data.pkg_channel = packageChannel;
  data.sdk_version = PLInternal::getSDKVersion();
  const std::string installed = PLUtils::getAppInstallTs();
  const char* const end = installed.data() + installed.size();
  // from_chars stops at the first character that can't belong to the number, so comparing with the
  // end demands that the whole text be one: "1700abc" stops at the "a" and throws.
  if (std::from_chars(installed.data(), end, data.app_install_ts).ptr != end) {
    throw std::runtime_error("first start is no number: " + installed);
  }
  return data;
}

}  // namespace

PLSDK& PLSDK::GetInstance() {
  static PLSDK instance;
  return instance;
}

PLSDK::PLSDK() : _http(std::make_shared<PLLegacyWebHttpApi>()) {}

void PLSDK::initCoreModule(std::shared_ptr<PLIHttpApi> httpApi) {
  // Together with the constructor's default client this test keeps _http from becoming null, which
  // getHttpAPI relies on when it dereferences it.
  if (httpApi) {
    _http = std::move(httpApi);
  }
  // Cleared first, so a repeated call that finds no readable file doesn't go on with the
  // configuration of the earlier one.
  localChannelConfigDict = nullptr;
  const std::string configuration = PLInternal::getNativeJsonFileContent(AndroidLocalChannelConfigJsonFile);
  if (!configuration.empty()) {
    // The native kit gets the raw text before it is parsed here, so it is started even when the
    // parse below fails.
    PLInternal::initNativeSDK(configuration);
    std::string problem = "no JSON object";
    Json parsed = Json::Parse(configuration, &problem);
    if (parsed.IsObject()) {
      localChannelConfigDict = std::move(parsed);
      engine::Log(engine::LogKind::Message, "[PLSDK] initCoreModule: this.localChannelConfigJObj = " +
                                                PLUtils::Masked(localChannelConfigDict));
    } else {
      Fail("[PLSDK] initCoreModule: get localChannelConfigJObj exception = " + problem);
    }
  }
  // Dropped before the rebuild: if a step below throws, the record is none and not a leftover.
  plAppData.reset();
  try {
    // Without a configuration packageChannel keeps the value it had and the record is still built.
    // A configuration that lacks the key throws instead and leaves no record.
    if (!localChannelConfigDict.IsNull()) {
      const Json* channel = localChannelConfigDict.Find("packageChannel");
      packageChannel = channel ? channel->AsText() : throw std::runtime_error("no packageChannel");
    }
    plAppData = ReadAppData(packageChannel);
  } catch (const std::exception& problem) {
    Fail(std::string("[PLSDK] initCoreModule: get plAppData exception = ") + problem.what());
  }
}

void PLSDK::setPLDeepLinkHandler(Delegate<void(const std::string&)> handler) {
  PLInternal::setDeepLinkHandler(std::move(handler));
}

void PLSDK::setSDKLogHandler(Delegate<void(const std::string&)> handler) {
  // Copied here and moved only on the next line, because report() needs its own handler beside the
  // one PLInternal gets.
  plSDKLogHandler = handler;
  PLInternal::setSDKLogHandler(std::move(handler));
}

void PLSDK::setLogEnable(bool logEnable) {
  PLInternal::setLogEnable(logEnable);
}
