// Development scenes that play sequences of loads and unloads by themselves, to show that what is taken from
// a bundle outlives its unloading and can be taken again.
#include "engine/assets/asset_bundle.h"
#include "engine/assets/object_template.h"
#include "engine/assets/resources.h"
#include "engine/scene/component_type.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/asset_path_utils.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/assets/io_utils.h"
#include "framework/core/n_logger.h"

namespace {

using engine::AssetBundle;
using engine::Routine;
using engine::SceneObject;

// Suspends the awaiting routine for three frames. The scenes put it between destroying an object
// and sweeping.
Routine ThreeFrames() {
  for (int frame = 0; frame < 3; ++frame) {
    co_await engine::NextFrame();
  }
}

/// Past all counting. None for a bundle that the package lacks.
std::shared_ptr<AssetBundle> LoadFromPackage(const std::string& type, const std::string& name) {
  const std::string path = AssetPathUtils::GetLocalBundleFilePath(type, name);
  if (!IOUtils::HaveGameAssetInPackage(path)) {
    NLogger::Warn("the package has no bundle {0}", name);
    return nullptr;
  }
  return AssetBundle::LoadFromFile(IOUtils::GetInternalFullGameAssetPath(path));
}

// Null when the asset is missing or is no template, since the dynamic cast yields null for both.
SceneObject* Copy(const std::shared_ptr<engine::Asset>& asset) {
  const auto original = std::dynamic_pointer_cast<engine::ObjectTemplate>(asset);
  return original ? &engine::Instantiate(*original) : nullptr;
}

}  // namespace

/// Plays its sequence once, from its first frame on.
class BundleScene : public engine::Component {
 public:
  void OnBegin() override { StartRoutine(Run()); }

 protected:
  virtual Routine Run() = 0;

  Routine Create(std::string name) {
    // Cleared before the request, because InstanceHasArrived waits for a value: with the object of
    // the previous step still in _inst, the wait would end at once. That object itself stays in
    // the scene.
    _inst = nullptr;
    _helper.CreateGameObject(name, [this](SceneObject* made) { _inst = made; });
    co_await InstanceHasArrived();
  }

  // Looks once a frame and has no limit, so a sequence stays at this step until the callback has
  // delivered an object.
  Routine InstanceHasArrived() {
    while (!_inst) {
      co_await engine::NextFrame();
    }
  }

  std::shared_ptr<AssetBundle> bundle;
  GameObjectCreateHelper _helper;
  Ref<SceneObject> _inst;
};

/// Makes, destroys and makes again objects of one bundle, through the helper.
class BundleMultipleLoadTest : public BundleScene {
 public:
  /// Loads one bundle of the package twice, and lists what it holds.
  void Test() {
    const auto first = LoadFromPackage("G", _characterBundle);
    if (!first) {
      return;
    }
    for (const auto& loaded : AssetBundle::AllLoaded()) {
      if (loaded->Name() == first->Name()) {
        NLogger::ErrorChannel("Assetbundle", "asset bundle {0} already loaded remove and destroy it",
                              loaded->Name());
        loaded->Unload();
      }
    }
    bundle = LoadFromPackage("G", _characterBundle);
    for (const std::string& asset : bundle->Paths()) {
      NLogger::Log("{0}", asset);
    }
    engine::Resources::UnloadUnusedAssets();
  }

  static void Describe(engine::ComponentDescription<BundleMultipleLoadTest>& type) {
    type.Field("characterBundle", &BundleMultipleLoadTest::_characterBundle);
    type.Message("Test", &BundleMultipleLoadTest::Test);
  }

 private:
  // The banner stays in the scene throughout, so the sweep runs with one object still there and
  // the other destroyed. The last step then makes the border anew after the sweep.
  Routine Run() override {
    co_await Create("kingdom_city_banner");
    co_await Create("kingdom_fortress_border");
    GameObjectCreateHelper::DestoryGameObject(_inst.Get());
    AssetManager::Instance().UnloadUnused();
    co_await Create("kingdom_fortress_border");
  }

  std::string _characterBundle = "ota+custom_artilleryman";
};

