// Interpolation on the sphere.
#include "engine/math/slerp.h"

#include <algorithm>
#include <cmath>

namespace engine {

Vector3 Slerp(Vector3 from, Vector3 to, float share) {
  share = std::clamp(share, 0.0f, 1.0f);
  const float fromLength = glm::length(from);
  const float toLength = glm::length(to);
  const Vector3 start = Normalized(from);
  const Vector3 end = Normalized(to);
  const float angle = std::acos(std::clamp(glm::dot(start, end), -1.0f, 1.0f));
  // With hardly any angle or no direction, there is no reliable side to turn to, so a straight
  // line serves.
  if (start == Vector3(0) || end == Vector3(0) || angle < 1e-4f) {
    return Lerp(from, to, share);
  }
  // The part of end at right angles to start; both together span the plane of the turn.
  Vector3 side = Normalized(end - start * glm::dot(start, end));
  if (side == Vector3(0)) {
    // Opposite directions leave no side. A horizontal one is taken, or right when start is itself
    // vertical.
    const Vector3 aside = glm::cross(up, start);
    side = Normalized(SqrLength(aside) > 1e-6f ? aside : right);
  }
  return (start * std::cos(angle * share) + side * std::sin(angle * share)) *
         Lerp(fromLength, toLength, share);
}

}  // namespace engine
