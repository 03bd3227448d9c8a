// AssetManager: every asset by name. Whoever loads one gets a handle and gives it back when done:
//
//   _icon = AssetManager::Instance().LoadAsset("Prefab/City/city_terrain", [this](bool success, auto handle) { ... });
//   AssetManager::Instance().UnloadAsset(_icon);
//
// Only the lower-cased file name of a path counts. All handles of a name share one asset, which stays loaded while
// any of them is held.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset.h"
#include "framework/assets/asset_cache.h"
#include "framework/assets/asset_loader.h"
#include "framework/assets/asset_services.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/data_utils.h"
#include "framework/core/manager.h"

namespace engine {
class Material;
}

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

/// A handle as object pools see it.
class IAssetHandle {
 public:
  virtual ~IAssetHandle() = default;
  virtual std::shared_ptr<engine::Asset> asset() const = 0;
};

/// What a load returns: one reference on the asset, until UnloadAsset.
class AssetHandle : public BrimObject, public IAssetHandle {
 public:
  using Callback = Delegate<void(bool success, std::shared_ptr<AssetHandle> handle)>;

  /// None while the asset is under way, after a failed load, and once the manager has dropped everything.
  std::shared_ptr<engine::Asset> asset() const override { return _cache ? _cache->Asset() : nullptr; }
  /// The asset, when it is of that kind.
  template <class T>
  std::shared_ptr<T> As() const {
    return std::dynamic_pointer_cast<T>(asset());
  }

  std::string path;
  Callback callback;

 private:
  friend class AssetManager;
  std::shared_ptr<AssetCache> _cache;  // set when the asset has arrived
  std::shared_ptr<AssetCache> _held;   // whose reference the handle holds, until it is given back
};

/// Runs one sweep of the engine's at the end of a frame, however many were asked for.
class AssetManagerHelper : public engine::Component {
 public:
  bool NeedClear = false;
  void OnFrameEnd() override;
};

/// Lets a scene object carry the handle that it was made from.
class AssetHandleSaver : public engine::Component {
 public:
  std::shared_ptr<class AssetHandle> AssetHandle;
};

/// What the manager tells before and after it clears. Adding a listener twice keeps it once.
class AssetManagerEvent {
 public:
  using Listener = Delegate<void()>;

  static inline Signal<> OnBeforeClearEvent;
  static inline Signal<> OnAfterClearEvent;
  static inline Signal<> OnBeforeUnloadUnusedEvent;

  static void AddBeforeClearListener(const Listener& listener) { OnBeforeClearEvent.AddOnce(listener); }
  static void AddAfterClearListener(const Listener& listener) { OnAfterClearEvent.AddOnce(listener); }
  static void AddBeforeUnloadUnusedListener(const Listener& listener) { OnBeforeUnloadUnusedEvent.AddOnce(listener); }
};

class AssetManager : public Singleton<AssetManager>, public IManager, public ILowMemoryHandler {
 public:
  AssetManager();

  /// Loads at once, from what is on the device. The handle has no asset when that fails.
  std::shared_ptr<AssetHandle> LoadAsset(const std::string& path);
  /// The callback runs once, unless the handle is unloaded first; for a loaded asset it runs before this returns.
  std::shared_ptr<AssetHandle> LoadAsset(const std::string& path, AssetHandle::Callback callback);
  /// Gives the handle's reference back; each handle only once.
  void UnloadAsset(const std::shared_ptr<AssetHandle>& handle);

  /// The content of a text asset; empty when there is none.
  std::string LoadText(const std::string& textPath);
  std::string LoadTextBytes(const std::string& textPath);
  /// A shared material, which stays loaded.
  std::shared_ptr<engine::Material> LoadMaterial(const std::string& materialName);
  std::shared_ptr<AssetHandle> LoadSpriteAsset(const std::string& mapName) { return LoadAsset(mapName); }
  /// The controller stays loaded until the program ends.
  std::shared_ptr<engine::Asset> LoadAnimationController(const std::string& assetName);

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
  /// Null outside an editor build.
  BaseAssetDatabaseLoader* AssetDatabaseLoader() const;

 private:
  /// The asynchronous requests that one load will answer.
  struct AssetHandleList {
    std::shared_ptr<AssetCache> cache;
    std::vector<std::shared_ptr<AssetHandle>> handleList;
  };

  static std::string KeyOf(const std::string& path);
  void OnAssetCacheLoad(const std::string& key, const std::shared_ptr<AssetCache>& cache);

  AssetManagerConfig _config;
  AssetCacheManager _assetCacheManager;
  std::unordered_map<std::string, AssetHandleList> allAssetRequest;
  Ref<AssetManagerHelper> _assetHelper;
};

/// The loads of the framework's object pools, which others may put something else in place of.
class AssetUtils {
 public:
  static std::shared_ptr<IAssetHandle> LoadAsset(const std::string& path);
  static std::shared_ptr<IAssetHandle> LoadAssetAsync(
      const std::string& path, Delegate<void(bool success, std::shared_ptr<IAssetHandle> handle)> callback);
  static void UnloadAsset(const std::shared_ptr<IAssetHandle>& handle);
};

}  // namespace Brimwork
