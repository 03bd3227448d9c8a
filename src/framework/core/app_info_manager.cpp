// Reading of the version file, and of versions.
#include "framework/core/app_info_manager.h"

#include <charconv>

#include "framework/assets/asset_manager.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

// Reads version texts, and the version file in the package. Parse returns all zeros rather than a
// partly read version: "1.10.0" gives 1, 10 and 0, while "1.10" fails because no dot follows the
// second number. Initialize takes the parser from its configuration if there is one, and falls
// back to a default channel when the file's is empty.
AppVersion AppVersion::Parse(std::string_view version) {
  AppVersion parsed;
  const char* at = version.data();
  const char* const end = at + version.size();
  for (int32_t* number : {&parsed.main, &parsed.middle, &parsed.sub}) {
    const auto [next, error] = std::from_chars(at, end, *number);
    const bool isLast = number == &parsed.sub;
    if (error != std::errc() || (isLast ? next != end : next == end || *next != '.')) {
      return {};
    }
    at = isLast ? next : next + 1;
  }
  return parsed;
}

void AppInfoManager::Initialize(const std::shared_ptr<BrimObject>& configParam) {
  TimeUtils::UpdateRecord("AppInfoManager Initialize");
  AssetManager& assets = AssetManager::Instance();
  const auto config = std::dynamic_pointer_cast<AppInfoManagerConfig>(configParam);
  IDataParser& parser = config && config->DataParser ? *config->DataParser : assets.DataParser();
  const Json file = parser.Parse(assets.IOtool().ReadStreamingAssetAsText(VersionFile));
  // Inside this class the name means the string member, which hides the struct of the same name.
  AppVersion = file["version"].AsText("0");
  AppBuildNumber = file["buildnumber"].AsText("0");
  BaseUrl = file["url"].AsText();
  const std::string channel = file["channel"].AsText();
  _channel = channel.empty() ? TAV_GOOGLEPLAY : channel;
}

}  // namespace Brimwork
