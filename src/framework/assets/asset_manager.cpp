// Loading and unloading by name, and the clearing of everything.
#include "framework/assets/asset_manager.h"

#include "engine/assets/asset_path.h"
#include "engine/assets/resources.h"
#include "engine/assets/text_asset.h"
#include "framework/assets/material_saver.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

REGISTER_COMPONENT(AssetManagerHelper);
REGISTER_COMPONENT(AssetHandleSaver);

void AssetManagerHelper::OnFrameEnd() {
  if (NeedClear) {
    NeedClear = false;
    engine::Resources::UnloadUnusedAssets();
  }
}

AssetManager::AssetManager() {
  _config.dataParser = std::make_shared<class DataParser>();
  _config.assetPathProvider = std::make_shared<class AssetPathProvider>();
  _config.environmentVariable = std::make_shared<class EnvironmentVariable>();
  _config.IOtool = std::make_shared<IOToolProvider>();
  _config.downLoader = std::make_shared<class DownLoader>();
}

std::string AssetManager::KeyOf(const std::string& path) {
  if (path.empty()) {
    throw std::invalid_argument("path");
  }
  const std::string_view name = engine::FileNameOf(path);
  TimeUtils::UpdateRecord("LoadAsset {0}", name);
  if (Instance().EnvironmentVariable().ENGINE_EDITOR()) {
    BundleCollector::Collect(std::string(name));
  }
  return engine::Lower(name);
}

std::shared_ptr<AssetHandle> AssetManager::LoadAsset(const std::string& path) {
  const auto handle = std::make_shared<AssetHandle>();
  handle->path = KeyOf(path);
  handle->_cache = handle->_held = _assetCacheManager.GetOrMakeAssetCache(handle->path);
  handle->_cache->Load();
  if (!handle->asset()) {
    NLogger::Warn("[AssetManager]LoadAsset: Failed to sync load {0}.", handle->path);
  }
  TimeUtils::UpdateRecord("LoadAsset {0} end(sync)", handle->path);
  return handle;
}

std::shared_ptr<AssetHandle> AssetManager::LoadAsset(const std::string& path, AssetHandle::Callback callback) {
  const auto handle = std::make_shared<AssetHandle>();
  handle->path = KeyOf(path);
  handle->callback = std::move(callback);
  const std::shared_ptr<AssetCache> cache = _assetCacheManager.GetOrMakeAssetCache(handle->path);
  handle->_held = cache;
  if (cache->CacheState() == AssetCache::AssetCacheState::complete) {
    TimeUtils::UpdateRecord("LoadAsset {0} end(cache)", handle->path);
    handle->_cache = cache;
    std::exchange(handle->callback, {})(cache->Asset() != nullptr, handle);
    return handle;
  }
  AssetHandleList& requests = allAssetRequest[handle->path];
  if (requests.cache == cache) {
    TimeUtils::UpdateRecord("LoadAsset {0} end(request)", handle->path);
    requests.handleList.push_back(handle);
    return handle;
  }
  // A list of another cache belongs to a load that nobody waits for any more.
  TimeUtils::UpdateRecord("LoadAsset {0} end(new)", handle->path);
  requests = {cache, {handle}};
  cache->Load(Delegate<void(bool)>::While(
      this, [this, key = handle->path, cache](bool) { OnAssetCacheLoad(key, cache); }));
  return handle;
}

void AssetManager::OnAssetCacheLoad(const std::string& key, const std::shared_ptr<AssetCache>& cache) {
  const auto found = allAssetRequest.find(key);
  if (found == allAssetRequest.end() || found->second.cache != cache) {
    return;
  }
  // Taken out first: what a callback asks for begins a load of its own.
  const std::vector<std::shared_ptr<AssetHandle>> handles = std::move(found->second.handleList);
  allAssetRequest.erase(found);
  for (const std::shared_ptr<AssetHandle>& handle : handles) {
    if (!handle->_held) {
      continue;  // given back while it waited
    }
    handle->_cache = cache;
    try {
      // Let go of, since callbacks like to hold whoever holds the handle.
      std::exchange(handle->callback, {})(cache->Asset() != nullptr, handle);
    } catch (const std::exception& problem) {
      NLogger::Error("{0}", problem.what());
    }
  }
}

void AssetManager::UnloadAsset(const std::shared_ptr<AssetHandle>& handle) {
  if (handle && handle->_held) {
    handle->callback = {};
    _assetCacheManager.UnloadAsset(handle->path, std::exchange(handle->_held, nullptr));
  }
}

