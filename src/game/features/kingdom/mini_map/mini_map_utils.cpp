// The arithmetic of the mini map.
#include "game/features/kingdom/mini_map/mini_map_utils.h"

#include "engine/camera/camera.h"
#include "engine/scene/transform.h"

using engine::Vector2;

// Splits a slice of 400 by 400 into tiles, finds where a kingdom's slice begins, and gives the
// corners of the camera's view, on request in the space of another transform.
Coordinate MiniMapUtils::KingdomLocalPosition2TilesCoord(Vector2 localPos, int32_t K,
                                                         int32_t tilesPerKingdomX, int32_t tilesPerKingdomY) {
  const Vector2 tileSize = pixelsPerKingdom / Vector2(tilesPerKingdomX, tilesPerKingdomY);
  // Adding 400 to y counts from the lower edge. With 800 tiles a side, (100, -300) becomes (100,
  // 100) and gives tile (200, 200).
  const Vector2 tile = (localPos + Vector2(0, pixelsPerKingdom.y)) / tileSize;
  return {K, static_cast<int32_t>(tile.x), static_cast<int32_t>(tile.y)};
}

Vector2 MiniMapUtils::CalculateKingdomPixelOrigin(int32_t kingdomX, int32_t kingdomY) {
  return Vector2(kingdomX, kingdomY) * pixelsPerKingdom;
}

std::array<engine::Vector3, 4> MiniMapUtils::GetWorldCorners(const engine::Camera& camera, float depth,
                                                             const engine::Transform* relativeTo) {
  std::array<engine::Vector3, 4> corners = camera.Corners(depth);
  if (relativeTo) {
    for (engine::Vector3& corner : corners) corner = relativeTo->ToLocal(corner);
  }
  return corners;
}
