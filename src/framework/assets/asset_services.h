// What the asset manager takes in its configuration: files, paths, downloads and switches of the build. Tests
// and tools put others in their place.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/delegate.h"
#include "framework/assets/asset_path_utils.h"
#include "framework/assets/io_utils.h"

namespace Brimwork {

// Separates the asset system from files, paths, downloads and build switches by one interface for
// each, with the game's own implementation beside it. AssetManagerConfig holds the interfaces as
// shared pointers, and AssetManager hands them out as references by dereferencing these, so a
// pointer must be set before its accessor is used. The services work together through strings: the
// path provider's relative local paths suit the file tool, while a download needs a full path to
// save to. The implementations keep no data, so one instance can serve many users.
class HttpResponseData;

/// The file tool; see IOUtils for what each operation does.
class IIOtool {
 public:
  // Lets an implementation be deleted through a pointer to the interface; the other interfaces
  // here have a virtual destructor for the same reason.
  virtual ~IIOtool() = default;
  virtual bool CopyStreamingAssetToExternal(const std::string& fromRelativePath,
                                            const std::string& toRelativePath) = 0;
  virtual std::string ReadStreamingAssetAsText(const std::string& relativePath) = 0;
  virtual bool HaveGameAssetInPackage(const std::string& relativePath) = 0;
  virtual bool HaveGameAssetInDocument(const std::string& relativePath) = 0;
  // The flag has no default value, so each caller has to decide about it.
  virtual bool HaveGameAsset(const std::string& relativePath, bool externalStorageOnly) = 0;
  virtual bool DeleteGameAsset(const std::string& relativePath) = 0;
  virtual std::string ReadGameAssetAsText(const std::string& relativePath) = 0;
  // The content is a view with a length, so it may hold zero bytes. An implementation that keeps
  // it beyond the call has to copy it.
  virtual bool WriteGameAsset(const std::string& relativePath, std::string_view context) = 0;
  // Bridges the two kinds of path: the rest of this interface takes relative paths, but
  // IDownLoader::DownloadAsset wants a full one for `savePath`.
  virtual std::string GetExternalFullGameAssetPath(const std::string& relativePath) = 0;
};

// Each override forwards to the IOUtils function of the same name. Code that calls IOUtils
// directly bypasses whatever tool the configuration holds.
class IOToolProvider : public IIOtool {
 public:
  bool CopyStreamingAssetToExternal(const std::string& fromRelativePath,
                                    const std::string& toRelativePath) override;
  std::string ReadStreamingAssetAsText(const std::string& relativePath) override;
  bool HaveGameAssetInPackage(const std::string& relativePath) override;
  bool HaveGameAssetInDocument(const std::string& relativePath) override;
  bool HaveGameAsset(const std::string& relativePath, bool externalStorageOnly) override;
  bool DeleteGameAsset(const std::string& relativePath) override;
  std::string ReadGameAssetAsText(const std::string& relativePath) override;
  bool WriteGameAsset(const std::string& relativePath, std::string_view context) override;
  std::string GetExternalFullGameAssetPath(const std::string& relativePath) override;