std::string AssetManager::LoadText(const std::string& textPath) {
  TimeUtils::UpdateRecord("LoadText {0} start", textPath);
  const std::shared_ptr<AssetHandle> handle = LoadAsset(textPath);
  const auto asset = handle->As<engine::TextAsset>();
  std::string text(asset ? asset->Text() : std::string_view());
  UnloadAsset(handle);
  TimeUtils::UpdateRecord("LoadText {0} end({1})", textPath, asset ? "true" : "false");
  return text;
}

std::string AssetManager::LoadTextBytes(const std::string& textPath) {
  const std::shared_ptr<AssetHandle> handle = LoadAsset(textPath);
  const auto asset = handle->As<engine::TextAsset>();
  std::string bytes = asset ? asset->Bytes() : std::string();
  UnloadAsset(handle);
  return bytes;
}

std::shared_ptr<engine::Material> AssetManager::LoadMaterial(const std::string& materialName) {
  return CommonMaterialCache::Instance().GetMaterial(materialName);
}

std::shared_ptr<engine::Asset> AssetManager::LoadAnimationController(const std::string& assetName) {
  return LoadAsset(assetName)->asset();
}

void AssetManager::Initialize(const std::shared_ptr<BrimObject>& configParam) {
  TimeUtils::UpdateRecord("AssetManager Initialize");
  if (const auto config = std::dynamic_pointer_cast<AssetManagerConfig>(configParam)) {
    // Services that the configuration leaves out keep their standard form.
    const auto take = [](auto& service, const auto& given) { service = given ? given : service; };
    take(_config.dataParser, config->dataParser);
    take(_config.assetPathProvider, config->assetPathProvider);
    take(_config.environmentVariable, config->environmentVariable);
    take(_config.IOtool, config->IOtool);
    take(_config.downLoader, config->downLoader);
    take(_config.assetbaDatabaseLoader, config->assetbaDatabaseLoader);
  }
  ReloadConfig();
  if (!_assetHelper) {
    engine::SceneObject& object = engine::SceneObject::Create("AssetManager");
    object.KeepAcrossScenes();
    _assetHelper = &object.Add<AssetManagerHelper>();
  }
}

void AssetManager::ReloadConfig() {
  if (UsesBundles()) {
    BundleAssetDataManager::Instance().Init();
    BundleDependence::Instance().Init();
  }
}

void AssetManager::Reset() {
  AssetManagerEvent::OnBeforeClearEvent();
  UnloadUnused();
  TimeUtils::UpdateRecord("AssetManager Reset");
}

void AssetManager::Release() { TimeUtils::UpdateRecord("AssetManager Release"); }

void AssetManager::ClearAll() {
  AssetManagerEvent::OnBeforeClearEvent();
  _assetCacheManager.ClearAllNotPorcessBundle();
  AssetManagerEvent::OnAfterClearEvent();
}

void AssetManager::UnloadUnused() {
  AssetManagerEvent::OnBeforeUnloadUnusedEvent();
  _assetCacheManager.ClearUnused();
  if (_assetHelper) {
    _assetHelper->NeedClear = true;
  }
}

bool AssetManager::UsesBundles() const {
  IEnvironmentVariable& build = *_config.environmentVariable;
  return !build.ENGINE_EDITOR() || build.USE_BUNDLE_IOS() || build.USE_BUNDLE_ANDROID() ||
         build.USE_BUNDLE_STANDALONE();
}

BaseAssetDatabaseLoader* AssetManager::AssetDatabaseLoader() const {
  return _config.environmentVariable->ENGINE_EDITOR() ? _config.assetbaDatabaseLoader.get() : nullptr;
}

std::shared_ptr<IAssetHandle> AssetUtils::LoadAsset(const std::string& path) {
  return AssetManager::Instance().LoadAsset(path);
}

std::shared_ptr<IAssetHandle> AssetUtils::LoadAssetAsync(
    const std::string& path, Delegate<void(bool, std::shared_ptr<IAssetHandle>)> callback) {
  return AssetManager::Instance().LoadAsset(
      path, [callback](bool success, std::shared_ptr<AssetHandle> handle) { callback(success, std::move(handle)); });
}

void AssetUtils::UnloadAsset(const std::shared_ptr<IAssetHandle>& handle) {
  AssetManager::Instance().UnloadAsset(std::dynamic_pointer_cast<AssetHandle>(handle));
}

}  // namespace Brimwork
