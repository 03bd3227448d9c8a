#include "game/ui/scene/drag_glide.h"

#include "util/format/math_utils.h"

std::optional<engine::Vector3> DragGlide::Glide(float seconds) {
  if (engine::SqrLength(_velocity) > slidingTolerance) {
    return MathUtils::Dampen(_velocity, damping, strength, seconds);
  }
  StopGlide();
  return std::nullopt;
}
