// Previews: loading a model and its parts, turning it, and recolouring it.
#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/camera/camera.h"
#include "engine/scene/layers.h"
#include "game/ui/preview/customization_material_utils.h"
#include "game/ui/preview/drag_model_preview.h"
#include "support/asset_world.h"
#include "support/small_model.h"
#include "util/skeleton/share_skeleton.h"

namespace {

// Loads models into a preview below a view and follows them from the request to the finished
// figure: which of several models shows, what the callbacks get, where parts and layers end up,
// and how dragging turns the root. Loading takes frames, so most checks wait for Has3DModel first.
// The last two tests stand apart: one looks at the scale of a skeleton preview, the other
// recolours renderers that are made by hand.
class Previews : public testing::Test {
 protected:
  Previews() {
    world.AddBundle("static+cast", {{"hunter.glb", SmallModel().Bytes()},
                                    {"grazer.glb", SmallModel().Bytes()},
                                    {"armour.glb", SmallModel::Part().Bytes()}});
    world.Start();
  }
  void ShowHunter() {
    preview.SetModel("Prefab/Hero/hunter");
    // A failed ASSERT leaves only this function, so the calling test would go on without a model.
    ASSERT_TRUE(world.FramesUntil([&] { return preview.Has3DModel(); }));
  }
  // GetRoot is used without a check, so a model should be showing before this is called.
  float Yaw() const { return preview.GetRoot()->LocalEulerAngles().y; }

