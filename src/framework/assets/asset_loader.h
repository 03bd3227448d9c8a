// Loaders: where the caches get their assets from - bundles, the built-in resources, or a project's own
// folders.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/delegate.h"
#include "engine/assets/asset.h"
#include "framework/assets/asset_bundle_cache.h"
#include "framework/assets/bundle_asset_data.h"
#include "framework/core/event_manager.h"

namespace Brimwork {

class AssetBaseLoader : public BrimObject {
 public:
  using Callback = Delegate<void(std::shared_ptr<engine::Asset> asset)>;

  /// None on failure.
  virtual std::shared_ptr<engine::Asset> LoadAsset(const BundleAssetData& data) = 0;
  /// Returns whether a load was started. If not, the callback has already been called with none, except by a
  /// project loader, which leaves the asset to the others.
  virtual bool LoadAsset(const BundleAssetData& data, Callback callback) = 0;
  virtual bool Init() = 0;
  virtual void OnAssetCacheCreate(const BundleAssetData&) {}
  virtual void OnAssetCacheRelease(const BundleAssetData&) {}
  virtual void Clear() {}
};

class AssetBundleLoader : public AssetBaseLoader {
 public:
  std::shared_ptr<engine::Asset> LoadAsset(const BundleAssetData& data) override;
  bool LoadAsset(const BundleAssetData& data, Callback callback) override;
  bool Init() override;
  void OnAssetCacheCreate(const BundleAssetData& assetData) override;
  void OnAssetCacheRelease(const BundleAssetData& assetData) override;
  /// Unloads every bundle.
  void Clear() override;

  std::vector<AssetCacheRefInfo> DumpBundleInfo() const { return _bundleCacheManager.DumpBundleRefInfo(); }

 private:
  AssetBundleCacheManager _bundleCacheManager;
};

/// The built-in resources, found through the built-in text "ResourcesPath": asset name -> path.
class ResourcesLoader : public AssetBaseLoader {
 public:
  std::shared_ptr<engine::Asset> LoadAsset(const BundleAssetData& data) override;
  bool LoadAsset(const BundleAssetData& data, Callback callback) override;
  bool Init() override;
  /// Empty for a name without an entry.
  std::string GetResourcePath(const std::string& assetName) const;

 private:
  std::unordered_map<std::string, std::string> _allDataPath;
};

/// Assets that code makes, for names that no file has: the templates of described windows and parts.
struct MadeAssets {
  using Make = std::shared_ptr<engine::Asset> (*)(const std::string& assetName);
  explicit MadeAssets(Make make);
  static std::shared_ptr<engine::Asset> Find(const std::string& assetName);
};

/// What a project loader derives from.
class BaseAssetDatabaseLoader : public AssetBaseLoader {};

/// All loaders, made on the first use of an asset cache.
class AssetLoaderManager : public Singleton<AssetLoaderManager> {
 public:
  AssetLoaderManager();

  AssetBundleLoader& BundleLoader() { return *_bundleLoader; }
  AssetBaseLoader& ResourcesLoader() { return *_resourcesLoader; }
  /// The one that the asset manager was configured with.
  AssetBaseLoader& AssetDatabaseLoader();

 private:
  std::shared_ptr<AssetBundleLoader> _bundleLoader;
  std::shared_ptr<AssetBaseLoader> _resourcesLoader;
};

/// A bundle on the device is broken. The game restarts, which downloads it anew.
class LoadExistBundleFail : public IEvent {
 public:
  explicit LoadExistBundleFail(std::string bundleName) : _bundleName(std::move(bundleName)) {}
  std::string GetEventType() const override { return "LOAD_EXIST_BUNDLE_FAIL"; }
  const std::string& ErrorBundleName() const { return _bundleName; }

 private:
  std::string _bundleName;
};

}  // namespace Brimwork
