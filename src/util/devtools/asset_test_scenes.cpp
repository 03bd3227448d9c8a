// Sequences of loads and unloads for development scenes.
#include "util/devtools/asset_test_scenes.h"

#include "engine/assets/object_template.h"
#include "engine/assets/resources.h"
#include "engine/gui/tool_gui.h"
#include "engine/scene/component_type.h"
#include "engine/time.h"
#include "framework/assets/io_utils.h"

// Development components that play fixed scripts of loading, copying and releasing against the
// asset manager, the creation helper or bare bundles. The tester starts its scripts from buttons
// and copies the reference counts into its fields about once a second. The bundle tests start by
// themselves in OnBegin, and their routines wait for one object to appear before they take the
// next step. Most of what they load is kept in members, so that a later step can destroy or
// release it. The camera component stands apart and gives its camera a texture to draw into.
REGISTER_COMPONENT(AssetManagerTester);
REGISTER_COMPONENT(BundleMultipleLoadTest);
REGISTER_COMPONENT(BundleMultipleLoadTest1);
REGISTER_COMPONENT(BundleUnloadPrefabTest);
REGISTER_COMPONENT(PrefabReferenceBundleTest);
REGISTER_COMPONENT(CameraRenderTarget);

namespace {

constexpr const char* kTerrain = "Prefab/City/city_terrain";

// A handle that yields no template places nothing, so callers need not look at the success flag
// first.
void Copy(const AssetHandle& handle) {
  if (const auto original = handle.As<engine::ObjectTemplate>()) {
    engine::Instantiate(*original);
  }
}

}  // namespace

const std::vector<AssetManagerTester::Sequence>& AssetManagerTester::Sequences() {
  using Self = AssetManagerTester;
  // Built on the first call and kept, so the returned reference stays valid. Being inside a member
  // function lets the table point at private methods.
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
      {"create game object and cancel destroy after callback", &Self::CreateGameObjectAndCancelDestroyAfterCallback}};
  return sequences;
}

void AssetManagerTester::OnEnable() { engine::ToolGui::Draw().AddOnce(To<&AssetManagerTester::DrawButtons>(this)); }

void AssetManagerTester::DrawButtons() {
  // Nothing here withdraws the callback registered in OnEnable, so this test is what hides the
  // buttons of a disabled component.
  if (!IsActiveAndEnabled()) {
    return;
  }
  engine::ToolGui::Column column;
  for (const Sequence& sequence : Sequences()) {
    if (engine::ToolGui::Button(sequence.text)) {
      (this->*sequence.run)();
    }
  }
}

void AssetManagerTester::OnFrame() {
  // Starting from 0, the first snapshot comes once the clock has passed 1. One taken at 1.02 is
  // followed by the next after 2.02.
  if (engine::Time::Now() - lastUpdateTime > 1) {
    UpdateRefInfo();
    lastUpdateTime = engine::Time::Now();
  }
}

void AssetManagerTester::UpdateRefInfo() {
  allAssetCacheRefInfo = AssetManager::Instance().DumpAssetRefCount();
  allBundleCacheRefInfo = AssetLoaderManager::Instance().BundleLoader().DumpBundleInfo();
  // The names are appended below, unlike the two dumps, which replace their lists whole. Without
  // the clear, the names of earlier snapshots would pile up.
  engineLoadedBundles.clear();
  for (const auto& bundle : engine::AssetBundle::AllLoaded()) {
    engineLoadedBundles.push_back(bundle->Name());
  }
}

std::shared_ptr<AssetHandle> AssetManagerTester::Load(const char* path, bool unloadsAfterwards) {
  // The lambda copies just the flag and touches no member, so it does not depend on this component
  // when it runs. The copy is placed before the handle is given back, while the asset is still
  // held.
  return AssetManager::Instance().LoadAsset(path, [=](bool, std::shared_ptr<AssetHandle> handle) {
    Copy(*handle);
    if (unloadsAfterwards) {
      AssetManager::Instance().UnloadAsset(handle);
    }
  });
}

