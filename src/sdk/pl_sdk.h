// PLSDK: entry of the publisher's kit. It holds what all its modules share: the HTTP client, the package's
// channel configuration and the record of device and installation.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/delegate.h"
#include "base/json.h"
#include "sdk/http/pl_http_api.h"
#include "sdk/pl_app_data.h"

class PLSDK {
 public:
  static constexpr const char* iOSLocalChannelConfigJsonFile = "iOS_ChannelConfig.json";
  static constexpr const char* AndroidLocalChannelConfigJsonFile = "Android_ChannelConfig.json";

  static PLSDK& GetInstance();

  /// Starts the native kit and learns what there is to know of the device. With no client the default one
  /// stays.
  void initCoreModule(std::shared_ptr<PLIHttpApi> httpApi);

  PLIHttpApi& getHttpAPI() const { return *_http; }
  /// Null when the package has none.
  const Json& getLocalChannelConfigJObj() const { return localChannelConfigDict; }
  void setPLDeepLinkHandler(Delegate<void(const std::string&)> handler);
  void setSDKLogHandler(Delegate<void(const std::string&)> handler);
  void setLogEnable(bool logEnable);
  /// An error of one of the modules, for whoever collects them.
  void report(const std::string& message) const { plSDKLogHandler(message); }

  /// None until initCoreModule has built it.
  std::optional<PLAppData> plAppData;
  std::string packageChannel;

 private:
  PLSDK();

  std::shared_ptr<PLIHttpApi> _http;
  Json localChannelConfigDict;
  Delegate<void(const std::string&)> plSDKLogHandler;
};
