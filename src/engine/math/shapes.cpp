// Rays against planes and boxes, and what a camera's matrix encloses.
#include "engine/math/shapes.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include <glm/gtc/matrix_access.hpp>

namespace engine {

// Puts the ray's point into the plane's equation and solves for the distance. From height 10
// straight down to the plane y = 0, approach is -1 and the result -10 / -1 = 10. An origin on the
// plane gives 0, which counts as no hit.
std::optional<float> Plane::Raycast(const Ray& ray) const {
  const float approach = glm::dot(normal, ray.direction);
  if (std::abs(approach) < 1e-7f) {
    return std::nullopt;
  }
  const float distanceAlong = -DistanceTo(ray.origin) / approach;
  return distanceAlong > 0 ? std::optional(distanceAlong) : std::nullopt;
}

std::optional<Vector3> Plane::Cross(const Ray& line) const {
  // Raycast only looks ahead, so the reversed ray finds a crossing behind the origin.
  for (const Ray& half : {line, Ray{line.origin, -line.direction}}) {
    if (const auto distanceAlong = Raycast(half)) {
      return half.At(*distanceAlong);
    }
  }
  return std::nullopt;
}

bool Bounds::Contains(Vector3 point) const {
  const Vector3 offset = glm::abs(point - center);
  return offset.x <= extents.x && offset.y <= extents.y && offset.z <= extents.z;
}

bool Bounds::Intersects(const Bounds& other) const {
  const Vector3 offset = glm::abs(other.center - center);
  const Vector3 reach = extents + other.extents;
  return offset.x <= reach.x && offset.y <= reach.y && offset.z <= reach.z;
}

// Grows the box that is there: a default one is a point at the origin, and that point stays
// enclosed.
void Bounds::Encapsulate(Vector3 point) {
  *this = FromCorners(glm::min(Min(), point), glm::max(Max(), point));
}

void Bounds::Encapsulate(const Bounds& other) {
  *this = FromCorners(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

// Cuts the ray down to the stretch that lies between the box's two faces on every axis; if nothing
// is left, it misses. From z = -5 along z, a box reaching from -1 to 1 gives 4 and 6, so it is
// entered at 4. As enter starts at 0, a box behind the ray ends up with leave below enter.
std::optional<float> Bounds::Raycast(const Ray& ray) const {
  float enter = 0;
  float leave = std::numeric_limits<float>::infinity();
  const Vector3 min = Min();
  const Vector3 max = Max();
  for (int i = 0; i < 3; ++i) {
    // Alongside these faces a division would give infinity or NaN; the ray misses unless its
    // origin lies between them.
    if (std::abs(ray.direction[i]) < 1e-9f) {
      if (ray.origin[i] < min[i] || ray.origin[i] > max[i]) {
        return std::nullopt;
      }
      continue;
    }
    const float a = (min[i] - ray.origin[i]) / ray.direction[i];
    const float b = (max[i] - ray.origin[i]) / ray.direction[i];
    // A negative direction meets the max face first, so a and b may come in either order.
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
  }
  return enter <= leave ? std::optional(enter) : std::nullopt;
}

Bounds Transformed(const Bounds& bounds, const Matrix& matrix) {
  Vector3 extents(0);
  for (int axis = 0; axis < 3; ++axis) {
    // Absolute values add up the farthest reach of the turned edges. A cube with extents of 1,
    // turned by 45 degrees around y, gets about 1.41 in x and z and keeps 1 in y.
    extents += glm::abs(Vector3(matrix[axis])) * bounds.extents[axis];
  }
  return {Vector3(matrix * Vector4(bounds.center, 1)), extents};
}

Frustum FrustumOf(const Matrix& viewProjection) {
  const Vector4 x = glm::row(viewProjection, 0);
  const Vector4 y = glm::row(viewProjection, 1);
  const Vector4 z = glm::row(viewProjection, 2);
  const Vector4 w = glm::row(viewProjection, 3);
  // A visible point has clip coordinates between -w and w, so w + x >= 0 is the left side, and so
  // on. The near side takes depth to start at -w.
  const std::array<Vector4, 6> sides = {w + x, w - x, w + y, w - y, w + z, w - z};
  Frustum frustum;
  for (size_t i = 0; i < sides.size(); ++i) {
    // Scaled to a normal of length 1, so that DistanceTo measures true distances.
    const float length = glm::length(Vector3(sides[i]));
    frustum[i].normal = Vector3(sides[i]) / length;
    frustum[i].distance = sides[i].w / length;
  }
  return frustum;
}

bool IsInside(const Frustum& frustum, const Bounds& bounds) {
  return std::all_of(frustum.begin(), frustum.end(), [&](const Plane& plane) {
    // The dot product is how far the box reaches along the normal, so this tests its innermost
    // corner. A box beyond a corner of the frustum can pass although it is not visible.
    return plane.DistanceTo(bounds.center) + glm::dot(glm::abs(plane.normal), bounds.extents) >= 0;
  });
}

}  // namespace engine
