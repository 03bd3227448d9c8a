// Which build this is, from the version file in the package, and a few values that start-up fills in later.
#pragma once

#include <string>

#include "framework/core/app_version.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"

namespace Brimwork {

class IDataParser;

class AppInfoManagerConfig : public BrimObject {
 public:
  std::shared_ptr<IDataParser> DataParser;  // none: the asset manager's
};

class AppInfoManager : public Singleton<AppInfoManager>, public IManager {
 public:
  static constexpr const char* VersionFile = "GameAssets/version.json";
  static constexpr const char* TAV_GOOGLEPLAY = "tav_googleplay";
  static constexpr const char* TAV_IOSGLOBAL = "tav_iosglobal";
  static constexpr const char* TAV_IOSCN = "tav_ioscn";
  static constexpr const char* TAV_GOOGLEPLAY_T2T3 = "tav_googleplay_t2t3";
  static constexpr const char* OS = "android";
  static constexpr const char* PaymentChannel = "googleplay";

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override {}
  void Release() override {}

  const std::string& Channel() const { return _channel; }

  std::string AppVersion = "0";
  std::string AppBuildNumber = "0";
  std::string BaseUrl;  // of the game server

  std::string ConfigVersion;  // of the game's tables; from the manifest
  std::string UpdateUrl;      // the application's page in the store; from the manifest
  std::string UpdateDesc;     // shown behind the version while the game loads
  std::string CountryCode;

 private:
  std::string _channel = TAV_GOOGLEPLAY;
};

}  // namespace Brimwork
