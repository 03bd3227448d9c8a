// Behaviours for development scenes that load, copy and unload assets in the ways in which the game does, so that the
// counts can be watched.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset_bundle.h"
#include "engine/camera/camera.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/game_object_create_helper.h"

/// Ten buttons, each of which runs one sequence with the ground of the city.
class AssetManagerTester : public engine::Component {
 public:
  struct Sequence {
    const char* text;
    void (AssetManagerTester::*run)();
  };
  static const std::vector<Sequence>& Sequences();

  // What is loaded, brought up to date once a second.
  std::vector<AssetCacheRefInfo> allAssetCacheRefInfo;
  std::vector<AssetCacheRefInfo> allBundleCacheRefInfo;
  std::vector<std::string> engineLoadedBundles;

  void OnEnable() override;
  void OnFrame() override;

 private:
  void DrawButtons();
  void UpdateRefInfo();
  std::shared_ptr<AssetHandle> Load(const char* path, bool unloadsAfterwards = false);

  void LoadOneAsset();
  void LoadAndUnload();
  void LoadAndUnloadBeforeComplete();
  void LoadSameAssetTwice();
  void LoadDifferentAssetInOneBundle();
  void CreateGameObject();
  void CreateGameObjectAndCancel();
  void CreateGameObjectAndDestroy();
  void CreateGameObjectAndCancelInCallback();
  void CreateGameObjectAndCancelDestroyAfterCallback();

  std::shared_ptr<AssetHandle> testHandle;
  GameObjectCreateHelper helper;
  float lastUpdateTime = 0;
};

/// Makes, destroys and makes again objects of one bundle through the helper.
class BundleMultipleLoadTest : public engine::Component {
 public:
  void OnBegin() override;

 private:
  engine::Routine Run();
  engine::Routine Create(std::string name);

  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _inst;
};

/// The same through handles of the asset manager.
class BundleMultipleLoadTest1 : public engine::Component {
 public:
  void OnBegin() override;

 private:
  engine::Routine Run();
  engine::Routine Load(std::string name);

  std::shared_ptr<AssetHandle> _handle;
  Ref<engine::SceneObject> _inst;
};

/// Takes objects straight from bundle files, without any counting.
class BundleUnloadPrefabTest : public engine::Component {
 public:
  void OnBegin() override;

 private:
  engine::Routine Run();

  std::vector<std::shared_ptr<engine::AssetBundle>> _bundles;
};

/// Destroys its object in every frame and sweeps afterwards.
class PrefabReferenceBundleTest : public engine::Component {
 public:
  std::string prefab = "city_terrain";

  void OnBegin() override;
  void OnFrame() override;

 private:
  engine::Routine Sweep();

  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _inst;
};

/// Lets its camera draw into a texture.
class CameraRenderTarget : public engine::Component {
 public:
  static CameraRenderTarget* Instance();
  const std::shared_ptr<engine::TargetTexture>& Target() const { return _target; }
  void OnEnable() override;

 private:
  std::shared_ptr<engine::TargetTexture> _target;
};
