// The easing curves, each written as its way in; the ways out and in-out follow by mirroring.
#include "engine/animation/easing.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

using Curve = float (*)(float);

// Turns a share of time into an eased share of the way. Evaluate settles both ends itself, then
// picks one of the way-in curves, either plain or mirrored by Out or InOut.
float Sine(float t) {
  return 1 - std::cos(t * std::numbers::pi_v<float> / 2);
}
float Quad(float t) {
  return t * t;
}
float Cubic(float t) {
  return t * t * t;
}
float Expo(float t) {
  // exp2(-10) is about 0.001, so the start needs its own exact 0.
  return t <= 0 ? 0 : std::exp2(10 * (t - 1));
}
float Back(float t) {
  constexpr float overshoot = 1.70158f;
  // Negative until t is about 0.63, so the way in first runs behind the start, and the mirrored
  // way out overshoots 1.
  return t * t * ((overshoot + 1) * t - overshoot);
}

float Out(Curve curve, float t) {
  return 1 - curve(1 - t);
}
float InOut(Curve curve, float t) {
  // Each half runs the curve at double speed and half height: Quad at 0.75 gives 1 - 0.25 / 2 =
  // 0.875.
  return t < 0.5f ? curve(2 * t) / 2 : 1 - curve(2 - 2 * t) / 2;
}

}  // namespace

float Evaluate(Ease ease, float time) {
  if (time <= 0 || time >= 1) {
    return time <= 0 ? 0.0f : 1.0f;
  }
  switch (ease) {
    case Ease::Linear:
      return time;
    case Ease::InSine:
      return Sine(time);
    case Ease::OutSine:
      return Out(Sine, time);
    case Ease::InOutSine:
      return InOut(Sine, time);
    case Ease::InQuad:
      return Quad(time);
    case Ease::OutQuad:
      return Out(Quad, time);
    case Ease::InOutQuad:
      return InOut(Quad, time);
    case Ease::InCubic:
      return Cubic(time);
    case Ease::OutCubic:
      return Out(Cubic, time);
    case Ease::InOutCubic:
      return InOut(Cubic, time);
    case Ease::InExpo:
      return Expo(time);
    case Ease::OutExpo:
      return Out(Expo, time);
    case Ease::InOutExpo:
      return InOut(Expo, time);
    case Ease::InBack:
      return Back(time);
    case Ease::OutBack:
      return Out(Back, time);
    case Ease::InOutBack:
      return InOut(Back, time);
  }
  return time;
}

Ease EaseOf(std::string_view name) {
  static constexpr std::string_view names[] = {
      "Linear",   "InSine",     "OutSine", "InOutSine", "InQuad",    "OutQuad", "InOutQuad", "InCubic",
      "OutCubic", "InOutCubic", "InExpo",  "OutExpo",   "InOutExpo", "InBack",  "OutBack",   "InOutBack"};
  const auto found = std::find(std::begin(names), std::end(names), name);
  // The index becomes the enum value, so the names must stay in the order of Ease.
  return found == std::end(names) ? Ease::Linear : static_cast<Ease>(found - std::begin(names));
}

}  // namespace engine
