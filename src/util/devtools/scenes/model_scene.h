// The development scenes of figures: a part that takes over a skeleton, and models of several sizes.
#pragma once

#include "util/devtools/scenes/tool_panel.h"
#include "util/skeleton/share_skeleton.h"

/// Puts a part on a figure at the press of a button.
class TestShareSkeleton : public ToolPanel {
 public:
  static void Describe(engine::ComponentDescription<TestShareSkeleton>& type);

 private:
  void DrawGUI() override;

  Ref<CharacterCustomization> _skinnedMeshPart;
  Ref<engine::Transform> _rootTarget;
};

/// The place for helpers of the development scenes; so far they need none.
class TestUtils {};

/// Holds the models that a scene is tried with.
class TestModel : public engine::Component {
 public:
  Ref<engine::SceneObject> bigmodel, midmodel, littlemodel, vfx, bigmodelbone;

  /// Scenes may bind a button to it; it makes nothing.
  void Generate10BigModels() {}
  static void Describe(engine::ComponentDescription<TestModel>& type);
};
