// RotateThis: spins its object while it is playing.
#pragma once

#include <optional>

#include "engine/scene/component.h"
#include "engine/scene/transform.h"

class RotateThis : public engine::Component {
 public:
  // Degrees per second about the object's own axes.
  float rotationSpeedX = 90;
  float rotationSpeedY = 0;
  float rotationSpeedZ = 0;
  bool rotationDirectionClockWise = false;
  bool isPlay = false;
  bool resetAngle = false;  // whenever the object is enabled again

  void PlayRotate() { isPlay = true; }
  void StopRotate() { isPlay = false; }

  void OnBegin() override { origLocalAngle = Place().LocalRotation(); }
  void OnEnable() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<RotateThis>& type);

 private:
  std::optional<engine::Quaternion> origLocalAngle;
};
