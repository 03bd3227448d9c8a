// Vectors and rotations. Left-handed: x right, y up, z away from the viewer. Angles are degrees.
#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix = glm::mat4;

inline constexpr float DegreesToRadians = 0.017453292f;
inline const Quaternion noRotation(1, 0, 0, 0);
inline constexpr Vector3 up(0, 1, 0);
inline constexpr Vector3 forward(0, 0, 1);
inline constexpr Vector3 right(1, 0, 0);

/// The rotation by these angles: first around z, then around x, then around y.
Quaternion Euler(Vector3 degrees);
/// The angles of a rotation, each in [0, 360).
Vector3 EulerAngles(Quaternion rotation);
/// Turns z towards a direction and keeps y as near to `upwards` as it can. No rotation for a direction
/// without length.
Quaternion LookRotation(Vector3 direction, Vector3 upwards = up);
/// Of length 1; zero for a vector too short to have a direction.
inline Vector3 Normalized(Vector3 vector) {
  const float length = glm::length(vector);
  return length > 1e-5f ? vector / length : Vector3(0);
}
/// Without its height.
inline Vector3 Flat(Vector3 vector) {
  return {vector.x, 0, vector.z};
}
inline float SqrLength(Vector3 vector) {
  return glm::dot(vector, vector);
}

/// The angle between two directions, 0 to 180.
float Angle(Vector3 a, Vector3 b);
/// True for vectors so near to each other that no drawing would tell them apart.
bool IsNearlyEqual(Vector3 a, Vector3 b);

/// `share` is held to 0..1.
float Lerp(float from, float to, float share);
Vector3 Lerp(Vector3 from, Vector3 to, float share);
float MoveTowards(float from, float to, float step);
Vector3 MoveTowards(Vector3 from, Vector3 to, float step);

/// Follows a target like a spring that never overshoots. `velocity` carries the state from one call to the
/// next.
float SmoothDamp(float current, float target, float& velocity, float time, float delta,
                 float maxSpeed = 1e30f);
Vector3 SmoothDamp(Vector3 current, Vector3 target, Vector3& velocity, float time, float delta,
                   float maxSpeed = 1e30f);

}  // namespace engine
