// What the scenes of figures may set, and their button.
#include "util/devtools/scenes/model_scene.h"

#include "engine/gui/tool_gui.h"
#include "engine/scene/transform.h"
#include "framework/assets/asset_manager.h"

namespace {

/// A template can only name assets whose bundles are loaded while it is read. So this one is read late, and
/// one asset of each such bundle is held.
class SceneOfDownloads : public engine::Component {
 public:
  void OnAwake() override {
    for (const std::string& name : _assets) {
      _held.push_back(AssetManager::Instance().LoadAsset(name));
    }
    engine::Instantiate(*engine::ReadTemplate(_scene, Object().Name()), &Place());
  }

  void OnDestroy() override {
    for (const auto& handle : _held) {
      AssetManager::Instance().UnloadAsset(handle);
    }
  }

  static void Describe(engine::ComponentDescription<SceneOfDownloads>& type) {
    type.Field("assets", &SceneOfDownloads::_assets);
    type.Field("scene", &SceneOfDownloads::_scene);
  }

 private:
  std::vector<std::string> _assets;
  Json _scene;
  std::vector<std::shared_ptr<AssetHandle>> _held;
};

REGISTER_COMPONENT(SceneOfDownloads);

}  // namespace

REGISTER_COMPONENT(TestShareSkeleton);
REGISTER_COMPONENT(TestModel);

void TestShareSkeleton::Describe(engine::ComponentDescription<TestShareSkeleton>& type) {
  type.Field("part", &TestShareSkeleton::_skinnedMeshPart);
  type.Field("root", &TestShareSkeleton::_rootTarget);
}

void TestShareSkeleton::DrawGUI() {
  if (engine::ToolGui::Button("ShareSkeletonWithTarget", {.width = 240, .minHeight = 40}) &&
      _skinnedMeshPart) {
    _skinnedMeshPart->BindSkeleton(_rootTarget.Get());
  }
}

void TestModel::Describe(engine::ComponentDescription<TestModel>& type) {
  type.Field("bigmodel", &TestModel::bigmodel);
  type.Field("midmodel", &TestModel::midmodel);
  type.Field("littlemodel", &TestModel::littlemodel);
  type.Field("vfx", &TestModel::vfx);
  type.Field("bigmodelbone", &TestModel::bigmodelbone);
  type.Message("Generate10BigModels", &TestModel::Generate10BigModels);
}
