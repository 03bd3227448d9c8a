// Paths and addresses of bundles.
#include "framework/assets/asset_path_utils.h"

#include "base/format.h"
#include "engine/assets/asset_path.h"
#include "framework/assets/io_utils.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

namespace {

// Builds relative paths under GameAssets/AssetBundle by filling names into patterns, and turns a
// bundle's name into a full path or a download address. PathOf is the gate for relative paths: one
// part that fails the plain file name test makes the whole result empty, so callers must be ready
// for an empty string. The paths of a type's local files meet in GetLocalRelatedBundlePath, which
// fixes the folder layout. GetBundlePath has no type to go by and asks AssetBundleSynchro for it,
// so it depends on what that singleton knows at the time. GetRemoteBundleUrl goes round the gate
// and escapes the bundle name instead.
template <class... A>
std::string PathOf(std::string_view pattern, const A&... names) {
  // The fold stops at the first name that fails, and then nothing is formatted. The names are
  // tested before they are joined, because the finished path holds slashes of its own.
  return (engine::IsPlainFileName(names) && ...) ? Format(pattern, names...) : std::string();
}

}  // namespace

std::string AssetPathUtils::GetLocalRelatedBundlePath(const std::string& bundleType,
                                                      const std::string& platform,
                                                      const std::string& bundleName) {
  return PathOf("GameAssets/AssetBundle/{0}/{1}/{2}", bundleType, platform, bundleName);
}

std::string AssetPathUtils::GetBundleConfigPath(const std::string& bundleType, const std::string& fileName) {
  return GetLocalRelatedBundlePath(bundleType, GetPlatformPath(), fileName);
}

std::string AssetPathUtils::GetLocalBundleFilePath(const std::string& bundleType,
                                                   const std::string& bundleName) {
  return GetLocalRelatedBundlePath(bundleType, GetPlatformPath(), bundleName);
}

std::string AssetPathUtils::GetLocalBundleListFilePath(const std::string& bundleType) {
  return GetLocalBundleFilePath(bundleType, "bundle_list.json");
}

std::string AssetPathUtils::GetPackageBundleListFilePath(const std::string& bundleType) {
  const AppInfoManager& app = AppInfoManager::Instance();
  // The app version and the build number go through the same test as the type. Version 1.2.0 with
  // build 45 gives bundle_list_package_1.2.0.45.json, in the folder of the type's bundles.
  return PathOf("GameAssets/AssetBundle/{0}/{1}/bundle_list_package_{2}.{3}.json", bundleType,
                GetPlatformPath(), app.AppVersion, app.AppBuildNumber);
}

std::string AssetPathUtils::GetBundleLocalPath(const std::string& bundleType, const std::string& bundleName) {
  // The test comes first so that a missing type is logged with the name of its bundle; the path
  // methods below it return an empty path without a message.
  if (bundleType.empty()) {
    NLogger::ErrorChannel("AssetBundleSynchro", "GetBundleLocalPath {0} error, can not find bundle type",
                          bundleName);
    return "";
  }
  return GetLocalBundleFilePath(bundleType, bundleName);
}

std::string AssetPathUtils::GetRemoteBundleListFilePath(const std::string& bundleType,
                                                        const std::string& version) {
  // There is no platform folder here: type and version are part of the file name, so the lists of
  // several versions can lie side by side.
  return PathOf("GameAssets/AssetBundle/bundle_list_{0}_{1}.json", bundleType, version);
}

std::string AssetPathUtils::GetRemoteBundleTypeFilePath(const std::string& bundleType,
                                                        const std::string& version) {
  return PathOf("GameAssets/AssetBundle/bundle_type_{0}_{1}.json", bundleType, version);
}

std::string AssetPathUtils::GetBundlePath(const std::string& fileName) {
  TimeUtils::UpdateRecord("GetBundlePath {0}", fileName);
  const std::string type = AssetBundleSynchro::Instance().GetBundleType(fileName);
  // An unknown bundle gives an empty type and a refused name an empty path. Both end as an empty
  // result without asking IOUtils.
  const std::string path = type.empty() ? "" : GetLocalBundleFilePath(type, fileName);
  return path.empty() ? "" : IOUtils::GetFullGameAssetPath(path, false);
}

std::string AssetPathUtils::GetRemoteBundleUrl(const std::string& RemoteCDN, const std::string& bundleType,
                                               const std::string& version, const std::string& bundleName) {
  // The version comes before the type here, the other way round than in the parameters. A bundle
  // named ui+1 ends the address as ui%2B1.
  return Format("{0}/assets/bundle/{1}/{2}/{3}/{4}", RemoteCDN, version, bundleType, GetPlatformPath(),
                EscapeUrl(bundleName));
}

std::string EscapeUrl(std::string_view text) {
  std::string escaped;
  for (const char c : text) {
    // Plain ranges are compared because the isalnum family depends on the locale and is undefined
    // for negative char values.
    const bool isPlain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
                         c == '-' || c == '_' || c == '.' || c == '~';
    if (isPlain) {
      escaped.push_back(c);
    } else {
      // The cast keeps bytes above 0x7F from being formatted as negative numbers where char is
      // signed. X2 pads to two digits: a line feed becomes %0A, and the UTF-8 bytes C3 A9 become
      // %C3%A9.
      escaped.append(Format("%{0:X2}", static_cast<uint8_t>(c)));
    }
  }
  return escaped;
}

}  // namespace Brimwork
