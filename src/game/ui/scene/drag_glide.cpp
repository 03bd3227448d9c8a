#include "game/ui/scene/drag_glide.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/input/touch_clock.h"
#include "engine/time.h"
#include "util/format/math_utils.h"

void DragGlide::FollowDrag(engine::Vector3 way) {
  const double now = engine::TouchClock::Now();
  const std::optional<double> last = _lastStep;
  SetGlideVelocity(way * smoothing);
  if (!engine::Input::IsMouse(0) || engine::Input::FindTouch(0) == nullptr) {
    return;
  }
  _lastStep = now;
  if (last) {  // frames without a step count, too
    _velocity *= std::min(1.0f, engine::Time::UnscaledDelta() / static_cast<float>(now - *last));
  }
}

void DragGlide::SetGlideVelocity(engine::Vector3 velocity) {
  _velocity = velocity;
  _lastStep.reset();
}

std::optional<engine::Vector3> DragGlide::Glide(float seconds) {
  constexpr double Rest = 0.1;
  if (const auto last = std::exchange(_lastStep, std::nullopt);
      last && engine::TouchClock::Now() - *last >= Rest) {
    StopGlide();
  }
  if (engine::SqrLength(_velocity) > slidingTolerance) {
    return MathUtils::Dampen(_velocity, damping, strength, seconds);
  }
  StopGlide();
  return std::nullopt;
}
