// What the scenes of figures may set, and their button.
#include "util/devtools/scenes/model_scene.h"

#include "engine/gui/tool_gui.h"
#include "engine/scene/transform.h"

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
