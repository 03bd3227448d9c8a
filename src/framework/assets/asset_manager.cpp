// Loading and unloading by name, and the clearing of everything.
#include "framework/assets/asset_manager.h"

#include "engine/animation/animator.h"
#include "engine/assets/asset_path.h"
#include "engine/assets/resources.h"
#include "engine/assets/text_asset.h"
#include "framework/assets/asset_database_loader.h"
#include "framework/assets/material_saver.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

// Hands out handles to assets by name and takes them back. MakeHandle reduces a path to its key
// and takes a reference on the cache; a synchronous load fills that cache at once, while loads
// with a callback wait in allAssetRequest, one list for each key, until OnAssetCacheLoad answers
// the whole list. UnloadAsset returns the reference. UnloadUnused sweeps caches without references
// and leaves the engine's own sweep to the helper component at the end of the frame, while
// ClearAll drops every cache and then the bundles.
REGISTER_COMPONENT(AssetManagerHelper);

void AssetManagerHelper::OnFrameEnd() {
  // The flag folds several requests within a frame into one sweep.
  if (NeedClear) {
    NeedClear = false;
    engine::Resources::UnloadUnusedAssets();
  }
}

// Standard services are in place from the start, so the manager can work before Initialize. The
// word class is needed where a method of the same name hides the type.
AssetManager::AssetManager() {
  _config.dataParser = std::make_shared<class DataParser>();
  _config.assetPathProvider = std::make_shared<class AssetPathProvider>();
  _config.environmentVariable = std::make_shared<class EnvironmentVariable>();
  _config.IOtool = std::make_shared<IOToolProvider>();
  _config.assetbaDatabaseLoader = std::make_shared<class AssetDatabaseLoader>();
  _config.downLoader = std::make_shared<class DownLoader>();
}

/// A handle with one reference on the cache of the path's key.
std::shared_ptr<AssetHandle> AssetManager::MakeHandle(const std::string& path) {
  const std::string_view name = engine::FileNameOf(path);
  TimeUtils::UpdateRecord("LoadAsset {0}", name);
  if (EnvironmentVariable().ENGINE_EDITOR()) {
    BundleCollector::Collect(std::string(name));
  }
  auto handle = std::make_shared<AssetHandle>();
  // Only the file name in lower case counts: UI/Shop/Main and Test/main both get the key main and
  // share one cache.
  handle->path = engine::Lower(name);
  handle->_cache = _assetCacheManager.GetOrMakeAssetCache(handle->path);
  return handle;
}

std::shared_ptr<AssetHandle> AssetManager::LoadAsset(const std::string& path) {
  std::shared_ptr<AssetHandle> handle = MakeHandle(path);
  handle->_cache->Load();
  // There is no callback to run, so the flag is set without Answer. A failed load still returns a
  // handle with a reference, which has to be given back too.
  handle->_isAnswered = true;
  if (!handle->_cache->Asset()) {
    NLogger::Warn("[AssetManager]LoadAsset: Failed to sync load {0}.", handle->path);
  }
  TimeUtils::UpdateRecord("LoadAsset {0} end(sync)", handle->path);
  return handle;
}

std::shared_ptr<AssetHandle> AssetManager::LoadAsset(const std::string& path,
                                                     AssetHandle::Callback callback) {
  std::shared_ptr<AssetHandle> handle = MakeHandle(path);
  handle->callback = std::move(callback);
  const std::shared_ptr<AssetCache> cache = handle->_cache;
  const std::string& key = handle->path;
  // For a complete cache the callback runs before this method returns, so the caller does not have
  // the handle yet except through the callback's argument.
  if (cache->CacheState() == AssetCache::AssetCacheState::complete) {
    handle->Answer();
    TimeUtils::UpdateRecord("LoadAsset {0} end(cache)", key);
    return handle;
  }
  AssetHandleList& requests = allAssetRequest[key];
  requests.handleList.push_back(handle);
  // A load of this very cache is under way and will answer the new handle along with the others.
  if (requests.cache == cache) {
    TimeUtils::UpdateRecord("LoadAsset {0} end(request)", key);
    return handle;
  }
  // More than one handle means that others wait from an earlier load whose cache was replaced or
  // reset; the new load takes them over.
  const bool isNew = requests.handleList.size() == 1;
  TimeUtils::UpdateRecord(isNew ? "LoadAsset {0} end(new)" : "LoadAsset {0} end(cancel)", key);
  // Must be set before Load, which may call back at once: OnAssetCacheLoad compares this field and
  // then erases the entry, so requests must not be used after that call.
  requests.cache = cache;
  cache->Load(Delegate<void(bool)>::While(this, [this, key, cache](bool) { OnAssetCacheLoad(key, cache); }));
  return handle;
}

