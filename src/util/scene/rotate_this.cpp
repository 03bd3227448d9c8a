// Turns an object a little further each frame.
#include "util/scene/rotate_this.h"

#include "engine/scene/component_type.h"
#include "engine/time.h"

// Turns an object by its speeds and the frame's length while isPlay is set, and can put it back to
// its first rotation. OnBegin stores that rotation for OnEnable.
REGISTER_COMPONENT(RotateThis);

void RotateThis::Describe(engine::ComponentDescription<RotateThis>& type) {
  type.Field("rotationSpeedX", &RotateThis::rotationSpeedX);
  type.Field("rotationSpeedY", &RotateThis::rotationSpeedY);
  type.Field("rotationSpeedZ", &RotateThis::rotationSpeedZ);
  type.Field("rotationDirectionClockWise", &RotateThis::rotationDirectionClockWise);
  type.Field("isPlay", &RotateThis::isPlay);
  type.Field("resetAngle", &RotateThis::resetAngle);
}

void RotateThis::OnEnable() {
  // Before OnBegin has run there is no stored angle, and the rotation stays.
  if (resetAngle && origLocalAngle) {
    Place().SetLocalRotation(*origLocalAngle);
  }
}

void RotateThis::OnFrame() {
  if (isPlay) {
    const engine::Vector3 speed(rotationSpeedX, rotationSpeedY, rotationSpeedZ);
    // At 90 degrees per second, a frame of 0.02 seconds adds 1.8 degrees.
    const engine::Vector3 degrees = (rotationDirectionClockWise ? -speed : speed) * engine::Time::Delta();
    Place().SetLocalRotation(Place().LocalRotation() * engine::Quaternion(glm::radians(degrees)));
  }
}
