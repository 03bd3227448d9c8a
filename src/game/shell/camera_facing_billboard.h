// CameraFacingBillboard: turns its object to the scene's camera, once.
#pragma once

#include "engine/math/vector.h"
#include "framework/core/brim_behaviour.h"

namespace engine {
class Camera;
}

class CameraFacingBillboard : public BrimBehaviour {
 public:
  enum class Axis { up = 0, down = 1, left = 2, right = 3, forward = 4, back = 5 };

  Ref<engine::Camera> referenceCamera;  // where the template names one, the object stays as it was placed
  bool reverseFace = false;
  Axis axis = Axis::up;  // which of the camera's directions is the object's "up"

  static engine::Vector3 GetAxis(Axis axis);

  void OnAwake() override;
  void Release() override {}
  static void Describe(engine::ComponentDescription<CameraFacingBillboard>& type);
};
