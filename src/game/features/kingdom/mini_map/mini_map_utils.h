// MiniMapUtils: between a kingdom's tiles and the mini map.
//
// The mini map is the plane z = 0. A kingdom's slice has its origin at its upper left corner, and its tile
// (0, 0) at the lower left one.
#pragma once

#include <array>

#include "engine/math/vector.h"
#include "util/coordinate.h"
#include "util/format/math_utils.h"

namespace engine {
class Camera;
class Transform;
}  // namespace engine

namespace MiniMapUtils {

inline constexpr engine::Vector2 pixelsPerKingdom{400, 400};

/// `localPos` counts from the slice's origin. Tiles are cut towards zero.
Coordinate KingdomLocalPosition2TilesCoord(engine::Vector2 localPos, int32_t K, int32_t tilesPerKingdomX,
                                           int32_t tilesPerKingdomY);
engine::Vector2 CalculateKingdomPixelOrigin(int32_t kingdomX, int32_t kingdomY);
/// Lower left, upper left, upper right and lower right corner of what is seen at that distance.
std::array<engine::Vector3, 4> GetWorldCorners(const engine::Camera& camera, float depth,
                                               const engine::Transform* relativeTo = nullptr);
using MathUtils::Dampen;

}  // namespace MiniMapUtils
