// The services that the game itself uses.
#include "framework/assets/asset_services.h"

#include "framework/assets/asset_path_utils.h"
#include "framework/assets/io_utils.h"
#include "framework/service/service_manager.h"

namespace Brimwork {

// Puts the static functions of IOUtils and AssetPathUtils, and the downloads of ServiceManager,
// behind the virtual interfaces that the asset manager is configured with. Each method passes its
// arguments on and returns the answer unchanged, without state or checks of its own. A change of
// behaviour therefore belongs in the static functions if direct callers are to see it too, and in
// another implementation of the interface if they are not.
bool IOToolProvider::CopyStreamingAssetToExternal(const std::string& from, const std::string& to) {
  return IOUtils::CopyStreamingAssetToExternal(from, to);
}
std::string IOToolProvider::ReadStreamingAssetAsText(const std::string& relativePath) {
  return IOUtils::ReadStreamingAssetAsText(relativePath);
}
bool IOToolProvider::HaveGameAssetInPackage(const std::string& relativePath) {
  return IOUtils::HaveGameAssetInPackage(relativePath);
}
bool IOToolProvider::HaveGameAssetInDocument(const std::string& relativePath) {
  return IOUtils::HaveGameAssetInDocument(relativePath);
}
bool IOToolProvider::HaveGameAsset(const std::string& relativePath, bool externalStorageOnly) {
  return IOUtils::HaveGameAsset(relativePath, externalStorageOnly);
}
bool IOToolProvider::DeleteGameAsset(const std::string& relativePath) {
  return IOUtils::DeleteGameAsset(relativePath);
}
std::string IOToolProvider::ReadGameAssetAsText(const std::string& relativePath) {
  return IOUtils::ReadGameAssetAsText(relativePath);
}
// The view is passed on as it is, so its length counts and not a closing zero; the bytes must stay
// alive during the call.
bool IOToolProvider::WriteGameAsset(const std::string& relativePath, std::string_view context) {
  return IOUtils::WriteGameAsset(relativePath, context);
}
std::string IOToolProvider::GetExternalFullGameAssetPath(const std::string& relativePath) {
  return IOUtils::GetExternalFullGameAssetPath(relativePath);
}

// Config files share the folder of the type's bundles, so this gives the same path as
// GetLocalBundleFilePath for the same two arguments.
std::string AssetPathProvider::GetBundleConfigPath(const std::string& bundleType,
                                                   const std::string& fileName) {
  return AssetPathUtils::GetBundleConfigPath(bundleType, fileName);
}
std::string AssetPathProvider::GetLocalBundleFilePath(const std::string& bundleType,
                                                      const std::string& bundleName) {
  return AssetPathUtils::GetLocalBundleFilePath(bundleType, bundleName);
}
std::string AssetPathProvider::GetLocalBundleListFilePath(const std::string& bundleType) {
  return AssetPathUtils::GetLocalBundleListFilePath(bundleType);
}
std::string AssetPathProvider::GetPackageBundleListFilePath(const std::string& bundleType) {
  return AssetPathUtils::GetPackageBundleListFilePath(bundleType);
}
// Differs from GetLocalBundleFilePath in one case: an empty type is logged as an error before the
// empty path comes back.
std::string AssetPathProvider::GetBundleLocalPath(const std::string& bundleType,
                                                  const std::string& bundleName) {
  return AssetPathUtils::GetBundleLocalPath(bundleType, bundleName);
}
// Takes no type, because AssetPathUtils looks it up by the file name. The result is a full path,
// unlike the relative ones of the other local path methods, so it must not be passed to the file
// tool's methods for relative paths.
std::string AssetPathProvider::GetBundlePath(const std::string& fileName) {
  return AssetPathUtils::GetBundlePath(fileName);
}
// The bundle name alone is escaped on the way; server, version and type go into the address as
// given.
std::string AssetPathProvider::GetRemoteBundleUrl(const std::string& RemoteCDN, const std::string& bundleType,
                                                  const std::string& version, const std::string& bundleName) {
  return AssetPathUtils::GetRemoteBundleUrl(RemoteCDN, bundleType, version, bundleName);
}
// The file name carries both type and version: type base and version 7 give
// bundle_list_base_7.json.
std::string AssetPathProvider::GetRemoteBundleListFilePath(const std::string& bundleType,
                                                           const std::string& version) {
  return AssetPathUtils::GetRemoteBundleListFilePath(bundleType, version);
}
// A virtual method stands in for the constant so that another provider can name another file. Each
// call builds a new string.
std::string AssetPathProvider::BUNDLE_VERSION_FILE() {
  return AssetPathUtils::BUNDLE_VERSION_FILE;
}

void DownLoader::DownloadAsset(const std::string& url, const std::string& savePath, Callback callback,
                               bool downloadAsSoonAsPosible) {
  // The callback is moved on, so it must not be used here afterwards. The outcome is reported
  // through it, as this method returns nothing.
  ServiceManager::Instance().DownloadAsset(url, savePath, std::move(callback), downloadAsSoonAsPosible);
}

}  // namespace Brimwork
