// The arithmetic of a pinch and of its spring.
#include "game/ui/scene/pinch_zoom.h"

#include <algorithm>
#include <cmath>

#include "engine/math/vector.h"
#include "engine/screen.h"

float PinchZoom::Pinch(float size, const PinchGesture& gesture) {
  constexpr float WayOfNotch = 0.12f;  // from far to near
  _zoomTarget.reset();
  if (gesture.wheel != 0) {
    // The bounds widen to take in the present size, so a notch during a spring-back does not jump.
    // With a maximum of 8, a size of 8.5 may stay or shrink, but not grow.
    return std::clamp(size - gesture.wheel * WayOfNotch * (maxSize - minSize), std::min(size, minSize),
                      std::max(size, maxSize));
  }
  const float diagonal =
      std::hypot(static_cast<float>(engine::Screen::Width()), static_cast<float>(engine::Screen::Height()));
  // The diagonal makes the pinch independent of resolution: with a factor of 10, a tenth of the
  // diagonal covers the whole range.
  return std::clamp(size - gesture.delta * deltaFactor / diagonal * (maxSize - minSize), minSize - sizeBuffer,
                    maxSize + sizeBuffer);
}

void PinchZoom::BeginSpringBack(float size) {
  _zoomTarget = std::clamp(size, minSize, maxSize);
  _zoomVelocity = 0;
}

std::optional<float> PinchZoom::SpringBack(float size, float seconds) {
  // Arrival is tested before the step, so the size may rest up to zoomTolerance beside the target.
  if (_zoomTarget && std::abs(size - *_zoomTarget) < zoomTolerance) _zoomTarget.reset();
  if (!_zoomTarget) return std::nullopt;
  return engine::SmoothDamp(size, *_zoomTarget, _zoomVelocity, zoomDuration, seconds, maxSize - minSize);
}