/// The same through handles of the asset manager.
class BundleMultipleLoadTest1 : public BundleMultipleLoadTest {
  Routine Run() override {
    co_await Load("kingdom_gve_banner");
    co_await Load("kingdom_city_banner");
    // The copy goes first, then the handle it was made from. Load puts each new handle into
    // _handle, so this one is of kingdom_city_banner, not of kingdom_gve_banner.
    engine::Destroy(_inst);
    AssetManager::Instance().UnloadAsset(_handle);
    AssetManager::Instance().UnloadUnused();
    co_await Load("kingdom_city_banner");
  }

  Routine Load(std::string name) {
    _inst = nullptr;
    // The callback writes into this component and is therefore tied to it through While. If the
    // handle holds no template, Copy gives null and the wait below goes on.
    _handle = AssetManager::Instance().LoadAsset(
        name, AssetHandle::Callback::While(
                  this, [this](bool, const auto& handle) { _inst = Copy(handle->asset()); }));
    co_await InstanceHasArrived();
  }

  std::shared_ptr<AssetHandle> _handle;
};

/// Takes objects straight from bundle files, without the asset manager.
class BundleUnloadPrefabTest : public BundleScene {
  Routine Run() override {
    bundle = LoadFromPackage("R", "static+prefab_kingdomstatic_ui");
    for (const char* name :
         {"static+atlas_spritesstatic_alliancesymbols", "static+atlas_spritesstatic_common1s",
          "static+atlas_spritesstatic_common2s", "static+atlas_spritesstatic_flatcoloricons",
          "static+atlas_spritesstatic_kingdomuis", "static+atlas_spritesstatic_ui24bitss",
          "static+uidata_resources_fontstatic"}) {
      // Held until the component goes. A bundle that the package lacks leaves a null entry, which
      // nothing here reads.
      _needed.push_back(LoadFromPackage("R", name));
    }
    if (!bundle) {
      co_return;
    }
    co_await Take("kingdom_gve_banner");
    co_await Take("kingdom_city_banner");
    // The key of the map shares ownership of the asset, so the entry has to go as well as the
    // object, or the asset would still be held at the sweep below. It is found through _inst,
    // hence before the object is destroyed. The entry of kingdom_gve_banner stays.
    std::erase_if(_allCreated, [this](const auto& entry) { return entry.second == _inst; });
    engine::Destroy(_inst);
    co_await ThreeFrames();
    engine::Resources::UnloadUnusedAssets();
    co_await Take("kingdom_city_banner");
  }

  Routine Take(std::string name) {
    const auto request = bundle->LoadAsync(name);
    while (!request->IsDone()) {
      co_await engine::NextFrame();
    }
    _inst = Copy(request->Result());
    if (_inst) {
      AddHandlerSaver(*_inst, request->Result());
    }
  }

  // Wraps the asset in a handle made by hand, as no manager gives one out here. The component on
  // the copy and the key in _allCreated share it, so it lives until both have let go.
  void AddHandlerSaver(SceneObject& instance, const std::shared_ptr<engine::Asset>& asset) {
    const auto handle = std::make_shared<AssetHandle>();
    handle->SetAsset(asset);
    instance.Add<AssetHandleSaver>().AssetHandle = handle;
    _allCreated[handle] = &instance;
  }

  std::vector<std::shared_ptr<AssetBundle>> _needed;
  std::map<std::shared_ptr<AssetHandle>, Ref<SceneObject>> _allCreated;
};

/// Destroys its object as soon as it is there, and sweeps afterwards.
class PrefabReferenceBundleTest : public BundleScene {
 public:
  static void Describe(engine::ComponentDescription<PrefabReferenceBundleTest>& type) {
    type.Field("prefab", &PrefabReferenceBundleTest::_prefab);
  }

 private:
  Routine Run() override {
    co_await Create(_prefab);
    engine::Destroy(_inst);
    co_await ThreeFrames();
    // The manager sweeps before the engine, with frames between, so that what the manager gives up
    // can be free by the time the engine looks for unused assets.
    AssetManager::Instance().UnloadUnused();
    co_await ThreeFrames();
    engine::Resources::UnloadUnusedAssets();
  }

  std::string _prefab;
};

REGISTER_COMPONENT(BundleMultipleLoadTest);
REGISTER_COMPONENT(BundleMultipleLoadTest1);
REGISTER_COMPONENT(BundleUnloadPrefabTest);
REGISTER_COMPONENT(PrefabReferenceBundleTest);
