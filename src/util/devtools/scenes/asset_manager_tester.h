// AssetManagerTester: ten buttons, each of which loads, copies and unloads the ground of the city in one of
// the ways in which the game does, so that the counts can be watched.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/assets/asset_manager.h"
#include "framework/assets/game_object_create_helper.h"
#include "util/devtools/scenes/tool_panel.h"

class AssetManagerTester : public ToolPanel {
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

  void OnBegin() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<AssetManagerTester>& type);

 private:
  void DrawGUI() override;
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
  bool _standsAlone = true;  // in a scene without the game, which would tick the managers
};
