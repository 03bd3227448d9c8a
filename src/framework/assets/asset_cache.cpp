// Loading, counting and releasing assets.
#include "framework/assets/asset_cache.h"

#include "engine/assets/object_template.h"
#include "engine/render/texture.h"
#include "framework/assets/asset_loader.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

namespace {

// Ties one engine asset to a reference count and to the source that can bring it. The constructor
// picks bundle or resources; both forms of Load ask that source's loader, and a finished load
// leaves its result in the asset and state fields, from which later loads are answered. The
// manager keeps caches in a table by key, counting up on lookup and down in UnloadAsset. A cache
// that may not go at once stays until ClearUnused, while a full clear marks caches as dropped, so
// that a late bundle load gives up.
bool IsInEditor() {
  return AssetManager::Instance().EnvironmentVariable().ENGINE_EDITOR();
}

}  // namespace

AssetCache::AssetCache(const std::string& assetPath) {
  if (AssetManager::Instance().UsesBundles()) {
    _assetData = BundleAssetDataManager::Instance().GetAssetData(assetPath);
    if (_assetData) {
      // The load type keeps its default, bundle, on this path only. The bundle is counted before
      // anything is loaded, and Release takes that count back.
      AssetLoaderManager::Instance().BundleLoader().OnAssetCacheCreate(*_assetData);
      return;
    }
    NLogger::Warn("Can not find asset with path: {0}, Try to load from resources.", assetPath);
  }
  _loadType = AssetLoadType::resources;
  _assetData = std::make_shared<const BundleAssetData>(assetPath, "");
}

void AssetCache::Load() {
  if (_state == AssetCacheState::complete) {
    return;
  }
  AssetLoaderManager& loaders = AssetLoaderManager::Instance();
  if (_loadType == AssetLoadType::bundle) {
    _engineAsset = loaders.BundleLoader().LoadAsset(*_assetData);
  } else {
    // In the editor a project file wins, and a name without one falls through to the built-in
    // resources. If both have nothing the state stays loading, so a later call tries again.
    _engineAsset = IsInEditor() ? loaders.AssetDatabaseLoader().LoadAsset(*_assetData) : nullptr;
    if (!_engineAsset) {
      _engineAsset = loaders.ResourcesLoader().LoadAsset(*_assetData);
    }
  }
  if (_engineAsset) {
    _state = AssetCacheState::complete;
  } else {
    NLogger::Error("can not load asset {0}", _assetData->AssetPath());
  }
}

void AssetCache::Load(Delegate<void(bool)> callback) {
  if (_state == AssetCacheState::complete) {
    callback(true);
    return;
  }
  if (_loadType == AssetLoadType::resources) {
    LoadFromResources(callback);
    return;
  }
  std::vector<std::string> bundles;
  if (const auto needed = BundleDependence::Instance().GetBundleDependence(_assetData->BundleName())) {
    bundles = needed->dependences;
  }
  bundles.push_back(_assetData->BundleName());
  // Failure answers the callback directly, success goes on to LoadFromBundle. The shared self
  // keeps this cache alive until then, even if the table lets go of it.
  AssetBundleSynchro::Instance().SyncAssetBundles(
      bundles, true, [self = Shared(this), callback] { self->LoadFromBundle(callback); }, {},
      [callback] { callback(false); });
}

void AssetCache::LoadFromBundle(const Delegate<void(bool)>& callback) {
  if (_isDropped) {  // nobody would ever unload the bundle
    callback(false);
    return;
  }
  AssetLoaderManager::Instance().BundleLoader().LoadAsset(
      *_assetData, [self = Shared(this), callback](std::shared_ptr<engine::Asset> asset) {
        // Without an asset the state stays loading, so the next request tries the bundle again.
        if (asset) {
          self->Take(std::move(asset));
        } else if (!self->_isDropped) {
          NLogger::Error("asset {0} load failed", self->_assetData->AssetPath());
        }
        // Reports what the cache holds, not what this load brought: after a faster synchronous
        // load, an empty answer here still counts as success.
        callback(self->_engineAsset != nullptr);
      });
}

