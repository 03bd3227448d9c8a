// AssetPathUtils: where bundles and their lists lie, on the device and on the content server.
#pragma once

#include <string>

namespace Brimwork {

class AssetPathUtils {
 public:
  static constexpr const char* BUNDLE_VERSION_FILE = "GameAssets/AssetBundle/bundle_version.json";

  static std::string GetPlatformPath() { return "Android"; }

  // Relative paths for IOUtils. Types, versions and names come from servers, too: one that is more than a
  // plain file name gives the empty path.
  static std::string GetLocalRelatedBundlePath(const std::string& bundleType, const std::string& platform,
                                               const std::string& bundleName);
  static std::string GetBundleConfigPath(const std::string& bundleType, const std::string& fileName);
  static std::string GetLocalBundleFilePath(const std::string& bundleType, const std::string& bundleName);
  static std::string GetLocalBundleListFilePath(const std::string& bundleType);
  static std::string GetPackageBundleListFilePath(const std::string& bundleType);
  static std::string GetBundleLocalPath(const std::string& bundleType, const std::string& bundleName);
  static std::string GetRemoteBundleListFilePath(const std::string& bundleType, const std::string& version);
  static std::string GetRemoteBundleTypeFilePath(const std::string& bundleType, const std::string& version);

  /// The full path that a bundle is loaded from, taken out of the package if need be; empty when there is
  /// none.
  static std::string GetBundlePath(const std::string& fileName);

  static std::string GetRemoteBundleUrl(const std::string& RemoteCDN, const std::string& bundleType,
                                        const std::string& version, const std::string& bundleName);
};

/// A text as one part of an address: everything but letters, digits and -_.~ becomes %XX.
std::string EscapeUrl(std::string_view text);

}  // namespace Brimwork