void AssetManager::OnAssetCacheLoad(const std::string& key, const std::shared_ptr<AssetCache>& cache) {
  const auto found = allAssetRequest.find(key);
  // An entry whose cache was set to null by Reset accepts an answer from whichever load comes
  // first.
  if (found == allAssetRequest.end() || (found->second.cache && found->second.cache != cache)) {
    return;  // a newer load will answer
  }
  // Taken out first: what a callback asks for begins a load of its own.
  const std::vector<std::shared_ptr<AssetHandle>> handles = std::move(found->second.handleList);
  allAssetRequest.erase(found);
  for (const std::shared_ptr<AssetHandle>& handle : handles) {
    // An exception from one callback is logged and the remaining handles still get their answer.
    // Handles given back while they waited are passed over.
    try {
      if (!handle->_isGivenBack) {
        handle->Answer();
      }
    } catch (const std::exception& problem) {
      NLogger::Error("{0}", problem.what());
    }
  }
}

void AssetManager::UnloadAsset(const std::shared_ptr<AssetHandle>& handle) {
  // The exchange makes a second call for the same handle do nothing, so its reference is counted
  // down only once.
  if (handle && handle->_cache && !std::exchange(handle->_isGivenBack, true)) {
    _assetCacheManager.UnloadAsset(handle->path, *handle->_cache);
    handle->callback = {};
  }
}

std::shared_ptr<engine::TextAsset> AssetManager::LoadTextAsset(const std::string& textPath) {
  TimeUtils::UpdateRecord("LoadText {0} start", textPath);
  const std::shared_ptr<AssetHandle> handle = LoadAsset(textPath);
  auto text = handle->As<engine::TextAsset>();
  // The handle can go back already, because text shares ownership of the asset and keeps it alive
  // for the caller.
  UnloadAsset(handle);
  TimeUtils::UpdateRecord(text ? "LoadText {0} end(true)" : "LoadText {0} end(false)", textPath);
  return text;
}

std::string AssetManager::LoadText(const std::string& textPath) {
  const auto text = LoadTextAsset(textPath);
  return text ? std::string(text->Text()) : "";
}

std::optional<std::string> AssetManager::LoadTextBytes(const std::string& textPath) {
  const auto text = LoadTextAsset(textPath);
  // Tells a missing text from an empty one, which LoadText cannot, as it returns an empty string
  // for both.
  return text ? std::optional(text->Bytes()) : std::nullopt;
}

std::shared_ptr<engine::Material> AssetManager::LoadMaterial(const std::string& materialName) {
  return CommonMaterialCache::Instance().GetMaterial(materialName);
}

std::shared_ptr<engine::AnimationController> AssetManager::LoadAnimationController(
    const std::string& assetName) {
  return LoadAsset(assetName)->As<engine::AnimationController>();
}

void AssetManager::Initialize(const std::shared_ptr<BrimObject>& configParam) {
  TimeUtils::UpdateRecord("AssetManager Initialize");
  // A parameter of another type, or none, leaves the present services as they are.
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
  // Comes after the services are taken over, since the new environment decides whether the bundle
  // tables are needed.
  ReloadConfig();
  // A repeated Initialize keeps the first helper, whose object outlives scene changes.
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
  AssetManagerEvent::InvokeBeforeClear();
  UnloadUnused();
  // A restart drops the downloads that wait, so the next request must not count on them.
  for (auto& [key, requests] : allAssetRequest) {
    // The next request for the key then sees a cache unlike its own and starts a load, with the
    // waiting handles still in the list.
    requests.cache = nullptr;
  }
  TimeUtils::UpdateRecord("AssetManager Reset");
}

void AssetManager::Release() {
  TimeUtils::UpdateRecord("AssetManager Release");
}

void AssetManager::ClearAll() {
  AssetManagerEvent::InvokeBeforeClear();
  // The bundles' counts are left alone here because the listeners called next include the bundle
  // loader, which unloads all bundles.
  _assetCacheManager.ClearAllNotPorcessBundle();
  AssetManagerEvent::InvokeAfterClear();
}

void AssetManager::UnloadUnused() {
  AssetManagerEvent::InovkeBeforeUnloadUnused();
  _assetCacheManager.ClearUnused();
  if (_assetHelper) {
    // Before Initialize there is no helper, and only the caches are swept.
    _assetHelper->NeedClear = true;
  }
}

bool AssetManager::UsesBundles() const {
  IEnvironmentVariable& build = *_config.environmentVariable;
  // Outside the editor the answer is always true; in the editor one of the three switches is
  // enough.
  return !build.ENGINE_EDITOR() || build.USE_BUNDLE_IOS() || build.USE_BUNDLE_ANDROID() ||
         build.USE_BUNDLE_STANDALONE();
}

}  // namespace Brimwork
