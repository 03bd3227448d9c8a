// Builds the UI root.
#include "framework/ui/ui_root.h"

#include "engine/camera/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "framework/ui/look/window_look.h"
#include "framework/ui/ui_manager.h"

namespace Brimwork {
namespace {

engine::SceneObject& AddLayer(const char* name, engine::Transform& root) {
  engine::SceneObject& layer = engine::SceneObject::CreateRect(name, &root);
  layer.SetLayer(UILayer::UI_LAYER);
  engine::RectOf(layer)->Stretch();
  return layer;
}

}  // namespace

Ref<engine::SceneObject> CreateUIRoot() {
  engine::SceneObject& root = engine::SceneObject::CreateRect("UIRoot");
  root.SetTag("UIRoot");
  root.SetLayer(UILayer::UI_LAYER);
  root.KeepAcrossScenes();
  auto& canvas = root.Add<engine::Canvas>();
  root.Add<engine::TouchRaycaster>();
  // Until the game's own root takes over, the UI fits a screen of 1280 x 720.
  auto& scaler = root.Add<engine::CanvasScaler>();
  scaler.uiScaleMode = engine::CanvasScaler::ScaleMode::ScaleWithScreenSize;

  engine::SceneObject& eye = engine::SceneObject::Create("UICamera");
  eye.SetTag("UICamera");
  eye.KeepAcrossScenes();
  auto& camera = eye.Add<engine::Camera>();
  camera.depth = 10;
  camera.layers = 1u << UILayer::UI_LAYER;
  camera.clear = engine::Camera::Clear::Nothing;
  canvas.camera = &camera;

  for (const char* name : {"RootSceneUI", "RootHud", "RootDialog", "RootPopup", "RootTip", "RootTopMostHud",
                           "RootSystemMessage"}) {
    engine::SceneObject& layer = AddLayer(name, root.Place());
    layer.Add<engine::Canvas>().SetOverrideSorting(true);
    layer.Add<engine::TouchRaycaster>();
  }
  engine::SceneObject& block = AddLayer("ZBlock", root.Place());
  // Beside a notch a layer is narrower than the screen, and the dimming is not.
  engine::RectOf(block)->SetOffsets(engine::Vector2(-WindowLook::WidestMargin),
                                    engine::Vector2(WindowLook::WidestMargin));
  // With a canvas of its own it is drawn, and touched, above the other windows of its layer.
  block.Add<engine::Canvas>().SetOverrideSorting(true);
  block.Add<engine::TouchRaycaster>();
  block.Add<engine::Image>().SetColor(WindowLook::DimmingColor);
  block.Add<engine::Button>().transition = engine::Selectable::Transition::None;
  return &root;
}

}  // namespace Brimwork
