// MapUtils: from kingdoms and tiles to places in the scene and back, and the shapes on the map.
//
// Kingdoms lie side by side on the plane y = 0, with the map's rows along z. A world tile counts over all
// kingdoms, a Coordinate within one. Places are a tile's corner with the smallest x and z.
// What the server also reckons, ways over black earth, lies in base/march_way.h.
#pragma once

#include <optional>

#include "base/march_way.h"
#include "engine/math.h"
#include "engine/render/color.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "util/coordinate.h"

class MapTile;
class MonsterAnimEvent;

/// A box along the axes.
struct AABB {
  engine::Vector3 min{0};
  engine::Vector3 max{0};

  /// Also when they only touch.
  bool Intersects(const AABB& other) const;
  AABB Expand(engine::Vector3 size) const { return {min - size / 2.0f, max + size / 2.0f}; }
  engine::Vector3 Center() const { return (min + max) / 2.0f; }
  engine::Bounds ToBounds() const { return engine::Bounds::FromCorners(min, max); }
};

/// Cells of a grid, both ends included.
struct CellRange {
  int32_t xMin = 0, yMin = 0, xMax = 0, yMax = 0;

  /// Column by column.
  template <class Visit>
  void ForEach(Visit visit) const {
    for (int32_t x = xMin; x <= xMax; ++x) {
      for (int32_t y = yMin; y <= yMax; ++y) visit(WorldCoordinate(x, y));
    }
  }
  bool operator==(const CellRange&) const = default;
};

namespace MapUtils {

inline constexpr engine::Color PLAYER_NAME_COLOR{1, 1, 0.6862745f, 1};
inline constexpr engine::Color ENEMY_NAME_COLOR{1, 0, 0, 1};
inline constexpr engine::Color ALLY_NAME_COLOR{0.36862746f, 0.9764706f, 0.9764706f, 1};
inline constexpr engine::Color NEUTRAL_NAME_COLOR{1, 1, 1, 1};
inline constexpr engine::Color PLAYER_INDICATOR_COLOR{0, 0.8156863f, 0.02745098f, 1};
inline constexpr engine::Color ENEMY_INDICATOR_COLOR{0.7921569f, 0.14509805f, 0.14509805f, 1};
inline constexpr engine::Color ALLY_INDICATOR_COLOR{0, 0.6784314f, 1, 1};

/// The cell of that size in which a coordinate lies, also below zero.
int32_t CalculateZoneCoordinate(float coord, float size);
WorldCoordinate ConvertTileCoordinateToWorldCoordinate(const Coordinate& location, const MapDimensions& map);
Coordinate ConvertTileWorldCoordinateToCoordinate(const WorldCoordinate& tileCoords,
                                                  const MapDimensions& map);
int32_t CalculateKingdomID(const WorldCoordinate& tileCoords, const MapDimensions& map);
engine::Vector3 CalculatePosition(const WorldCoordinate& coords, const MapDimensions& map);
engine::Vector3 ConvertTileCoordinateToWorldPosition(const Coordinate& location, const MapDimensions& map);
WorldCoordinate ConvertTileWorldPositionToWorldCoordinate(engine::Vector3 worldPosition,
                                                          const MapDimensions& map);
Coordinate CalculatePositionToCoordinate(engine::Vector3 pos, const MapDimensions& map);
/// The place within the cell of that size.
WorldCoordinate CalculateRelativeCoordinate(const WorldCoordinate& worldCoords, int32_t sizeX, int32_t sizeY);
/// Blocks count from 1 within their kingdom, row by row.
int32_t CalculateBlockID(int32_t relativeX, int32_t relativeY, int32_t blocksPerMapX);
WorldCoordinate CalculateRelativeBlockCoordsFromBlockID(int32_t blockID, int32_t blocksPerMapX);

/// The middle of a building whose first tile is at `location`.
engine::Vector3 CalculateBuildingCenterPosition(const MapDimensions& map, const Coordinate& location,
                                                TileType tileType);
/// The same with footprints from the collections; `monsterId` counts for monsters only.
engine::Vector3 CalculateCenterPosition(const MapDimensions& map,
                                        const StaticBuildingCollection& staticBuildings,
                                        const StaticConfigCollection& staticConfigs,
                                        const Coordinate& location, TileType tileType, int32_t monsterId);

/// The first of the small cells of which a cell of that size is made, and all of them.
inline WorldCoordinate ScaleCoordinates(const WorldCoordinate& coords, int32_t sizeX, int32_t sizeY) {
  return {coords.X * sizeX, coords.Y * sizeY};
}
inline CellRange CalculateRange(const WorldCoordinate& origin, int32_t sizeX, int32_t sizeY) {
  const WorldCoordinate first = ScaleCoordinates(origin, sizeX, sizeY);
  return {first.X, first.Y, first.X + sizeX - 1, first.Y + sizeY - 1};
}
/// The ground of one cell of a grid.
AABB CalculateAABB(const WorldCoordinate& origin, int32_t sizeX, int32_t sizeY);
/// The cells of that size which a box covers.
CellRange CalculateRangeFromAABB(const AABB& bounds, int32_t sizeX, int32_t sizeY);
CellRange ClampRange(const CellRange& range, const CellRange& limits);
/// The zones of kingdoms 1 to maxID: first zone, and one beyond the last.
CellRange CalculateWorldSize(int32_t maxID);
/// Adds the kingdoms at the corners of a ring, as far as there are kingdoms.
void GetCorners(int32_t loopIndex, int32_t maxID, std::vector<int32_t>& corners);

/// The hooks of the monster or the portal's boss that a tile shows.
std::vector<MonsterAnimEvent*> GetMonsterAnimEvents(const MapTile* tile);

}  // namespace MapUtils
