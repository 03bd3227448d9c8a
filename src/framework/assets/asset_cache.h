// Loaded assets with their reference counts, one cache for each name.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "framework/assets/asset_bundle_cache.h"

namespace Brimwork {

class AssetCache : public AssetReferenceCountBase {
 public:
  enum class AssetCacheState { loading = 0, complete = 1 };  // `loading` also after a load that failed
  enum class AssetLoadType { none = 0, bundle = 1, resources = 2 };

  /// Finds out where the asset lives and, if that is a bundle, holds the bundle. Loads nothing yet.
  explicit AssetCache(const std::string& assetPath);

  /// Loads from what is on the device.
  void Load();
  /// Brings the asset's bundles up to date first. The callback may run before this returns.
  void Load(Delegate<void(bool success)> callback);

  void Release() override;
  /// Lets go of the asset for good, but not of its bundle.
  void ReleaseNotProcessBundle();
  /// False for what may still be shown by copies: object templates and textures wait for the next sweep.
  bool CanUnloadImmediate() const;

  const std::shared_ptr<engine::Asset>& Asset() const { return _engineAsset; }
  const BundleAssetData& Data() const { return *_assetData; }
  AssetCacheState CacheState() const { return _state; }
  bool IsDropped() const { return _isDropped; }

 private:
  void LoadFromBundle(const Delegate<void(bool)>& callback);
  void LoadFromResources(const Delegate<void(bool)>& callback);
  /// Keeps what a load has brought.
  void Take(std::shared_ptr<engine::Asset> asset);

  std::shared_ptr<engine::Asset> _engineAsset;
  std::shared_ptr<const BundleAssetData> _assetData;
  AssetCacheState _state = AssetCacheState::loading;
  AssetLoadType _loadType = AssetLoadType::bundle;
  bool _isDropped = false;
};

class AssetCacheManager {
 public:
  /// The existing cache with one more reference, or none.
  std::shared_ptr<AssetCache> GetAssetCache(const std::string& assetPath);
  /// The same, or a new cache with its first reference.
  std::shared_ptr<AssetCache> GetOrMakeAssetCache(const std::string& assetPath);
  /// Gives a reference back. What may be unloaded at once is, with its last one.
  void UnloadAsset(const std::string& assetPath, AssetCache& cache);

  /// Releases what has no references.
  void ClearUnused();
  /// Drops everything without telling the bundles, which are unloaded right afterwards.
  void ClearAllNotPorcessBundle();
  /// By name.
  std::vector<AssetCacheRefInfo> DumpAssetRefCount() const;

 private:
  std::unordered_map<std::string, std::shared_ptr<AssetCache>> _allAssetCache;
};

}  // namespace Brimwork