  // Beyond what the asset system asks for.
  static constexpr auto& AndroidHaveAssets = IOUtils::AndroidHaveAssets;
  // These are references to static functions, not virtual methods: they can't be reached through
  // IIOtool, and a replacement tool doesn't change them. Each name must stand for a single
  // function, since auto& can't choose between overloads.
  static constexpr auto& UnzipAsset = IOUtils::UnzipAsset;
  static constexpr auto& ReadStreamingAsset = IOUtils::ReadStreamingAsset;
  static constexpr auto& ListStreamingAssets = IOUtils::ListStreamingAssets;
  static constexpr auto& DeleteGameAssetDir = IOUtils::DeleteGameAssetDir;
  static constexpr auto& ReadGameAsset = IOUtils::ReadGameAsset;
  static constexpr auto& TestWrite1GBAsset = IOUtils::TestWrite1GBAsset;
  // Default arguments don't carry over to a function reference, so calls through it must pass
  // every argument.
  static constexpr auto& GetFullGameAssetPath = IOUtils::GetFullGameAssetPath;
};

/// The path provider; see AssetPathUtils.
class IAssetPathProvider {
 public:
  virtual ~IAssetPathProvider() = default;
  // For a file that belongs to a bundle type as a whole, such as its tables of assets and
  // dependences.
  virtual std::string GetBundleConfigPath(const std::string& bundleType, const std::string& fileName) = 0;
  virtual std::string GetLocalBundleFilePath(const std::string& bundleType,
                                             const std::string& bundleName) = 0;
  virtual std::string GetLocalBundleListFilePath(const std::string& bundleType) = 0;
  virtual std::string GetPackageBundleListFilePath(const std::string& bundleType) = 0;
  // An implementation should expect an empty type; the game's own logs it and returns an empty
  // path.
  virtual std::string GetBundleLocalPath(const std::string& bundleType, const std::string& bundleName) = 0;
  // The one local path here that is full. It is empty when the bundle isn't known.
  virtual std::string GetBundlePath(const std::string& fileName) = 0;
  // All four parameters are strings, so swapped arguments compile unnoticed. The type comes before
  // the version here, although the address built by AssetPathUtils has them the other way round.
  virtual std::string GetRemoteBundleUrl(const std::string& RemoteCDN, const std::string& bundleType,
                                         const std::string& version, const std::string& bundleName) = 0;
  virtual std::string GetRemoteBundleListFilePath(const std::string& bundleType,
                                                  const std::string& version) = 0;
  // A method and not a constant, because a constant couldn't be overridden.
  virtual std::string BUNDLE_VERSION_FILE() = 0;
};

// Forwards to AssetPathUtils, so the rule that a refused name gives an empty path holds for its
// relative paths as well.
class AssetPathProvider : public IAssetPathProvider {
 public:
  std::string GetBundleConfigPath(const std::string& bundleType, const std::string& fileName) override;
  std::string GetLocalBundleFilePath(const std::string& bundleType, const std::string& bundleName) override;
  std::string GetLocalBundleListFilePath(const std::string& bundleType) override;
  std::string GetPackageBundleListFilePath(const std::string& bundleType) override;
  std::string GetBundleLocalPath(const std::string& bundleType, const std::string& bundleName) override;
  std::string GetBundlePath(const std::string& fileName) override;
  std::string GetRemoteBundleUrl(const std::string& RemoteCDN, const std::string& bundleType,
                                 const std::string& version, const std::string& bundleName) override;
  std::string GetRemoteBundleListFilePath(const std::string& bundleType, const std::string& version) override;
  std::string BUNDLE_VERSION_FILE() override;

  // Beyond what the asset system asks for.
  static constexpr auto& GetPlatformPath = AssetPathUtils::GetPlatformPath;
  // Takes the platform as an argument, where the interface's methods put in the fixed one from
  // GetPlatformPath.
  static constexpr auto& GetLocalRelatedBundlePath = AssetPathUtils::GetLocalRelatedBundlePath;
  static constexpr auto& GetRemoteBundleTypeFilePath = AssetPathUtils::GetRemoteBundleTypeFilePath;
};

// A download reports back through its callback alone. No ticket is returned, so the interface
// offers no way to ask about a request or to cancel it.
class IDownLoader {
 public:
  using Callback = Delegate<void(bool success, std::shared_ptr<HttpResponseData> answer)>;

  virtual ~IDownLoader() = default;
  /// The file at `savePath` (a full path) holds the whole body when the callback reports success.
  virtual void DownloadAsset(const std::string& url, const std::string& savePath, Callback callback,
                             bool downloadAsSoonAsPosible) = 0;
};

// Hands each request to the ServiceManager singleton and keeps nothing itself.
class DownLoader : public IDownLoader {
 public:
  void DownloadAsset(const std::string& url, const std::string& savePath, Callback callback,
                     bool downloadAsSoonAsPosible) override;
};

/// Switches that are fixed for each build.
class IEnvironmentVariable {
 public:
  virtual ~IEnvironmentVariable() = default;
  // The switches are virtual methods instead of preprocessor symbols, so a tool or test can answer
  // differently without compiling the asset code again.
  virtual bool ENGINE_EDITOR() = 0;
  virtual bool USE_BUNDLE_IOS() = 0;
  virtual bool USE_BUNDLE_ANDROID() = 0;
  virtual bool USE_BUNDLE_STANDALONE() = 0;
  virtual bool ENGINE_DEBUG() = 0;
};

// The answers for the game on a device: every switch of the interface is off.
class EnvironmentVariable : public IEnvironmentVariable {
 public:
  bool ENGINE_EDITOR() override { return false; }
  bool USE_BUNDLE_IOS() override { return false; }
  // False although ENGINE_ANDROID is true, so this switch doesn't tell which platform the program
  // runs on.
  bool USE_BUNDLE_ANDROID() override { return false; }
  bool USE_BUNDLE_STANDALONE() override { return false; }
  bool ENGINE_DEBUG() override { return false; }
  // This and ASSET_DEBUG aren't part of the interface, so they can't be called on what
  // AssetManager::EnvironmentVariable() returns. The value agrees with the Android folder of
  // AssetPathUtils::GetPlatformPath.
  bool ENGINE_ANDROID() { return true; }
  bool ASSET_DEBUG() { return false; }
};

}  // namespace Brimwork