void AssetManagerTester::LoadOneAsset() { Load(kTerrain); }
void AssetManagerTester::LoadAndUnload() { testHandle = Load(kTerrain, true); }
// The handle that Load returns is given back straight away, without waiting for the callback.
void AssetManagerTester::LoadAndUnloadBeforeComplete() { AssetManager::Instance().UnloadAsset(Load(kTerrain)); }

// Makes two requests for one path and releases neither here. Both callbacks place a copy of their
// own.
void AssetManagerTester::LoadSameAssetTwice() {
  Load(kTerrain);
  Load(kTerrain);
}

void AssetManagerTester::LoadDifferentAssetInOneBundle() {
  // This request gives its handle back after the copy, while the next one keeps its hold.
  testHandle = Load(kTerrain, true);
  Load("Prefab/City/city_tiles");
}

void AssetManagerTester::CreateGameObject() { helper.CreateGameObject(kTerrain, {}); }

void AssetManagerTester::CreateGameObjectAndCancel() {
  helper.CreateGameObject(kTerrain, {});
  helper.CancelAllCreate();
}

void AssetManagerTester::CreateGameObjectAndDestroy() {
  // The object is destroyed through the engine and not through the helper that made it.
  helper.CreateGameObject(kTerrain, [](engine::SceneObject* made) { engine::Destroy(made); });
}

void AssetManagerTester::CreateGameObjectAndCancelInCallback() {
  // The cancel reaches the helper from inside its own callback, while it is reporting a finished
  // object.
  helper.CreateGameObject(kTerrain, [this](engine::SceneObject*) { helper.CancelAllCreate(); });
}

void AssetManagerTester::CreateGameObjectAndCancelDestroyAfterCallback() {
  helper.CreateGameObject(kTerrain, [this](engine::SceneObject* made) {
    // Cancelling comes first here, so the helper is told to cancel while the object it has just
    // delivered still exists.
    helper.CancelAllCreate();
    engine::Destroy(made);
  });
}

void BundleMultipleLoadTest::OnBegin() { StartRoutine(Run()); }

// The name is taken by value because the routine is suspended and needs its own copy after the
// caller's argument has gone.
engine::Routine BundleMultipleLoadTest::Create(std::string name) {
  // Cleared before the request: an object left from an earlier call would end the wait below at
  // once, and clearing later could wipe a result already delivered.
  _inst = nullptr;
  _helper.CreateGameObject(name, [this](engine::SceneObject* made) { _inst = made; });
  co_await engine::Until([this] { return static_cast<bool>(_inst); });
}

// After the two creations _inst refers to the fortress border alone, so that is what gets
// destroyed. The city banner stays in the scene during the sweep, and then the border is made
// again.
engine::Routine BundleMultipleLoadTest::Run() {
  co_await Create("kingdom_city_banner");
  co_await Create("kingdom_fortress_border");
  GameObjectCreateHelper::DestoryGameObject(_inst.Get());
  AssetManager::Instance().UnloadUnused();
  co_await Create("kingdom_fortress_border");
}

void BundleMultipleLoadTest1::OnBegin() { StartRoutine(Run()); }

engine::Routine BundleMultipleLoadTest1::Load(std::string name) {
  _inst = nullptr;
  _handle = AssetManager::Instance().LoadAsset(name, [this](bool, std::shared_ptr<AssetHandle> handle) {
    if (const auto original = handle->As<engine::ObjectTemplate>()) {
      _inst = &engine::Instantiate(*original);
    }
  });
  // The wait ends when an object has been placed. A load that yields no template leaves _inst
  // empty, and the routine stays here.
  co_await engine::Until([this] { return static_cast<bool>(_inst); });
}

