// Takes the camera's rotation.
#include "game/shell/camera_facing_billboard.h"

#include "engine/camera/camera.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

REGISTER_COMPONENT(CameraFacingBillboard);

void CameraFacingBillboard::Describe(engine::ComponentDescription<CameraFacingBillboard>& type) {
  type.Field("referenceCamera", &CameraFacingBillboard::referenceCamera);
  type.Field("reverseFace", &CameraFacingBillboard::reverseFace);
  type.Field("axis", &CameraFacingBillboard::axis);
}

engine::Vector3 CameraFacingBillboard::GetAxis(Axis axis) {
  switch (axis) {
    case Axis::down:
      return -engine::up;
    case Axis::left:
      return -engine::right;
    case Axis::right:
      return engine::right;
    case Axis::forward:
      return engine::forward;
    case Axis::back:
      return -engine::forward;
    // Covers Axis::up and any value outside the enum, so there is always a direction of length
    // one.
    default:
      return engine::up;
  }
}

void CameraFacingBillboard::OnAwake() {
  // A camera named in the template ends the work here, before any rotation is set.
  if (referenceCamera) {
    return;
  }
  const auto eye = engine::FindByTag("SceneCamera");
  referenceCamera = eye ? eye->Get<engine::Camera>() : nullptr;
  if (referenceCamera) {
    const engine::Quaternion view = referenceCamera->Place().Rotation();
    const engine::Vector3 facing = reverseFace ? engine::forward : -engine::forward;
    // Both directions are turned by the camera's rotation, and its position isn't used, so objects
    // side by side stand parallel. Without reverseFace the object's forward runs against the
    // camera's view. Without a camera the rotation stays as it was.
    Place().SetRotation(engine::LookRotation(view * facing, view * GetAxis(axis)));
  }
}
