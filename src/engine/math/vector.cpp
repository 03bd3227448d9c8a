// Rotations and damping.
#include "engine/math/vector.h"

#include <algorithm>
#include <cmath>

namespace engine {

Quaternion Euler(Vector3 degrees) {
  // Quaternions hold the sine and cosine of half the angle. The product applies its rightmost
  // factor first, hence z, x, y.
  const Vector3 half = degrees * (DegreesToRadians / 2);
  const Quaternion x(std::cos(half.x), std::sin(half.x), 0, 0);
  const Quaternion y(std::cos(half.y), 0, std::sin(half.y), 0);
  const Quaternion z(std::cos(half.z), 0, 0, std::sin(half.z));
  return y * x * z;
}

Vector3 EulerAngles(Quaternion rotation) {
  const glm::mat3 m = glm::mat3_cast(rotation);  // m[column][row]
  // In the matrix of y * x * z this element is minus the sine of x. Rounding can push it just past
  // 1, where asin would give NaN.
  const float sineOfX = std::clamp(-m[2][1], -1.0f, 1.0f);
  Vector3 angles;
  angles.x = std::asin(sineOfX);
  if (std::abs(sineOfX) < 0.9999995f) {
    angles.y = std::atan2(m[2][0], m[2][2]);
    angles.z = std::atan2(m[0][1], m[1][1]);
  } else {  // looking straight up or down, turns around y and z are the same
    angles.y = std::atan2(-m[0][2], m[0][0]);
    angles.z = 0;
  }
  angles /= DegreesToRadians;
  for (int i = 0; i < 3; ++i) {
    angles[i] = angles[i] < 0 ? angles[i] + 360 : angles[i];
    // A tiny negative angle plus 360 rounds to 360 itself, which lies outside the range.
    angles[i] = angles[i] >= 360 ? 0 : angles[i];
  }
  return angles;
}

Quaternion LookRotation(Vector3 direction, Vector3 upwards) {
  if (glm::dot(direction, direction) < 1e-12f) {
    return noRotation;
  }
  const Vector3 z = glm::normalize(direction);
  Vector3 x = glm::cross(upwards, z);
  // Also catches an `upwards` without length. The replacement must not be parallel to z: up,
  // unless z is itself nearly vertical, then forward.
  if (glm::dot(x, x) < 1e-10f) {  // the direction is up itself
    x = glm::cross(std::abs(z.y) < 0.9f ? up : forward, z);
  }
  x = glm::normalize(x);
  // The columns are where the three axes end up; z cross x gives the y that completes a
  // left-handed set here.
  return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

float Angle(Vector3 a, Vector3 b) {
  // Rounding can take the quotient past 1, so it is clamped for acos. A vector without length
  // gives 0.
  const float lengths = std::sqrt(glm::dot(a, a) * glm::dot(b, b));
  return lengths < 1e-15f ? 0
                          : std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)) / DegreesToRadians;
}

bool IsNearlyEqual(Vector3 a, Vector3 b) {
  const Vector3 difference = a - b;
  // Compares squares: the limit is a distance of 0.00001.
  return glm::dot(difference, difference) < 1e-10f;
}

float Lerp(float from, float to, float share) {
  return from + (to - from) * std::clamp(share, 0.0f, 1.0f);
}
Vector3 Lerp(Vector3 from, Vector3 to, float share) {
  return from + (to - from) * std::clamp(share, 0.0f, 1.0f);
}

float MoveTowards(float from, float to, float step) {
  // Lands on the target itself once the step covers the rest, so it doesn't swing around it. From
  // 3 to 1 by 0.5 gives 2.5.
  return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}

Vector3 MoveTowards(Vector3 from, Vector3 to, float step) {
  const Vector3 way = to - from;
  const float length = std::sqrt(glm::dot(way, way));
  return length <= step || length == 0 ? to : from + way * (step / length);
}

// Solves a critically damped spring for one step: `time` sets its stiffness, and `velocity` must
// be kept by the caller for each followed value.
Vector3 SmoothDamp(Vector3 current, Vector3 target, Vector3& velocity, float time, float delta,
                   float maxSpeed) {
  // When no time passes, the velocity stays as it is for the next call.
  if (delta <= 0) {
    return current;
  }
  time = std::max(0.0001f, time);
  const float omega = 2 / time;
  const float x = omega * delta;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // near to exp(-x)
  Vector3 change = current - target;
  // Limits the speed by chasing a nearer point. With maxSpeed 10 and time 0.5 the limit is 5, so a
  // target 20 away pulls as if it were 5 away.
  const float limit = maxSpeed * time;
  const float length = std::sqrt(glm::dot(change, change));
  if (length > limit) {
    change *= limit / length;
  }
  const Vector3 reachable = current - change;
  const Vector3 pull = (velocity + omega * change) * delta;
  velocity = (velocity - omega * pull) * decay;
  const Vector3 result = reachable + (change + pull) * decay;
  // Measured against the real target, not the nearer point. Zeroing the velocity keeps the next
  // call from carrying on past it.
  if (glm::dot(target - current, result - target) > 0) {  // it would run past the target
    velocity = Vector3(0);
    return target;
  }
  return result;
}

float SmoothDamp(float current, float target, float& velocity, float time, float delta, float maxSpeed) {
  // Runs the vector version along x alone, so both follow the same rules.
  Vector3 velocities(velocity, 0, 0);
  const Vector3 result =
      SmoothDamp(Vector3(current, 0, 0), Vector3(target, 0, 0), velocities, time, delta, maxSpeed);
  velocity = velocities.x;
  return result.x;
}

}  // namespace engine