// By the time of the destruction both members belong to kingdom_city_banner, since the second Load
// overwrote them. The copy and the handle of kingdom_gve_banner are therefore left alone, and the
// city banner is loaded afresh after the sweep.
engine::Routine BundleMultipleLoadTest1::Run() {
  co_await Load("kingdom_gve_banner");
  co_await Load("kingdom_city_banner");
  // The copy goes before the handle on its asset is given back, and the sweep follows both.
  engine::Destroy(_inst);
  AssetManager::Instance().UnloadAsset(_handle);
  AssetManager::Instance().UnloadUnused();
  co_await Load("kingdom_city_banner");
}

void BundleUnloadPrefabTest::OnBegin() { StartRoutine(Run()); }

engine::Routine BundleUnloadPrefabTest::Run() {
  for (const char* name :
       {"static+prefab_kingdomstatic_ui", "static+atlas_spritesstatic_alliancesymbols",
        "static+atlas_spritesstatic_common1s", "static+atlas_spritesstatic_common2s",
        "static+atlas_spritesstatic_flatcoloricons", "static+atlas_spritesstatic_kingdomuis",
        "static+atlas_spritesstatic_ui24bitss", "static+uidata_resources_fontstatic"}) {
    // The order of the names matters: the loop below asks the front bundle for its objects, so the
    // prefab bundle has to come first. The vector keeps all eight bundles referenced meanwhile.
    _bundles.push_back(engine::AssetBundle::LoadFromFile(
        IOUtils::StreamingAssetsPath() + "/GameAssets/AssetBundle/R/Android/" + name));
  }
  Ref<engine::SceneObject> banner;
  // Round one places the first banner. Round two loads the next while the old one still stands,
  // then destroys the old one, sweeps and places the new one. Round three does the same with a
  // repeated name.
  for (const char* name : {"kingdom_gve_banner", "kingdom_city_banner", "kingdom_city_banner"}) {
    const auto request = _bundles.front()->LoadAsync(name);
    while (!request->IsDone()) {
      co_await engine::NextFrame();
    }
    if (banner) {
      engine::Destroy(banner);
      // Puts three frames between the destruction and the sweep.
      for (int frame = 0; frame < 3; ++frame) {
        co_await engine::NextFrame();
      }
      engine::Resources::UnloadUnusedAssets();
    }
    if (const auto original = std::dynamic_pointer_cast<engine::ObjectTemplate>(request->Result())) {
      banner = &engine::Instantiate(*original);
    }
  }
}

void PrefabReferenceBundleTest::OnBegin() {
  _helper.CreateGameObject(prefab, [this](engine::SceneObject* made) { _inst = made; });
}

void PrefabReferenceBundleTest::OnFrame() {
  // The object is taken out of _inst as it is destroyed, so later frames find nothing and one
  // creation leads to one Sweep.
  if (_inst) {
    engine::Destroy(std::exchange(_inst, nullptr));
    StartRoutine(Sweep());
  }
}

engine::Routine PrefabReferenceBundleTest::Sweep() {
  // The manager's sweep comes after the third frame and the engine's after the sixth, which leaves
  // three frames between them.
  for (int frame = 0; frame < 6; ++frame) {
    co_await engine::NextFrame();
    if (frame == 2) {
      AssetManager::Instance().UnloadUnused();
    }
  }
  engine::Resources::UnloadUnusedAssets();
}

namespace {

Ref<CameraRenderTarget> _instance;

}  // namespace

CameraRenderTarget* CameraRenderTarget::Instance() { return _instance.Get(); }

void CameraRenderTarget::OnEnable() {
  // The component enabled last becomes the one that Instance() returns.
  _instance = this;
  // Without a camera on the same object no texture is made, and Target() stays null unless an
  // earlier enable set it. Enabling again makes a new texture, so a pointer copied earlier still
  // refers to the old one.
  if (auto* camera = Get<engine::Camera>()) {
    _target = std::make_shared<engine::TargetTexture>(1280, 720);
    camera->target = _target;
  }
}
