// AssetManager: every asset by name. Whoever loads one gets a handle and gives it back when done:
//
//   _terrain = AssetManager::Instance().LoadAsset("Prefab/City/city_terrain",
//                                                 [this](bool success, auto handle) { ... });
//   AssetManager::Instance().UnloadAsset(_terrain);
//
// Only the lower-cased file name of a path counts. All handles of a name share one asset, which stays loaded
// while any of them is held.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset.h"
#include "framework/assets/asset_cache.h"
#include "framework/assets/asset_handle.h"
#include "framework/assets/asset_loader.h"
#include "framework/assets/asset_manager_event.h"
#include "framework/assets/asset_services.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/data_utils.h"
#include "framework/core/manager.h"

namespace engine {
class AnimationController;
class Material;
class TextAsset;
}  // namespace engine

namespace Brimwork {

class AssetManagerConfig : public BrimObject {
 public:
  std::shared_ptr<IDataParser> dataParser;
  std::shared_ptr<IAssetPathProvider> assetPathProvider;
  std::shared_ptr<IEnvironmentVariable> environmentVariable;
  std::shared_ptr<IIOtool> IOtool;
  std::shared_ptr<BaseAssetDatabaseLoader> assetbaDatabaseLoader;
  std::shared_ptr<IDownLoader> downLoader;
};

/// Runs one sweep of the engine's at the end of a frame, however many were asked for.
class AssetManagerHelper : public engine::Component {
 public:
  bool NeedClear = false;
  void OnFrameEnd() override;
};

class AssetManager : public Singleton<AssetManager>, public IManager, public ILowMemoryHandler {
 public:
  AssetManager();

  /// Loads at once, from what is on the device. The handle has no asset when that fails.
  std::shared_ptr<AssetHandle> LoadAsset(const std::string& path);
  /// The callback runs once, unless the handle is unloaded first; for a loaded asset it runs before this
  /// returns.
  std::shared_ptr<AssetHandle> LoadAsset(const std::string& path, AssetHandle::Callback callback);
  /// Gives the handle's reference back. A second time changes nothing.
  void UnloadAsset(const std::shared_ptr<AssetHandle>& handle);

  /// The content of a text asset; empty when there is none.
  std::string LoadText(const std::string& textPath);
  /// The same byte for byte; nothing when there is none.
  std::optional<std::string> LoadTextBytes(const std::string& textPath);
  /// A shared material, which stays loaded.
  std::shared_ptr<engine::Material> LoadMaterial(const std::string& materialName);
  std::shared_ptr<AssetHandle> LoadSpriteAsset(const std::string& mapName) { return LoadAsset(mapName); }
  /// None for an asset of another kind. The controller stays loaded until the program ends.
  std::shared_ptr<engine::AnimationController> LoadAnimationController(const std::string& assetName);

  void Initialize(const std::shared_ptr<BrimObject>& configParam) override;
  /// Reads the tables of assets and bundles anew.
  void ReloadConfig();
  void Reset() override;
  void Release() override;
  /// Drops every asset and every bundle, held or not.
  void ClearAll();
  /// Releases what nobody holds.
  void UnloadUnused();
  void HandleLowMemory() { UnloadUnused(); }
  std::vector<AssetCacheRefInfo> DumpAssetRefCount() const { return _assetCacheManager.DumpAssetRefCount(); }

  /// False only while content is being made, when assets come from the project's folders.
  bool UsesBundles() const;

  IDataParser& DataParser() { return *_config.dataParser; }
  IAssetPathProvider& AssetPathProvider() { return *_config.assetPathProvider; }
  IEnvironmentVariable& EnvironmentVariable() { return *_config.environmentVariable; }
  IIOtool& IOtool() { return *_config.IOtool; }
  IDownLoader& DownLoader() { return *_config.downLoader; }
  BaseAssetDatabaseLoader& AssetDatabaseLoader() { return *_config.assetbaDatabaseLoader; }

 private:
  /// The asynchronous requests that one load will answer.
  struct AssetHandleList {
    std::shared_ptr<AssetCache> cache;  // the one that loads; none when the load may have been dropped
    std::vector<std::shared_ptr<AssetHandle>> handleList;
  };

  std::shared_ptr<AssetHandle> MakeHandle(const std::string& path);
  std::shared_ptr<engine::TextAsset> LoadTextAsset(const std::string& textPath);
  void OnAssetCacheLoad(const std::string& key, const std::shared_ptr<AssetCache>& cache);

  AssetManagerConfig _config;
  AssetCacheManager _assetCacheManager;
  std::unordered_map<std::string, AssetHandleList> allAssetRequest;
  Ref<AssetManagerHelper> _assetHelper;
};

}  // namespace Brimwork
