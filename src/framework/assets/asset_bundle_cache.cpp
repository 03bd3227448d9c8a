// Counting, loading and unloading bundles.
#include "framework/assets/asset_bundle_cache.h"

#include "engine/render/shader_variants.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/async_request.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

// Keeps bundles open by counting who needs them. The manager makes one cache per name, and a new
// cache at once takes a reference on each bundle in its dependence list. Load, if asked to, opens
// those bundles before its own file. When the last reference goes, Release closes the file and
// gives those references back, which can release further bundles, and the table is swept. Const
// bundles ignore Decrease.
AssetBundleCache::AssetBundleCache(std::string bundleName, AssetBundleCacheManager& manager)
    : _manager(manager),
      _bundleName(std::move(bundleName)),
      _dependenceData(BundleDependence::Instance().GetBundleDependence(_bundleName)),
      _constBundle(AssetBundleConfig::Instance().IsConstBundle(_bundleName)) {}

void AssetBundleCache::HoldDependences() {
  for (const std::string& dependence : Dependences()) {
    _manager.GetAssetBundleCache(dependence)->Increase(_bundleName);
  }
}

const std::vector<std::string>& AssetBundleCache::Dependences() const {
  static const std::vector<std::string> none;
  return _dependenceData ? _dependenceData->dependences : none;
}

void AssetBundleCache::Increase(const std::string& reason) {
  _allReasons.push_back(reason);
  Increase();
}

// Takes out one entry of the reason, as each Increase with it added one. The count goes down even
// if the reason isn't listed.
bool AssetBundleCache::Decrease(const std::string& reason) {
  if (_constBundle) {
    return false;
  }
  const auto found = std::find(_allReasons.begin(), _allReasons.end(), reason);
  if (found != _allReasons.end()) {
    _allReasons.erase(found);
  }
  return Decrease();
}

bool AssetBundleCache::Decrease() {
  if (_constBundle || !AssetReferenceCountBase::Decrease()) {
    return false;
  }
  // Releasing a needed bundle sweeps the table as well, and this count is 0 by then, so the entry
  // can be gone while Release still loops.
  const auto self = Shared(this);  // the table drops the cache below
  Release();
  _manager.CheckZeorBundle();
  return true;
}

void AssetBundleCache::Load(bool loadDepence) {
  const bool wantsDependences = loadDepence && !Dependences().empty();
  if (_state == AssetBundleLoadingState::complete) {
    if (wantsDependences && !_allDependenceLoaded) {
      _allDependenceLoaded = LoadDependences();
    }
    return;
  }
  // A needed bundle that fails doesn't keep this one from loading; the flag makes a later
  // Load(true) try again.
  if (wantsDependences) {
    _allDependenceLoaded = LoadDependences();
  }
  const std::string path = AssetManager::Instance().AssetPathProvider().GetBundlePath(_bundleName);
  if (path.empty()) {
    NLogger::ErrorChannel("Assetbundle", "asset bundle {0} file not exist", _bundleName);
    return;
  }
  _assetBundle = OpenFile(path);
  if (!_assetBundle) {
    // The state stays none, so a later Load tries to open the file once more.
    DiscardDamaged(path);
    return;
  }
  _state = AssetBundleLoadingState::complete;
  if (_constBundle && AssetBundleConfig::Instance().IsShaderBundle(_bundleName)) {
    WarmUpShaders();
  }
}

/// Without the damaged copy, the package or the next synchronisation brings a whole one.
void AssetBundleCache::DiscardDamaged(const std::string& path) const {
  AssetBundleSynchro::Instance().DeleteLocalBundle(_bundleName);
  NLogger::ErrorChannel("Assetbundle", "asset bundle full path {0} create failed will delete damaged", path);
  RaiseEvent(LoadExistBundleFail(_bundleName));
}

void AssetBundleCache::WarmUpShaders() {
  _shaderVariants = LoadAsset("ShaderVariants");
  const auto variants = std::dynamic_pointer_cast<engine::ShaderVariants>(_shaderVariants);
  if (variants && !variants->IsWarmedUp()) {
    variants->WarmUp();
  }
}

