// Loading, counting and releasing assets.
#include "framework/assets/asset_cache.h"

#include "engine/assets/object_template.h"
#include "engine/render/texture.h"
#include "framework/assets/asset_loader.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

AssetCache::AssetCache(const std::string& assetPath) {
  if (AssetManager::Instance().UsesBundles()) {
    _assetData = BundleAssetDataManager::Instance().GetAssetData(assetPath);
    if (_assetData) {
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
    AssetBaseLoader* project = AssetManager::Instance().AssetDatabaseLoader();
    _engineAsset = project ? project->LoadAsset(*_assetData) : nullptr;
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
  if (_loadType == AssetLoadType::bundle) {
    std::vector<std::string> bundles;
    if (const auto needed = BundleDependence::Instance().GetBundleDependence(_assetData->BundleName())) {
      bundles = needed->dependences;
    }
    bundles.push_back(_assetData->BundleName());
    AssetBundleSynchro::Instance().SyncAssetBundles(
        bundles, true, [self = Shared(this), callback] { self->LoadFromBundle(callback); }, {},
        [callback] { callback(false); });
    return;
  }
  const auto finish = [self = Shared(this), callback](std::shared_ptr<engine::Asset> asset) {
    self->_engineAsset = std::move(asset);
    self->_state = AssetCacheState::complete;  // also without an asset: what the program lacks won't appear later
    callback(self->_engineAsset != nullptr);
  };
  AssetBaseLoader* project = AssetManager::Instance().AssetDatabaseLoader();
  if (project == nullptr || !project->LoadAsset(*_assetData, finish)) {
    AssetLoaderManager::Instance().ResourcesLoader().LoadAsset(*_assetData, finish);
  }
}

void AssetCache::LoadFromBundle(Delegate<void(bool)> callback) {
  AssetLoaderManager::Instance().BundleLoader().LoadAsset(
      *_assetData, [self = Shared(this), callback](std::shared_ptr<engine::Asset> asset) {
        if (asset) {
          self->_engineAsset = std::move(asset);
          self->_state = AssetCacheState::complete;
        } else {
          NLogger::Error("asset {0} load failed", self->_assetData->AssetPath());
        }
        callback(self->_engineAsset != nullptr);
      });
}

void AssetCache::Release() {
  DestroyAsset();
  if (_loadType == AssetLoadType::bundle) {
    AssetLoaderManager::Instance().BundleLoader().OnAssetCacheRelease(*_assetData);
  }
}

bool AssetCache::CanUnloadImmediate() const {
  return _engineAsset && dynamic_cast<const engine::ObjectTemplate*>(_engineAsset.get()) == nullptr &&
         dynamic_cast<const engine::Texture*>(_engineAsset.get()) == nullptr;
}

std::shared_ptr<AssetCache> AssetCacheManager::GetAssetCache(const std::string& assetPath) {
  const auto* found = _allAssetCache.Find(assetPath);
  if (found == nullptr) {
    return nullptr;
  }
  (*found)->Increase();
  return *found;
}

std::shared_ptr<AssetCache> AssetCacheManager::GetOrMakeAssetCache(const std::string& assetPath) {
  std::shared_ptr<AssetCache> cache = GetAssetCache(assetPath);
  if (!cache) {
    cache = std::make_shared<AssetCache>(assetPath);
    cache->Increase();
    _allAssetCache[assetPath] = cache;
  }
  return cache;
}

void AssetCacheManager::UnloadAsset(const std::string& assetPath, const std::shared_ptr<AssetCache>& cache) {
  const auto* found = _allAssetCache.Find(assetPath);
  if (found == nullptr || *found != cache) {
    return;  // the cache was dropped with everything else; a newer one of that name is not ours to count
  }
  if (cache->Decrease() && cache->CacheState() == AssetCache::AssetCacheState::complete &&
      cache->CanUnloadImmediate()) {
    cache->Release();
    _allAssetCache.erase(assetPath);
  }
}

void AssetCacheManager::ClearUnused() {
  std::vector<std::string> unused;
  for (const auto& [path, cache] : _allAssetCache) {
    if (cache->ReferenceCount() < 1) {
      unused.push_back(path);
    }
  }
  for (const std::string& path : unused) {
    const std::shared_ptr<AssetCache> cache = *_allAssetCache.Find(path);
    cache->Release();
    _allAssetCache.erase(path);
  }
}

void AssetCacheManager::ClearAllNotPorcessBundle() {
  for (const auto& [path, cache] : _allAssetCache) {
    cache->DestroyAsset();
  }
  _allAssetCache.clear();
}

std::vector<AssetCacheRefInfo> AssetCacheManager::DumpAssetRefCount() const {
  std::vector<AssetCacheRefInfo> infos;
  for (const auto& [path, cache] : _allAssetCache) {
    infos.push_back({path, cache->ReferenceCount(), {}});
  }
  return infos;
}

}  // namespace Brimwork
