#include "game/ui/scene/drag_glide.h"

#include <algorithm>

#include "engine/camera/camera.h"
#include "engine/input/input.h"
#include "engine/input/touch_clock.h"
#include "engine/time.h"
#include "engine/ui/quick_taps.h"
#include "util/format/math_utils.h"

namespace {

/// Null while its button is up.
const engine::Touch* PressedMouse() {
  const engine::Touch* touch = engine::Input::IsMouse(0) ? engine::Input::FindTouch(0) : nullptr;
  return touch && touch->IsDown() ? touch : nullptr;
}

}  // namespace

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

std::optional<engine::Vector3> DragGlide::Glide(float seconds, engine::Vector3 middle) {
  constexpr double Rest = 0.1;
  const std::optional<double> last = std::exchange(_lastStep, std::nullopt);
  if (PressedMouse() || (last && engine::TouchClock::Now() - *last >= Rest)) {
    StopGlide();
  }
  if (engine::SqrLength(_velocity) > slidingTolerance) {
    _lastGlide = {engine::Time::FrameCount(), seconds, middle};
    return MathUtils::Dampen(_velocity, damping, strength, seconds);
  }
  StopGlide();
  return std::nullopt;
}

/// The way that is seen counts: at an edge the view may stand still long before its glide ends.
void DragGlide::CatchGlide(const engine::Camera* view) const {
  constexpr float Resting = 0.15f;  // heights of the screen in a second: whoever clicks hits what he sees
  const engine::Touch* mouse = PressedMouse();
  const bool isGliding = _lastGlide.frame == engine::Time::FrameCount() - 1;
  if (!view || !isGliding || !mouse || mouse->phase != engine::Touch::Phase::Began) {
    return;
  }
  const engine::Vector2 way = engine::Vector2(view->WorldToViewport(_lastGlide.middle)) - 0.5f;
  if (glm::length(way * engine::Vector2(view->Aspect(), 1)) > Resting * _lastGlide.seconds) {
    engine::QuickTaps::MakeStray(mouse->id);
  }
}
