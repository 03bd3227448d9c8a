// Sets up the camera of its object.
#include "game/shell/clear_camera.h"

#include "engine/camera/camera.h"
#include "engine/scene/component_type.h"

REGISTER_COMPONENT(ClearCamera);

void ClearCamera::OnAwake() {
  Object().KeepAcrossScenes();
  _instance = this;
  if (auto* camera = Get<engine::Camera>()) {
    // Below the depth 0 of an ordinary camera, so the black is drawn first and the others paint
    // over it.
    camera->depth = -1;
    camera->clear = engine::Camera::Clear::Color;
    camera->background = engine::Color::Black();
  }
}
