// WorldMapUtils: where the kingdoms lie on the board of the world map, the plane z = 0.
//
// Zones form groups of three by three, within which they lie a little askew, as places on a real map do.
#pragma once

#include <string>

#include "engine/math/vector.h"

namespace WorldMapUtils {

inline constexpr float Radius = 3.3f;  // about the distance of two zones
inline constexpr float GroupLengthX = 10.32f;
inline constexpr float GroupLengthY = 9.94f;
inline constexpr int32_t TilesInGroupX = 3;
inline constexpr int32_t TilesInGroupY = 3;

engine::Vector3 GetPosition(int32_t coordinateX, int32_t coordinateY);
int32_t GetGroupIndexX(int32_t coordinateX);
int32_t GetGroupIndexY(int32_t coordinateY);
int32_t GetTileXInGroup(int32_t coordinateX);
int32_t GetTileYInGroup(int32_t coordinateY);
std::string GetCityImagePath(int32_t portraint);

/// Leaves the world map for the middle of that kingdom.
void GotoKingdom(int32_t kid);

}  // namespace WorldMapUtils