void AssetCache::LoadFromResources(const Delegate<void(bool)>& callback) {
  const auto finish = [self = Shared(this), callback](std::shared_ptr<engine::Asset> asset) {
    self->Take(std::move(asset));  // also none: what the program lacks won't appear later
    callback(self->_engineAsset != nullptr);
  };
  AssetLoaderManager& loaders = AssetLoaderManager::Instance();
  // A project loader that returns false has not called finish, so asking the resources next cannot
  // answer twice.
  if (!IsInEditor() || !loaders.AssetDatabaseLoader().LoadAsset(*_assetData, finish)) {
    loaders.ResourcesLoader().LoadAsset(*_assetData, finish);
  }
}

void AssetCache::Take(std::shared_ptr<engine::Asset> asset) {
  if (_state != AssetCacheState::complete) {  // a synchronous load may have been faster
    _engineAsset = std::move(asset);
    _state = AssetCacheState::complete;
  }
}

// The asset is let go before the bundle's count goes down. Only caches of type bundle were counted
// in the constructor, so only they are counted back.
void AssetCache::Release() {
  ReleaseNotProcessBundle();
  if (_loadType == AssetLoadType::bundle) {
    AssetLoaderManager::Instance().BundleLoader().OnAssetCacheRelease(*_assetData);
  }
}

void AssetCache::ReleaseNotProcessBundle() {
  // The state is not reset: a complete cache stays complete without its asset and does not load
  // again.
  _engineAsset = nullptr;
  _isDropped = true;
}

// Also false without an asset, so a cache whose load failed stays in the table until ClearUnused.
bool AssetCache::CanUnloadImmediate() const {
  return _engineAsset && dynamic_cast<const engine::ObjectTemplate*>(_engineAsset.get()) == nullptr &&
         dynamic_cast<const engine::Texture*>(_engineAsset.get()) == nullptr;
}

std::shared_ptr<AssetCache> AssetCacheManager::GetAssetCache(const std::string& assetPath) {
  const auto found = _allAssetCache.find(assetPath);
  if (found == _allAssetCache.end()) {
    return nullptr;
  }
  found->second->Increase();
  return found->second;
}

std::shared_ptr<AssetCache> AssetCacheManager::GetOrMakeAssetCache(const std::string& assetPath) {
  std::shared_ptr<AssetCache> cache = GetAssetCache(assetPath);
  if (!cache) {
    cache = std::make_shared<AssetCache>(assetPath);
    // GetAssetCache has already counted a cache that it found, so only a new one is counted here:
    // two requests in a row give 1, then 2.
    cache->Increase();
    _allAssetCache[assetPath] = cache;
  }
  return cache;
}

void AssetCacheManager::UnloadAsset(const std::string& assetPath, AssetCache& cache) {
  // A cache that was dropped with everything else is not in the table; a newer one of its name may be.
  if (cache.Decrease() && !cache.IsDropped() && cache.CanUnloadImmediate()) {
    cache.Release();
    _allAssetCache.erase(assetPath);
  }
}

void AssetCacheManager::ClearUnused() {
  // Holds the caches past the erasing of their entries. Releasing them after the walk keeps
  // whatever that sets off away from the table while it is being changed.
  std::vector<std::shared_ptr<AssetCache>> unused;
  std::erase_if(_allAssetCache, [&unused](const auto& entry) {
    const bool isUnused = entry.second->ReferenceCount() < 1;
    if (isUnused) {
      unused.push_back(entry.second);
    }
    return isUnused;
  });
  for (const std::shared_ptr<AssetCache>& cache : unused) {
    cache->Release();
  }
}

void AssetCacheManager::ClearAllNotPorcessBundle() {
  for (const auto& [path, cache] : _allAssetCache) {
    cache->ReleaseNotProcessBundle();
  }
  _allAssetCache.clear();
}

std::vector<AssetCacheRefInfo> AssetCacheManager::DumpAssetRefCount() const {
  std::vector<AssetCacheRefInfo> infos;
  for (const auto& [path, cache] : _allAssetCache) {
    infos.push_back({path, cache->ReferenceCount(), {}});
  }
  std::ranges::sort(infos, {}, &AssetCacheRefInfo::assetPath);
  return infos;
}

}  // namespace Brimwork
