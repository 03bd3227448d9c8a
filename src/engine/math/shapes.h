// The few shapes that cameras and rays work with.
#pragma once

#include <array>
#include <optional>

#include "engine/math/vector.h"

namespace engine {

struct Ray {
  Vector3 origin{0};
  Vector3 direction{0, 0, 1};  // of length 1

  Vector3 At(float distance) const { return origin + direction * distance; }
};

/// All points p with dot(normal, p) + distance = 0; the side to which the normal points is the positive one.
struct Plane {
  Vector3 normal{0, 1, 0};
  float distance = 0;

  Plane() = default;
  Plane(Vector3 normal, Vector3 point)
      : normal(glm::normalize(normal)), distance(-glm::dot(this->normal, point)) {}

  float DistanceTo(Vector3 point) const { return glm::dot(normal, point) + distance; }
  /// Where the ray meets the plane; none when it runs alongside or away from it.
  std::optional<float> Raycast(const Ray& ray) const;
  /// Where the ray's whole line meets the plane, before or behind its origin; none when it runs alongside.
  std::optional<Vector3> Cross(const Ray& line) const;
};

/// A box along the axes.
struct Bounds {
  Vector3 center{0};
  Vector3 extents{0};  // half of the size

  static Bounds FromCorners(Vector3 min, Vector3 max) { return {(min + max) / 2.0f, (max - min) / 2.0f}; }
  Vector3 Min() const { return center - extents; }
  Vector3 Max() const { return center + extents; }
  Vector3 Size() const { return extents * 2.0f; }
  bool Contains(Vector3 point) const;
  bool Intersects(const Bounds& other) const;
  void Encapsulate(Vector3 point);
  void Encapsulate(const Bounds& other);
  /// The distance at which the ray enters the box, 0 from inside.
  std::optional<float> Raycast(const Ray& ray) const;
};

/// The box around a box that was moved by a matrix.
Bounds Transformed(const Bounds& bounds, const Matrix& matrix);

/// The sides of what a camera sees, all pointing inwards: left, right, bottom, top, near, far.
using Frustum = std::array<Plane, 6>;
Frustum FrustumOf(const Matrix& viewProjection);
/// False when the box lies wholly outside one of the planes.
bool IsInside(const Frustum& frustum, const Bounds& bounds);

}  // namespace engine
