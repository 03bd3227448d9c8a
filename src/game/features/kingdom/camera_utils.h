// CameraUtils: what a camera sees, as shapes in the scene.
#pragma once

#include "game/features/kingdom/map_utils.h"

namespace engine {
class Camera;
}

namespace CameraUtils {

/// The box around what is seen between two distances.
AABB CalculateFrustomWorldAABB(const engine::Camera& camera, float nearClipPlane, float farClipPlane);
bool IntersectFrustum(const AABB& boundingBox, const engine::Camera& camera, float nearClipPlane,
                      float farClipPlane);

}  // namespace CameraUtils
