// Keeps windows over their points in the scene.
#include "game/ui/scene/scene_ui_mediator.h"

#include "engine/camera/camera.h"
#include "engine/ui/canvas.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_scene.h"

void SceneUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  GameFacade::Instance().AddTicker(this);
  const auto place = std::dynamic_pointer_cast<SceneUIParameter>(parameter);
  // Without a parameter of the right type the window stands over the origin of the scene.
  _root = place ? place->mountPoint : engine::Vector3(0);
  _uiCamera = UIManager::Instance().UICamera();
  _combineCanvasFlag = false;
}

void SceneUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  GameFacade::Instance().RemoveTicker(this);
}

/// A window that opens late in a frame would be drawn once in the middle of the screen.
void SceneUIMediator::OnShow() {
  UIMediator::OnShow();
  if (const engine::Camera* camera = GetActiveSceneCamera()) {
    FollowPoint(*camera);
  }
}

void SceneUIMediator::OnFrame() {
  // A window that draws into the canvas of its layer skips the base class's work per frame.
  if (!NeedCombineCanvas()) {
    UIMediator::OnFrame();
  }
}

void SceneUIMediator::OnLateFrame() {
  if (const engine::Camera* camera = GetActiveSceneCamera()) {
    FollowPoint(*camera);
    CombineCanvas();
  }
}

void SceneUIMediator::FollowPoint(const engine::Camera& camera) {
  if (!_uiCamera) {
    return;
  }
  // The viewport is the common ground of both cameras: the scene's camera tells where on the
  // screen the point lies, the interface's camera turns that into its own world. The depth is
  // dropped.
  const engine::Vector3 place = _uiCamera->ViewportToWorld(camera.WorldToViewport(RootPosition()));
  Place().SetPosition({place.x, place.y, 0});
  const auto* city = camera.Object().GetInParents<CityCamera>(true);
  // Only the city's own camera sets the scale; below any other the window keeps the one it has.
  if (city != nullptr && city->EngineCamera() == &camera) {
    // With a normalSize of 4 and a view zoomed out to 8, the window shrinks to half, just as the
    // buildings do.
    const float scale = city->normalSize / camera.orthographicSize;
    Place().SetLocalScale({scale, scale, 1});
  }
}

void SceneUIMediator::CombineCanvas() {
  if (_combineCanvasFlag || !NeedCombineCanvas()) {
    return;
  }
  // Set before the components go, so that this happens once for each opening.
  _combineCanvasFlag = true;
  engine::Destroy(Ref<engine::Component>(Get<engine::TouchRaycaster>()));
  engine::Destroy(Ref<engine::Component>(Get<engine::Canvas>()));
}

void HeadUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  SceneUIMediator::OnOpen(parameter);
  _para = std::dynamic_pointer_cast<HeadUIParameter>(parameter);
}

engine::Camera* CityCameraFinder::Find() {
  // A lookup that found no city leaves the reference empty, so the next call tries again.
  if (!_cityCamera) {
    const CityScene* city = SceneRefer::CityScene();
    _cityCamera = city ? city->EngineCamera() : nullptr;
  }
  return _cityCamera.Get();
}
