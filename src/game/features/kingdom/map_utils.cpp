/*
 * Converts places between a tile within its kingdom, a tile counted over all kingdoms, and a point
 * in the scene. On the way out the kingdom number becomes a zone, the zone's tiles are added and
 * the sum is scaled to units; the way back undoes this with floor divisions. Blocks, boxes and
 * cell ranges build on the same division. Nothing here keeps state, so both directions must be
 * given the same MapDimensions to match.
 */
#include "game/features/kingdom/map_utils.h"

#include <algorithm>
#include <cmath>

#include "game/features/kingdom/grid/kingdom_spiral.h"

using engine::Vector3;

namespace {

// The location is the corner with the smallest x and z, so half the footprint leads to the middle.
// For 2 by 2 tiles that is one whole tile along both axes.
Vector3 MiddleOf(const MapDimensions& map, const Coordinate& location, int32_t sizeX, int32_t sizeY) {
  const Vector3 size(sizeX * map.UnitsPerTileX, 0, sizeY * map.UnitsPerTileY);
  return MapUtils::ConvertTileCoordinateToWorldPosition(location, map) + size * 0.5f;
}

}  // namespace

bool AABB::Intersects(const AABB& other) const {
  // Equality has to count: boxes from CalculateAABB are flat, with y 0 at both ends, and a strict
  // comparison would let no two of them meet.
  return glm::all(glm::lessThanEqual(other.min, max)) && glm::all(glm::greaterThanEqual(other.max, min));
}

// A range wholly outside shrinks to the nearest border cell and does not become empty: 12 to 15
// within 0 to 9 gives 9 to 9. The limits must be in order, as std::clamp requires.
CellRange MapUtils::ClampRange(const CellRange& range, const CellRange& limits) {
  return {std::clamp(range.xMin, limits.xMin, limits.xMax), std::clamp(range.yMin, limits.yMin, limits.yMax),
          std::clamp(range.xMax, limits.xMin, limits.xMax), std::clamp(range.yMax, limits.yMin, limits.yMax)};
}

int32_t MapUtils::CalculateZoneCoordinate(float coord, float size) {
  // The floor matters below zero. With size 10, 25 lies in cell 2 and -3 in cell -1; a plain cast
  // would put -3 into cell 0 together with 3.
  return static_cast<int32_t>(std::floor(coord / size));
}

WorldCoordinate MapUtils::ConvertTileCoordinateToWorldCoordinate(const Coordinate& location,
                                                                 const MapDimensions& map) {
  const WorldCoordinate zone = HelixArrayCalaculater::GetCoordinate(location.K);
  // With 100 tiles per map, tile (5, 7) of a kingdom in zone (-1, 0) becomes (-95, 7).
  // ConvertTileWorldCoordinateToCoordinate finds zone -1 again and returns to 5.
  return {zone.X * map.TilesPerMapX + location.X, zone.Y * map.TilesPerMapY + location.Y};
}

Coordinate MapUtils::ConvertTileWorldCoordinateToCoordinate(const WorldCoordinate& tile,
                                                            const MapDimensions& map) {
  const WorldCoordinate local = CalculateRelativeCoordinate(tile, map.TilesPerMapX, map.TilesPerMapY);
  return {CalculateKingdomID(tile, map), local.X, local.Y};
}

int32_t MapUtils::CalculateKingdomID(const WorldCoordinate& tile, const MapDimensions& map) {
  return HelixArrayCalaculater::GetIndex(CalculateZoneCoordinate(tile.X, map.TilesPerMapX),
                                         CalculateZoneCoordinate(tile.Y, map.TilesPerMapY));
}

Vector3 MapUtils::CalculatePosition(const WorldCoordinate& coords, const MapDimensions& map) {
  return {coords.X * map.UnitsPerTileX, 0, coords.Y * map.UnitsPerTileY};
}

Vector3 MapUtils::ConvertTileCoordinateToWorldPosition(const Coordinate& location, const MapDimensions& map) {
  return CalculatePosition(ConvertTileCoordinateToWorldCoordinate(location, map), map);
}

WorldCoordinate MapUtils::ConvertTileWorldPositionToWorldCoordinate(Vector3 position,
                                                                    const MapDimensions& map) {
  return {CalculateZoneCoordinate(position.x, map.UnitsPerTileX),
          CalculateZoneCoordinate(position.z, map.UnitsPerTileY)};
}

Coordinate MapUtils::CalculatePositionToCoordinate(Vector3 pos, const MapDimensions& map) {
  return ConvertTileWorldCoordinateToCoordinate(ConvertTileWorldPositionToWorldCoordinate(pos, map), map);
}

WorldCoordinate MapUtils::CalculateRelativeCoordinate(const WorldCoordinate& coords, int32_t sizeX,
                                                      int32_t sizeY) {
  // The result runs from 0 to size - 1 for negative input as well, which the % operator would not
  // give: -3 with size 10 becomes -3 + 10 = 7.
  return {coords.X - sizeX * CalculateZoneCoordinate(coords.X, sizeX),
          coords.Y - sizeY * CalculateZoneCoordinate(coords.Y, sizeY)};
}

