// CameraUtils: what a camera sees, as shapes in the scene.
#pragma once

#include <array>
#include <optional>

#include "game/features/kingdom/map_utils.h"

namespace engine {
class Camera;
}

namespace CameraUtils {

inline constexpr size_t FACE_CORNER_COUNT = 4;
inline constexpr size_t BOX_PLANE_COUNT = 6;

/// Lower left, upper left, upper right and lower right corner of what is seen at that distance.
std::array<engine::Vector3, FACE_CORNER_COUNT> CalculateFrustumWorldCorners(const engine::Camera& camera,
                                                                            float depth);
/// Left, right, bottom, top, near and far side, all facing inwards.
std::array<engine::Plane, BOX_PLANE_COUNT> CalculateFrustumWorldPlanes(const engine::Camera& camera);
/// The box around what is seen between two distances.
AABB CalculateFrustomWorldAABB(const engine::Camera& camera, float nearClipPlane, float farClipPlane);

bool IntersectFrustum(const AABB& boundingBox, const engine::Camera& camera, float nearClipPlane,
                      float farClipPlane);
/// The same for many boxes, with the camera's box and planes at hand.
bool IntersectFrustum(const AABB& aabb, const AABB& frustumAABB, const engine::Frustum& frustumPlanes);

/// The place on a plane that is seen at a point of the screen.
std::optional<engine::Vector3> HitPoint(const engine::Camera& camera, const engine::Plane& plane,
                                        engine::Vector2 screenPosition);

}  // namespace CameraUtils
