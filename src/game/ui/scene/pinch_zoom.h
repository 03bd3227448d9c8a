// PinchZoom: how the size of a scene's view follows a pinch, and springs back into its range afterwards.
#pragma once

#include <optional>

#include "framework/core/gestures/gesture_manager.h"

/// Sizes are half of the height that an orthographic camera sees.
class PinchZoom {
 public:
  float deltaFactor = 10;  // sensitivity
  float minSize;           // at rest
  float maxSize;
  float normalSize = 4;  // at which the interface in the scene has its own size
  float sizeBuffer = 1;  // how far a pinch may go beyond
  float zoomDuration = 0.3f;
  float zoomTolerance = 0.05f;

  PinchZoom(float smallest, float largest) : minSize(smallest), maxSize(largest) {}

  /// The size after one step of a pinch. It ends a spring-back. The wheel stops where fingers go beyond.
  float Pinch(float size, const PinchGesture& gesture);
  /// The fingers are gone.
  void BeginSpringBack(float size);
  bool IsSpringingBack() const { return _zoomTarget.has_value(); }
  /// The size after one frame of the spring-back; none when there is none, or when it has just arrived.
  std::optional<float> SpringBack(float size, float seconds);

  template <class Description>
  static void DescribeZoom(Description& type) {
    type.Field("deltaFactor", &PinchZoom::deltaFactor);
    type.Field("minSize", &PinchZoom::minSize);
    type.Field("maxSize", &PinchZoom::maxSize);
    type.Field("normalSize", &PinchZoom::normalSize);
    type.Field("sizeBuffer", &PinchZoom::sizeBuffer);
    type.Field("zoomDuration", &PinchZoom::zoomDuration);
    type.Field("zoomTolerance", &PinchZoom::zoomTolerance);
  }

 private:
  std::optional<float> _zoomTarget;
  float _zoomVelocity = 0;
};
