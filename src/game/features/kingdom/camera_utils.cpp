#include "game/features/kingdom/camera_utils.h"

#include "engine/camera/camera.h"

AABB CameraUtils::CalculateFrustomWorldAABB(const engine::Camera& camera, float nearClipPlane,
                                            float farClipPlane) {
  AABB box{camera.Corners(nearClipPlane)[0], camera.Corners(nearClipPlane)[0]};
  for (const float distance : {nearClipPlane, farClipPlane})
    for (const engine::Vector3& corner : camera.Corners(distance)) {
      box.min = glm::min(box.min, corner);
      box.max = glm::max(box.max, corner);
    }
  return box;
}

bool CameraUtils::IntersectFrustum(const AABB& boundingBox, const engine::Camera& camera, float nearClipPlane,
                                   float farClipPlane) {
  return CalculateFrustomWorldAABB(camera, nearClipPlane, farClipPlane).Intersects(boundingBox) &&
         engine::IsInside(camera.FrustumPlanes(), boundingBox.ToBounds());
}