int32_t MapUtils::CalculateBlockID(int32_t relativeX, int32_t relativeY, int32_t blocksPerMapX) {
  // With 4 blocks in a row, block (2, 1) gets 2 + 4 + 1 = 7. The reverse below takes the 1 off
  // first: 6 % 4 = 2 and 6 / 4 = 1.
  return relativeX + relativeY * blocksPerMapX + 1;
}

WorldCoordinate MapUtils::CalculateRelativeBlockCoordsFromBlockID(int32_t blockID, int32_t blocksPerMapX) {
  return {(blockID - 1) % blocksPerMapX, (blockID - 1) / blocksPerMapX};
}

Vector3 MapUtils::CalculateBuildingCenterPosition(const MapDimensions& map, const Coordinate& location,
                                                  TileType type) {
  // Types that are not listed count as a single tile.
  int32_t size = 1;
  switch (type) {
    case TileType::GveCamp:
    case TileType::AllianceFortress:
    case TileType::AlliancePortal:
    case TileType::SuperMine:
      size = 2;
      break;
    case TileType::TradeHub:
    case TileType::WonderTower:
    case TileType::MiniWonder:
      size = 3;
      break;
    case TileType::Wonder:
      size = 4;
      break;
    default:
      break;
  }
  return MiddleOf(map, location, size, size);
}

Vector3 MapUtils::CalculateCenterPosition(const MapDimensions& map,
                                          const StaticBuildingCollection& staticBuildings,
                                          const StaticConfigCollection& staticConfigs,
                                          const Coordinate& location, TileType tileType, int32_t monsterId) {
  // These sizes are fixed and win over the collections. Other types, WonderTower and Wonder among
  // them, take theirs from the static data.
  switch (tileType) {
    case TileType::GveCamp:
    case TileType::AllianceFortress:
    case TileType::AlliancePortal:
    case TileType::SuperMine:
      return MiddleOf(map, location, 2, 2);
    case TileType::TradeHub:
    case TileType::MiniWonder:
      return MiddleOf(map, location, 3, 3);
    default:
      break;
  }
  // Monsters differ in size by id, while for other types one building of the type stands for all.
  // Without data the footprint is one tile.
  const StaticTileData* data =
      tileType == TileType::Monster ? staticConfigs.Get(monsterId) : staticBuildings.GetOneByType(tileType);
  return MiddleOf(map, location, data ? data->SizeX : 1, data ? data->SizeY : 1);
}

AABB MapUtils::CalculateAABB(const WorldCoordinate& origin, int32_t sizeX, int32_t sizeY) {
  const Vector3 min(origin.X * sizeX, 0, origin.Y * sizeY);
  return {min, min + Vector3(sizeX, 0, sizeY)};
}

// Both ends are included, so a box that ends exactly on a border also takes the next cell: 0 to 10
// with size 10 gives cells 0 to 1.
CellRange MapUtils::CalculateRangeFromAABB(const AABB& bounds, int32_t sizeX, int32_t sizeY) {
  return {CalculateZoneCoordinate(bounds.min.x, sizeX), CalculateZoneCoordinate(bounds.min.z, sizeY),
          CalculateZoneCoordinate(bounds.max.x, sizeX), CalculateZoneCoordinate(bounds.max.z, sizeY)};
}

void MapUtils::GetCorners(int32_t loopIndex, int32_t maxID, std::vector<int32_t>& corners) {
  // Steps back from the ring's highest number by one side, 2 * loopIndex, at a time. Ring 0 yields
  // the same number four times, which does no harm to a minimum or maximum. A negative ring adds
  // nothing, so the caller may pass ring - 1 unchecked.
  for (int32_t corner = 0; loopIndex >= 0 && corner < 4; ++corner) {
    const int32_t id = HelixArrayCalaculater::GetLoopSum(loopIndex) - corner * 2 * loopIndex;
    // Leaves out maxID itself; CalculateWorldSize brings that one in separately.
    if (id < maxID) corners.push_back(id);
  }
}

CellRange MapUtils::CalculateWorldSize(int32_t maxID) {
  if (maxID < 1) return {};
  // No zone lies farther out than the corners of the last two rings and the last kingdom.
  const int32_t ring = HelixArrayCalaculater::GetLoopIndex(maxID);
  // The outermost ring may be filled in part, and then the ring inside it still decides the sides
  // not yet reached.
  std::vector<int32_t> farthest;
  GetCorners(ring - 1, maxID, farthest);
  GetCorners(ring, maxID, farthest);
  const WorldCoordinate last = HelixArrayCalaculater::GetCoordinate(maxID);
  // The upper ends lie one past the last zone, unlike in other ranges: a last kingdom in zone (2,
  // -1) starts with x 2 to 3 and y -1 to 0.
  CellRange world{last.X, last.Y, last.X + 1, last.Y + 1};
  for (const int32_t kingdom : farthest) {
    const WorldCoordinate zone = HelixArrayCalaculater::GetCoordinate(kingdom);
    world = {std::min(world.xMin, zone.X), std::min(world.yMin, zone.Y), std::max(world.xMax, zone.X + 1),
             std::max(world.yMax, zone.Y + 1)};
  }
  return world;
}
