// Bundles with their reference counts. A bundle is loaded as long as something was taken from it that is
// still held, or another such bundle needs it.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "engine/assets/asset_bundle.h"
#include "framework/assets/bundle_asset_data.h"
#include "framework/core/singleton.h"

namespace Brimwork {

class AssetBundleCacheManager;

/// The counted base of asset and bundle caches.
class AssetReferenceCountBase : public Managed {
 public:
  int ReferenceCount() const { return _referenceCount; }
  virtual void Increase() { ++_referenceCount; }
  /// True when no references are left. The count never falls below zero.
  virtual bool Decrease() {
    _referenceCount = std::max(0, _referenceCount - 1);
    return _referenceCount == 0;
  }
  /// Gives the cache's resources back.
  virtual void Release() = 0;

 private:
  int _referenceCount = 0;
};

/// One line of a list of what is loaded.
struct AssetCacheRefInfo {
  std::string assetPath;
  int refCount = 0;
  std::vector<std::string> reasons;  // for bundles only
};

class AssetBundleCache : public AssetReferenceCountBase {
 public:
  enum class AssetBundleLoadingState { none = 0, loading = 1, complete = 2 };

  AssetBundleCache(std::string bundleName, AssetBundleCacheManager& manager);
  /// Takes a reference on every bundle that this one needs.
  void HoldDependences();

  using AssetReferenceCountBase::Increase;
  void Increase(const std::string& reason);
  /// Releases the bundle with its last reference, and so perhaps the bundles that it needs.
  bool Decrease(const std::string& reason);
  bool Decrease() override;

  /// Loads the bundle's file, and those of the bundles that it needs first.
  void Load(bool loadDepence);
  std::shared_ptr<engine::Asset> LoadAsset(const std::string& assetName);
  bool LoadAsset(const std::string& assetName, Delegate<void(std::shared_ptr<engine::Asset>)> callback);

  void Release() override;
  /// Unloads the bundle without giving back what it needs.
  void UnLoadFalse();

  AssetBundleLoadingState LoadingState() const { return _state; }
  const std::vector<std::string>& Reasons() const { return _allReasons; }

 private:
  const std::vector<std::string>& Dependences() const;
  /// Loads the needed bundles; false when one of them can't be loaded.
  bool LoadDependences();
  std::shared_ptr<engine::AssetBundle> OpenFile(const std::string& path) const;
  void DiscardDamaged(const std::string& path) const;
  void WarmUpShaders();

  AssetBundleCacheManager& _manager;
  std::vector<std::string> _allReasons;
  std::shared_ptr<engine::AssetBundle> _assetBundle;
  std::shared_ptr<engine::Asset> _shaderVariants;  // held, or it would forget that it is warmed up
  std::string _bundleName;
  std::shared_ptr<const BundleDependenceData> _dependenceData;
  AssetBundleLoadingState _state = AssetBundleLoadingState::none;
  bool _allDependenceLoaded = true;
  bool _constBundle = false;
};

class AssetBundleCacheManager {
 public:
  /// The bundle's cache, made when there is none.
  std::shared_ptr<AssetBundleCache> GetAssetBundleCache(const std::string& bundleName);
  /// Drops the caches without references.
  void CheckZeorBundle();
  void UnloadAll();
  std::vector<AssetCacheRefInfo> DumpBundleRefInfo() const;

 private:
  std::map<std::string, std::shared_ptr<AssetBundleCache>> _allAssetbundle;
};

/// Bundles that stay loaded once they are, and the one that holds the shaders.
class AssetBundleConfig : public Singleton<AssetBundleConfig> {
 public:
  void SetConstBundles(const std::vector<std::string>& bundles) { _constBundles = bundles; }
  void SetShaderBundle(const std::string& shaderBundle) { _shaderBundle = shaderBundle; }
  bool IsConstBundle(const std::string& bundle) const;
  bool IsShaderBundle(const std::string& bundle) const { return bundle == _shaderBundle; }

 private:
  std::vector<std::string> _constBundles;
  std::string _shaderBundle;
};

}  // namespace Brimwork
