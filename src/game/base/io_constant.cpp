// Derives every address from the one that the manifest, the package or the built-in table gives.
#include "game/base/io_constant.h"

#include <cstdlib>

#include "build_settings.h"
#include "framework/core/app_info_manager.h"

namespace IOConstant {

// Builds the table once, on first use, so a later change of GAME_SERVER has no effect. An empty
// variable counts as unset.
const std::map<std::string, std::string>& SERVERS() {
  static const std::map<std::string, std::string> servers = [] {
    const char* chosen = std::getenv("GAME_SERVER");
    std::string address = chosen && *chosen ? chosen : BuildSettings::DefaultServer;
    // Paths are appended without a separator, so "host" must become "host/" or "api/" would give
    // "hostapi/".
    if (!address.ends_with('/')) {
      address += '/';
    }
    return std::map<std::string, std::string>{{"default", address}, {"local", "http://127.0.0.1:80/"}};
  }();
  return servers;
}

// Redirect wins, then ServerBaseAddress, then the packaged address, then the table. It is worked
// out anew on each call, so a changed Redirect reaches the next address built.
std::string BASE_URL() {
  if (!Redirect.empty()) {
    return Redirect;
  }
  return ServerBaseAddress.empty() ? GetBaseUrl() : ServerBaseAddress;
}

std::string GetBaseUrl() {
  const std::string& packaged = Brimwork::AppInfoManager::Instance().BaseUrl;
  return packaged.empty() ? SERVERS().at("default") : packaged;
}

std::string KEEP_ALIVE_URL() {
  return BASE_URL() + "index.html";
}
std::string SERVER_URL() {
  return BASE_URL() + "api/";
}
std::string ASSET_URL() {
  return BASE_URL() + "assets/";
}
std::string CUSTOM_ICON_URL() {
  return ASSET_URL() + "icon/";
}
std::string REMOTE_CONFIGS_URL() {
  return ASSET_URL() + "config/";
}
std::string REMOTE_DEV_CONFIGS_URL() {
  return ASSET_URL() + "dev_config/";
}

}  // namespace IOConstant
