// Turns the view of the city, or of the kingdom, to what a dialog is about.
#include "game/ui/scene/camera_focus.h"

#include "engine/scene/transform.h"
#include "engine/ui/layout.h"
#include "framework/core/scene_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_scene.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/player/player_module.h"
#include "game/ui/scene/scene_ui_mediator.h"

using engine::Vector3;

namespace {

/// The scene that is shown, if it is of this class.
template <class Scene>
const Scene* Shown() {
  // The cast gives null both for a scene of another class and when there is no current scene, so
  // callers need a single test.
  return dynamic_cast<const Scene*>(SceneManager::Instance().CurrentScene().get());
}

CityCamera* ShownCity() {
  return Shown<CityScene>() ? Shown<CityScene>()->CityCamera() : nullptr;
}
KingdomCamera* ShownKingdom() {
  return Shown<KingdomScene>() ? Shown<KingdomScene>()->KingdomCamera() : nullptr;
}

/// Where on the screen the window's marked part lies.
Vector3 MarkOf(const IFocusable& window) {
  engine::Layout::RebuildMarked();  // a window that has just opened is not laid out yet
  return UIManager::Instance().UICamera()->WorldToViewport(window.ObjInUI()->Place().Position());
}

}  // namespace

void CameraUIMediatorProcessor::PreProcessOnShow(UIMediator& window) {
  // Other kinds of windows leave the view alone: without an open dialog or popup nothing is
  // focused or locked.
  if (!UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup)) {
    return;
  }
  const auto* focusable = dynamic_cast<const IFocusable*>(&window);
  if (auto* city = ShownCity()) {
    Focus(*city, focusable);
  } else if (auto* kingdom = ShownKingdom()) {
    Focus(*kingdom, focusable);
  }
}

// The view goes back only when the last dialog has closed; until then it stays where the first one
// put it. The levels are checked after each close, whether or not the view moves.
void CameraUIMediatorProcessor::PostProcessOnClose(UIMediator& window, const Param&) {
  if (!UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog)) {
    if (auto* city = ShownCity()) {
      Restore(*city, window);
    } else if (auto* kingdom = ShownKingdom()) {
      Restore(*kingdom);
    }
  }
  ModuleRefer::PlayerModule().CheckLordLevelup();
  ModuleRefer::BeastModule().CheckBeastLevelup();
}

void CameraUIMediatorProcessor::Focus(CityCamera& camera, const IFocusable* window) {
  // This comes before the test for a focusable window, since the city is locked below windows that
  // point at nothing, too.
  camera.SetInteractiveState(false);
  // With a null window the exchange is not reached, so the flag stays as it is and Restore has no
  // view to bring back. A second dialog finds the flag set and keeps both the focus and the stored
  // view of the first.
  if (window == nullptr || std::exchange(camera.isFocusMode, true)) {
    return;
  }
  engine::Camera& eye = *camera.EngineCamera();
  const Vector3 position = eye.Place().Position();
  const Vector3 object = window->ObjInScenePosition();
  // KeepView asks whether the tweens are playing, so it has to run before StopGliding.
  KeepView(position, camera.Size());
  // With the flag off, the view to come back to is centred on the object instead of being the one
  // the player left. Restore sets the flag again.
  if (!camera.isFocuseAble) {
    _oldCameraPosition = camera.CorrectTargetPosition({object.x, object.y, position.z});
  }
  StopGliding();
  // The size changes at once and before the miss is measured, because the world point below the
  // mark depends on it.
  camera.SetSize(camera.focusZoom);
  // The miss leads from the object to the world point now below the mark. With the mark at (12, 5)
  // and the object at (10, 4) it is (2, 1), and moving the camera by (-2, -1) brings the object
  // below the mark. The camera keeps its z.
  const Vector3 miss = eye.ViewportToWorld(MarkOf(*window)) - object;
  GlideTo(eye, position - Vector3(engine::Vector2(miss), 0), camera.focusTime);
}

void CameraUIMediatorProcessor::Restore(CityCamera& camera, UIMediator& window) {
  if (dynamic_cast<const SceneUIMediator*>(&window) == nullptr) {
    // The caller has already made sure that no dialog is open, so only a popup can still hold the
    // city locked.
    camera.SetInteractiveState(!UIManager::Instance().HasOpenUIMediator(UIMediatorType::Popup));
  }
  if (!std::exchange(camera.isFocusMode, false)) {
    return;
  }
  StopGliding();
  _oldCameraPosition = camera.CorrectTargetPosition(_oldCameraPosition);  // the screen may have become wider
  // While isBusy is set the position is left alone, even for a window that wants a fast recovery;
  // only the size glides back.
  if (!camera.isBusy && window.IsFastRecoverCamera()) {
    camera.EngineCamera()->Place().SetPosition(_oldCameraPosition);
    camera.SetSize(_oldOrthographicSize);
  } else {
    if (!camera.isBusy) {
      GlideTo(*camera.EngineCamera(), _oldCameraPosition, camera.focusTime);
    }
    GlideToOldSize(camera);
  }
  camera.isBusy = false;
  camera.isFocuseAble = true;
}

void CameraUIMediatorProcessor::Focus(KingdomCamera& camera, const IFocusable* window) {
  if (window == nullptr || std::exchange(camera.isFocusMode, true)) {
    return;
  }
  const engine::Camera& eye = *camera.EngineCamera();
  KeepView(eye.Place().Position(), camera.Size());
  StopGliding();
  camera.SetSize(camera.focusZoom);
  // The mark is turned into a point of the map by the camera's own hit test, after the new size is
  // set. The point looked at then shifts by the miss, at once and without a glide.
  const Vector3 miss =
      camera.GetWorldHitPoint(eye.ViewportToScreen(MarkOf(*window))) - window->ObjInScenePosition();
  camera.LookAt(camera.GetLookAtPosition() - miss);
}

void CameraUIMediatorProcessor::Restore(KingdomCamera& camera) {
  if (!std::exchange(camera.isFocusMode, false)) {
    return;
  }
  // Reads and clears the flag in one step: a busy camera keeps its position this time, but not the
  // next.
  if (!std::exchange(camera.isBusy, false)) {
    GlideTo(*camera.EngineCamera(), _oldCameraPosition, camera.focusTime);
  }
  GlideToOldSize(camera);
}

/// A view that is still on its way back has not been where it is now.
void CameraUIMediatorProcessor::KeepView(Vector3 position, float size) {
  // If the view glides home from x = 8 to x = 3 and a dialog opens at x = 6, then 3 stays the
  // place to return to. Position and size are judged apart, as either can glide without the other.
  _oldCameraPosition = _move.IsPlaying() ? _oldCameraPosition : position;
  _oldOrthographicSize = _zoom.IsPlaying() ? _oldOrthographicSize : size;
}

void CameraUIMediatorProcessor::StopGliding() {
  _move.Stop();
  _zoom.Stop();
}

void CameraUIMediatorProcessor::GlideTo(engine::Camera& eye, Vector3 position, float seconds) {
  _move = engine::TweenPosition(eye.Place(), position, seconds).SetEase(engine::Ease::OutExpo);
}

template <class SceneCamera>
void CameraUIMediatorProcessor::GlideToOldSize(SceneCamera& camera) {
  _zoom = engine::TweenValue(&camera, camera.Size(), _oldOrthographicSize, camera.focusTime,
                             To<&SceneCamera::SetSize>(&camera))
              .SetEase(engine::Ease::OutExpo);
}
