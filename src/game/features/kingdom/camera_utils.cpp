// Frustums and rays of the maps' cameras.
#include "game/features/kingdom/camera_utils.h"

#include "engine/camera/camera.h"

using engine::Vector3;

// Describes what a camera sees as corners, planes and an upright box, and tests other boxes
// against it. The corners at two depths make the box, and the box and planes together decide
// whether something is in view. HitPoint goes the other way, from a point on the screen to a place
// on a plane.
std::array<Vector3, 4> CameraUtils::CalculateFrustumWorldCorners(const engine::Camera& camera, float depth) {
  return camera.Corners(depth);
}

engine::Frustum CameraUtils::CalculateFrustumWorldPlanes(const engine::Camera& camera) {
  return camera.FrustumPlanes();
}

AABB CameraUtils::CalculateFrustomWorldAABB(const engine::Camera& camera, float nearClipPlane,
                                            float farClipPlane) {
  constexpr float Largest = std::numeric_limits<float>::max();
  // Starts inside out so that the first corner replaces both bounds: for x = 5, min and max both
  // become 5.
  AABB box{Vector3(Largest), Vector3(-Largest)};
  for (const float depth : {nearClipPlane, farClipPlane}) {
    for (const Vector3& corner : CalculateFrustumWorldCorners(camera, depth)) {
      box = {glm::min(box.min, corner), glm::max(box.max, corner)};
    }
  }
  return box;
}

bool CameraUtils::IntersectFrustum(const AABB& boundingBox, const engine::Camera& camera, float nearClipPlane,
                                   float farClipPlane) {
  return IntersectFrustum(boundingBox, CalculateFrustomWorldAABB(camera, nearClipPlane, farClipPlane),
                          CalculateFrustumWorldPlanes(camera));
}

bool CameraUtils::IntersectFrustum(const AABB& aabb, const AABB& frustumAABB,
                                   const engine::Frustum& frustumPlanes) {
  // The cheap box test comes first. A box in a corner of the upright box can still lie outside the
  // slanted sides, which the planes find out.
  return frustumAABB.Intersects(aabb) && engine::IsInside(frustumPlanes, aabb.ToBounds());
}

std::optional<Vector3> CameraUtils::HitPoint(const engine::Camera& camera, const engine::Plane& plane,
                                             engine::Vector2 screenPosition) {
  const engine::Ray ray = camera.ScreenRay(screenPosition);
  const std::optional<float> distance = plane.Raycast(ray);
  // A ray that misses the plane gives no point.
  return distance ? std::optional(ray.At(*distance)) : std::nullopt;
}
