// Loading assets from bundles and built-in resources.
#include "framework/assets/asset_loader.h"

#include "engine/assets/resources.h"
#include "engine/assets/text_asset.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/async_request.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

namespace {

// Turns an asset's name into an engine asset, out of a bundle or the built-in resources.
// AssetLoaderManager makes and initializes the loaders. The bundle loader passes requests to the
// bundle's own cache and keeps that cache's counts in step with the asset caches. The resources
// loader looks names up in a table read by Init, and names without an entry go to the registered
// makers.
std::vector<MadeAssets::Make>& Makers() {
  static std::vector<MadeAssets::Make> makers;
  return makers;
}

}  // namespace

MadeAssets::MadeAssets(Make make) {
  // The list is made on first use, so a MadeAssets object with static lifetime can register itself
  // whichever source file is initialized first.
  Makers().push_back(make);
}

std::shared_ptr<engine::Asset> MadeAssets::Find(const std::string& assetName) {
  // Makers are asked in the order of registration, and the first that returns an asset wins.
  for (const Make make : Makers()) {
    if (auto asset = make(assetName)) {
      return asset;
    }
  }
  return nullptr;
}

std::shared_ptr<engine::Asset> AssetBundleLoader::LoadAsset(const BundleAssetData& data) {
  const auto bundle = _bundleCacheManager.GetAssetBundleCache(data.BundleName());
  bundle->Load(true);
  return bundle->LoadAsset(data.AssetName());
}

bool AssetBundleLoader::LoadAsset(const BundleAssetData& data, Callback callback) {
  const auto bundle = _bundleCacheManager.GetAssetBundleCache(data.BundleName());
  bundle->Load(true);
  return bundle->LoadAsset(data.AssetName(), std::move(callback));
}

bool AssetBundleLoader::Init() {
  // Runs after the asset caches have let go of their assets in ClearAll, so the bundles go last.
  AssetManagerEvent::AddAfterClearListener(To<&AssetBundleLoader::Clear>(this));
  return true;
}

void AssetBundleLoader::OnAssetCacheCreate(const BundleAssetData& assetData) {
  if (!assetData.BundleName().empty()) {
    _bundleCacheManager.GetAssetBundleCache(assetData.BundleName())->Increase(assetData.AssetName());
  }
}

void AssetBundleLoader::OnAssetCacheRelease(const BundleAssetData& assetData) {
  // The same test as on creation, so the counts stay in pairs.
  if (!assetData.BundleName().empty()) {
    _bundleCacheManager.GetAssetBundleCache(assetData.BundleName())->Decrease(assetData.AssetName());
  }
}

void AssetBundleLoader::Clear() {
  _bundleCacheManager.UnloadAll();
}

bool ResourcesLoader::Init() {
  const auto table = std::dynamic_pointer_cast<engine::TextAsset>(engine::Resources::Load("ResourcesPath"));
  // A missing table is no failure: every name then goes to the makers.
  if (table) {
    const auto paths =
        AssetManager::Instance().DataParser().FromJson<OrderedMap<std::string, std::string>>(table->Text());
    _allDataPath.insert(paths.begin(), paths.end());
  }
  return true;
}

std::string ResourcesLoader::GetResourcePath(const std::string& assetName) const {
  const auto found = _allDataPath.find(assetName);
  return found == _allDataPath.end() ? "" : found->second;
}

std::shared_ptr<engine::Asset> ResourcesLoader::LoadAsset(const BundleAssetData& data) {
  const std::string path = GetResourcePath(data.AssetName());
  // A name with an entry is loaded from its path alone; the makers are not asked even if that load
  // brings nothing.
  return path.empty() ? MadeAssets::Find(data.AssetName()) : engine::Resources::Load(path);
}

bool ResourcesLoader::LoadAsset(const BundleAssetData& data, Callback callback) {
  const std::string path = GetResourcePath(data.AssetName());
  if (path.empty()) {
    const std::shared_ptr<engine::Asset> made = MadeAssets::Find(data.AssetName());
    // Here the callback runs before the method returns, with none if no maker knows the name.
    callback(made);
    return made != nullptr;
  }
  AsyncRequestManager::Instance().AddTask(AsyncRequest<engine::AssetRequest>::Create(
      engine::Resources::LoadAsync(path),
      [callback](engine::AssetRequest& request) { callback(request.Result()); }));
  return true;
}

AssetLoaderManager::AssetLoaderManager()
    : _bundleLoader(std::make_shared<AssetBundleLoader>()),
      _resourcesLoader(std::make_shared<class ResourcesLoader>()) {
  _bundleLoader->Init();
  _resourcesLoader->Init();
  // Initializes the loader that is configured at this moment. One put into the configuration later
  // is not initialized here, so the asset manager must get its configuration before the loaders
  // are first used.
  AssetDatabaseLoader().Init();
}

AssetBaseLoader& AssetLoaderManager::AssetDatabaseLoader() {
  return AssetManager::Instance().AssetDatabaseLoader();
}

}  // namespace Brimwork