  AssetWorld world;
  engine::SceneObject& view = engine::SceneObject::CreateRect("view");
  CustomizationPreview& preview =
      engine::SceneObject::CreateRect("preview", &view.Place()).Add<CustomizationPreview>();
};

TEST_F(Previews, OfTwoQuickModelsOnlyTheSecondShows) {
  std::vector<std::string> arrived;
  const auto note = [&](engine::SceneObject* model) { arrived.push_back(model->Name()); };
  preview.m_StartOffset = 90;
  preview.SetModel("hunter", {}, {1, 1, 1}, note);
  // This comes before the first model has arrived, which must then neither show nor reach its
  // callback.
  preview.SetModel("grazer", {0, -4, 0}, {2, 2, 2}, note);
  ASSERT_TRUE(world.FramesUntil([&] { return preview.Has3DModel(); }));
  // A few more frames give the first model time to turn up late.
  world.Frames(3);
  EXPECT_THAT(arrived, testing::ElementsAre("grazer"));
  EXPECT_EQ(preview.Place().ChildCount(), 1u);
  const engine::Transform& weapon = *preview.GetRoot()->Find("hips/head/weapon");
  // One position tests the offset, the doubled scale and the turn by 90 degrees together.
  EXPECT_TRUE(engine::IsNearlyEqual(weapon.Position(), {0, -2, 2}));
  EXPECT_EQ(weapon.Object().Layer(), engine::LayerUI3D);
}

TEST_F(Previews, APartThatWaitedForTheModelFollowsItsBonesAndGoesWithIt) {
  Ref<engine::SceneObject> part;
  preview.OnCustomizationCreated = [&](engine::SceneObject* created) { part = created; };
  preview.SetModel("hunter", {3, 0, 0});
  // The model is not there yet, so the part has to wait for bones to attach to.
  preview.AddCustomization("armour");
  ASSERT_TRUE(world.FramesUntil([&] { return preview.GetCustomizations().size() == 1; }));
  preview.GetRoot()->Get<engine::Animator>()->Play("bow");
  // The bones must have moved before the meshes are compared; at rest a part that ignores them
  // could match as well.
  world.Frames(20);
  EXPECT_EQ(part->GetInChildren<engine::MeshRenderer>()->WorldVertices(),
            preview.GetRoot()->Object().GetInChildren<engine::MeshRenderer>()->WorldVertices());

  // Releasing while this second part is still loading must also keep it from appearing afterwards.
  preview.AddCustomization("armour");
  preview.Release();
  world.Frames(5);
  EXPECT_EQ(preview.Place().ChildCount(), 0u);
  EXPECT_THAT(preview.GetCustomizations(), testing::IsEmpty());
}

TEST_F(Previews, AHiddenOneGetsItsModelToo) {
  Ref<engine::SceneObject> model;
  // The preview is below this view and so is inactive too; loading cannot rely on its being
  // updated.
  view.SetActive(false);
  preview.SetModel("hunter", {}, {1, 1, 1}, [&](engine::SceneObject* arrived) { model = arrived; });
  ASSERT_TRUE(world.FramesUntil([&] { return preview.Has3DModel(); }));
  EXPECT_TRUE(model);
}

TEST_F(Previews, AModelThatIsMissingOrCannotBeSetUpDoesNotShow) {
  // A missing model does not call back at all, unlike the create helper, which answers with null.
  preview.SetModel("nobody", {}, {1, 1, 1}, [](engine::SceneObject*) { ADD_FAILURE(); });
  world.Frames(5);
  // An exception from the callback is logged and the model is taken away again, so no half
  // prepared figure stays in the preview.
  preview.SetModel("hunter", {}, {1, 1, 1},
                   [](engine::SceneObject*) { throw std::runtime_error("no animator"); });
  ASSERT_TRUE(world.FramesUntil([&] { return world.log.Count("no animator") == 1; }));
  world.Frames(1);
  EXPECT_FALSE(preview.Has3DModel());
  EXPECT_EQ(preview.Place().ChildCount(), 0u);
}

TEST_F(Previews, AHerosShadowMapGoesToTheLowestLayerOfItsCamera) {
  // The mask sets bits 12 and 13, and the map gets the lower of the two, while the model keeps its
  // usual layer.
  engine::SceneObject::CreateRect("HeroCameraShadow", &preview.Place()).Add<engine::Camera>().layers = 0b11
                                                                                                       << 12;
  const engine::SceneObject& map = engine::SceneObject::CreateRect("ShadowMap", &preview.Place());
  ShowHunter();
  EXPECT_EQ(map.Layer(), 12);
  EXPECT_EQ(preview.GetRoot()->Object().Layer(), engine::LayerUI3D);
}

TEST_F(Previews, DraggingTurnsByOneDegreeForEachPixelSideways) {
  preview.m_StartOffset = 180;
  ShowHunter();
  auto& drag = view.Add<DragModelPreview>();
  engine::PointerEvent finger;
  const auto moveTo = [&](float x, float y) {
    finger.position = {x, y};
    drag.OnDrag(finger);
  };
  drag.OnPointerDown(finger);
  moveTo(0, 40);
  EXPECT_TRUE(drag.Dragging());
  EXPECT_NEAR(Yaw(), 180, 0.01);
  // Moving 30 to the right takes 30 degrees off: 180 becomes 150. The 40 upwards before it started
  // the drag but turned nothing.
  moveTo(30, 40);
  EXPECT_NEAR(Yaw(), 150, 0.01);
  drag.OnPointerUp(finger);
  drag.enableDragging = false;
  // With dragging enabled these 60 pixels would turn the model on to 90.
  moveTo(90, 40);
  EXPECT_FALSE(drag.Dragging());
  EXPECT_NEAR(Yaw(), 150, 0.01);
}

TEST_F(Previews, ASkeletonPreviewUndoesTheScaleAroundItOnce) {
  auto& hero = engine::SceneObject::CreateRect("hero", &view.Place()).Add<SkeletonPreview>();
  // The inverse of 0.01 is 100. A scale of 0 has no inverse, so z stays at 1.
  view.Place().SetLocalScale({0.01f, 0.01f, 0});
  hero.fixScale = true;
  world.Frames(1);
  // The scale around it changes back, but the correction was made once and is not worked out
  // again.
  view.Place().SetLocalScale({1, 1, 1});
  world.Frames(1);
  EXPECT_EQ(hero.Place().LocalScale(), engine::Vector3(100, 100, 1));
}

TEST_F(Previews, RenderersAreRecolouredByTheEndOfTheirNameOrByTheDummyPoint) {
  // The new colours have three channels only, so the alpha of 0.5 must be carried over from the
  // material.
  const engine::Color before(1, 1, 1, 0.5f), red(1, 0, 0, 0.5f), blue(0, 0, 1, 0.5f);
  const CustomizationMaterialUtils::Colors colors{{"_skin", {255, 0, 0}}, {"dummy_0", {0, 0, 255}}};
  // The ending counts from the last underscore and needs something before it, so a_b_skin matches
  // and _skin does not. A dummy point, where given, decides alone: dummy_0 gives blue in spite of
  // the name, and dummy_1 has no entry and changes nothing.
  const struct {
    const char *name, *dummyPoint, *property;
    engine::Color expected;
  } cases[] = {{"a_b_skin", "", "_Color", red},        {"a_skin", "", "_TintColor", red},
               {"_skin", "", "_Color", before},        {"a_cloth", "", "_Color", before},
               {"a_skin", "", "_Glow", before},        {"a_skin", "dummy_0", "_Color", blue},
               {"a_skin", "dummy_1", "_Color", before}};
  for (const auto& [name, dummyPoint, property, expected] : cases) {
    const auto shared = std::make_shared<engine::Material>();
    shared->SetColor(property, before);
    engine::SceneObject& part = engine::SceneObject::Create("part");
    part.Add<CharacterCustomization>().dummyPoint = dummyPoint;
    auto& renderer = engine::SceneObject::CreateRect(name, &part.Place()).Add<engine::MeshRenderer>();
    renderer.SetMaterial(shared);
    // Hidden renderers must be found and recoloured too.
    renderer.Object().SetActive(false);
    CustomizationMaterialUtils::ReplaceColor(part, colors);
    EXPECT_EQ(renderer.SharedMaterial()->GetColor(property), expected) << name << ' ' << dummyPoint;
    // The renderer has to get a material of its own, because others may use the shared one.
    EXPECT_EQ(shared->GetColor(property), before);
  }
}

}  // namespace
