// The sequences behind the buttons.
#include "util/devtools/scenes/asset_manager_tester.h"

#include "engine/assets/object_template.h"
#include "engine/gui/tool_gui.h"
#include "engine/scene/component_type.h"
#include "engine/time.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"

// A scene's test panel that runs short scripts of loads, creations and cancels, one for each
// button, and records the resulting counts. The scripts go through the asset manager or the
// creation helper and use mainly one terrain asset. With _standsAlone set, the component also
// ticks the game facade itself and leaves out the inspector button.
REGISTER_COMPONENT(AssetManagerTester);

namespace {

constexpr const char* Terrain = "Prefab/City/city_terrain";

// Places nothing when the handle yields no template, which covers a callback that brings no usable
// asset.
void PlaceCopy(const AssetHandle& handle) {
  if (const auto original = handle.As<engine::ObjectTemplate>()) {
    engine::Instantiate(*original);
  }
}

}  // namespace

const std::vector<AssetManagerTester::Sequence>& AssetManagerTester::Sequences() {
  using Self = AssetManagerTester;
  // A static local, built on the first call; DrawGUI walks it in this order, so the order of
  // entries is the order of buttons.
  static const std::vector<Sequence> sequences{
      {"Load one Asset", &Self::LoadOneAsset},
      {"Load and unload Asset", &Self::LoadAndUnload},
      {"Load and unload before complete", &Self::LoadAndUnloadBeforeComplete},
      {"Load same asset twice", &Self::LoadSameAssetTwice},
      {"Load different asset in one bundle", &Self::LoadDifferentAssetInOneBundle},
      {"create game object", &Self::CreateGameObject},
      {"create game object and cancel", &Self::CreateGameObjectAndCancel},
      {"create game object and destroy", &Self::CreateGameObjectAndDestroy},
      {"create game object and cancel in callback", &Self::CreateGameObjectAndCancelInCallback},
      {"create game object and cancel destroy after callback",
       &Self::CreateGameObjectAndCancelDestroyAfterCallback}};
  return sequences;
}

void AssetManagerTester::Describe(engine::ComponentDescription<AssetManagerTester>& type) {
  // Described as a field so that a scene can set it.
  type.Field("standsAlone", &AssetManagerTester::_standsAlone);
}

void AssetManagerTester::OnBegin() {
  AssetManager::Instance().Initialize(nullptr);
}

void AssetManagerTester::DrawGUI() {
  const engine::ToolGui::Row row({.expandWidth = true});
  engine::ToolGui::FlexibleSpace();  // to the right, clear of what the inspector lists
  const engine::ToolGui::Column column({.width = 420});
  for (const Sequence& sequence : Sequences()) {
    if (engine::ToolGui::Button(sequence.text)) {
      (this->*sequence.run)();
    }
  }
  // The inspector is opened through the UI manager, so it is offered just when the tester does not
  // stand alone.
  if (!_standsAlone && engine::ToolGui::Button("Inspector")) {
    UIManager::Instance().Open("AssetManagerMediator");
  }
}

void AssetManagerTester::OnFrame() {
  // Standing alone, the tester passes the frame's time on to the facade. Otherwise it leaves the
  // tick out, so that it does not add a second one to a game that is already running.
  if (_standsAlone) {
    GameFacade::Instance().Tick(engine::Time::Delta());
  }
  // Limits the dumps, which rebuild whole lists, to about one a second instead of one a frame.
  if (engine::Time::Now() - lastUpdateTime > 1) {
    UpdateRefInfo();
    lastUpdateTime = engine::Time::Now();
  }
}

void AssetManagerTester::UpdateRefInfo() {
  allAssetCacheRefInfo = AssetManager::Instance().DumpAssetRefCount();
  allBundleCacheRefInfo = AssetLoaderManager::Instance().BundleLoader().DumpBundleInfo();
  // This list is appended to, so it has to be emptied first; the two above are replaced by
  // assignment.
  engineLoadedBundles.clear();
  for (const auto& bundle : engine::AssetBundle::AllLoaded()) {
    engineLoadedBundles.push_back(bundle->Name());
  }
}

// Returns the handle so that a caller can release it without waiting for the callback. With
// unloadsAfterwards the callback releases its handle itself, after the copy has been placed.
std::shared_ptr<AssetHandle> AssetManagerTester::Load(const char* path, bool unloadsAfterwards) {
  return AssetManager::Instance().LoadAsset(path, [=](bool, std::shared_ptr<AssetHandle> handle) {
    PlaceCopy(*handle);
    if (unloadsAfterwards) {
      AssetManager::Instance().UnloadAsset(handle);
    }
  });
}

void AssetManagerTester::LoadOneAsset() {
  Load(Terrain);
}
void AssetManagerTester::LoadAndUnload() {
  testHandle = Load(Terrain, true);
}
void AssetManagerTester::LoadAndUnloadBeforeComplete() {
  // Gives the handle back directly after the request, whatever the state of the load.
  AssetManager::Instance().UnloadAsset(Load(Terrain));
}

void AssetManagerTester::LoadSameAssetTwice() {
  Load(Terrain);
  Load(Terrain);
}

void AssetManagerTester::LoadDifferentAssetInOneBundle() {
  // The first asset is released after its copy, while the second, requested right behind it, stays
  // held.
  testHandle = Load(Terrain, true);
  Load("Prefab/City/city_tiles");
}

void AssetManagerTester::CreateGameObject() {
  helper.CreateGameObject(Terrain, {});
}

void AssetManagerTester::CreateGameObjectAndCancel() {
  helper.CreateGameObject(Terrain, {});
  // Follows the request directly, to cancel it while it may still be pending.
  helper.CancelAllCreate();
}

void AssetManagerTester::CreateGameObjectAndDestroy() {
  helper.CreateGameObject(Terrain, [](engine::SceneObject* made) { engine::Destroy(made); });
}

void AssetManagerTester::CreateGameObjectAndCancelInCallback() {
  // Calls back into the helper while the helper is delivering this very object, which is left
  // standing.
  helper.CreateGameObject(Terrain, [this](engine::SceneObject*) { helper.CancelAllCreate(); });
}

void AssetManagerTester::CreateGameObjectAndCancelDestroyAfterCallback() {
  helper.CreateGameObject(Terrain, [this](engine::SceneObject* made) {
    // Same cancel from within the callback, but the delivered object is then destroyed through the
    // engine.
    helper.CancelAllCreate();
    engine::Destroy(made);
  });
}