bool AssetBundleCache::LoadDependences() {
  bool isComplete = true;
  for (const std::string& dependence : Dependences()) {
    const auto bundle = _manager.GetAssetBundleCache(dependence);
    // With false, loading goes one level deep, so bundles that need each other can't recurse for
    // ever.
    bundle->Load(false);
    isComplete = isComplete && bundle->LoadingState() == AssetBundleLoadingState::complete;
  }
  return isComplete;
}

std::shared_ptr<engine::AssetBundle> AssetBundleCache::OpenFile(const std::string& path) const {
  for (const auto& loaded : engine::AssetBundle::AllLoaded()) {
    if (loaded->Name() == _bundleName) {
      loaded->Unload();
    }
  }
  try {
    return engine::AssetBundle::LoadFromFile(path);
  } catch (const std::exception& problem) {
    NLogger::ErrorChannel("Assetbundle", "asset bundle {0} load error message {1}", _bundleName,
                          problem.what());
    return nullptr;
  }
}

std::shared_ptr<engine::Asset> AssetBundleCache::LoadAsset(const std::string& assetName) {
  return _assetBundle ? _assetBundle->Load(assetName) : nullptr;
}

bool AssetBundleCache::LoadAsset(const std::string& assetName,
                                 Delegate<void(std::shared_ptr<engine::Asset>)> callback) {
  if (!_assetBundle) {
    // Without an open bundle the callback runs before this method returns; otherwise it gets its
    // result through the queued request.
    callback(nullptr);
    return false;
  }
  AsyncRequestManager::Instance().AddTask(AsyncRequest<engine::AssetRequest>::Create(
      _assetBundle->LoadAsync(assetName),
      [callback](engine::AssetRequest& request) { callback(request.Result()); }));
  return true;
}

void AssetBundleCache::Release() {
  UnLoadFalse();
  // Gives back what HoldDependences took, under the same name. If only A needs B, B's count goes
  // from 1 to 0 here and B is released too, unless it is const.
  for (const std::string& dependence : Dependences()) {
    _manager.GetAssetBundleCache(dependence)->Decrease(_bundleName);
  }
}

void AssetBundleCache::UnLoadFalse() {
  if (_assetBundle) {
    _assetBundle->Unload();
    _assetBundle = nullptr;
  }
}

std::shared_ptr<AssetBundleCache> AssetBundleCacheManager::GetAssetBundleCache(
    const std::string& bundleName) {
  // HoldDependences adds entries while this reference is in use, which std::map allows. A new
  // cache counts 0, so the next sweep drops it unless the caller takes a reference.
  std::shared_ptr<AssetBundleCache>& cache = _allAssetbundle[bundleName];
  if (!cache) {
    // In the table first, so that bundles that a bad list lets need each other don't make each other for
    // ever.
    cache = std::make_shared<AssetBundleCache>(bundleName, *this);
    cache->HoldDependences();
  }
  return cache;
}

void AssetBundleCacheManager::CheckZeorBundle() {
  std::erase_if(_allAssetbundle, [](const auto& entry) { return entry.second->ReferenceCount() < 1; });
}

// Closes the files whatever their counts. Going through Decrease instead could erase entries from
// the table during this loop.
void AssetBundleCacheManager::UnloadAll() {
  for (const auto& [name, bundle] : _allAssetbundle) {
    bundle->UnLoadFalse();
  }
  _allAssetbundle.clear();
}

std::vector<AssetCacheRefInfo> AssetBundleCacheManager::DumpBundleRefInfo() const {
  std::vector<AssetCacheRefInfo> infos;
  // There can be fewer reasons than references, as Increase() without a reason lists none.
  for (const auto& [name, bundle] : _allAssetbundle) {
    infos.push_back({name, bundle->ReferenceCount(), bundle->Reasons()});
  }
  return infos;
}

// Each cache asks this once, in its constructor, so the list has to be set before the caches are
// made; a later change doesn't reach them.
bool AssetBundleConfig::IsConstBundle(const std::string& bundle) const {
  return std::find(_constBundles.begin(), _constBundles.end(), bundle) != _constBundles.end();
}

}  // namespace Brimwork
