// What the grid map can tell about the blocks in view, and the objects that belong to no single tile.
#include <limits>

#include "engine/render/line_renderer.h"
#include "framework/core/n_logger.h"
#include "game/features/kingdom/grid/block_data.h"
#include "game/features/kingdom/grid/grid_map_system.h"

using engine::Vector3;

// Answers questions from the blocks and kingdoms that are in view at the moment, so a null result
// can also mean that a place is out of sight. Tile lookups go from a coordinate in a kingdom to
// one in the world, then to the block and to the tile's offset in it. The searches for a near tile
// let each block of the kingdom name its best and compare those. Objects that span several tiles
// live in _blockTiles and are hidden before they are dropped.
WorldCoordinate GridMapSystem::GetWorldCoordinateAt(const Coordinate& location) const {
  return MapUtils::ConvertTileCoordinateToWorldCoordinate(location, _staticTerrains);
}

MapTile* GridMapSystem::GetTileAt(const WorldCoordinate& tile) const {
  // Blocks are keyed by their place in the world. With 10 tiles to a block, tile X 23 falls into
  // block 2, which starts at 20, and so into its column 3. The block is used again after it leaves
  // the view, so the pointer shouldn't be kept across steps.
  const auto found =
      _visibleBlocks.find({MapUtils::CalculateZoneCoordinate(tile.X, _staticTerrains.TilesPerBlockX),
                           MapUtils::CalculateZoneCoordinate(tile.Y, _staticTerrains.TilesPerBlockY)});
  if (found == _visibleBlocks.end()) return nullptr;
  BlockData& block = *found->second;
  return &block.GetTileAt(tile.X - block.StartX(), tile.Y - block.StartY());
}

MapTile* GridMapSystem::GetReferenceAt(const WorldCoordinate& tileCoords) const {
  MapTile* tile = GetTileAt(tileCoords);
  if (!tile || !tile->UseReference()) return tile;
  // The anchor is counted within the kingdom, hence the tile's own K. It may lie in another block,
  // so the result can be null although the covered tile is in view.
  return GetTileAt(Coordinate(tile->Location().K, tile->ReferenceX, tile->ReferenceY));
}

namespace {

/// The nearest of what the blocks of one kingdom offer.
template <class Search>
MapTile* NearestIn(const std::vector<BlockData*>& blocks, const Coordinate& location,
                   const WorldCoordinate& place, Search search) {
  MapTile* nearest = nullptr;
  for (BlockData* block : blocks) {
    // The location's X and Y count within one kingdom, so neighbouring kingdoms are left out even
    // where their blocks are closer.
    if (block->WorldID() != location.K) continue;
    MapTile* tile = search(*block);
    // Both distances are taken in world coordinates. On a tie the earlier block wins.
    if (tile && (!nearest || WorldCoordinate::DistanceSquared(place, tile->TileCoords()) <
                                 WorldCoordinate::DistanceSquared(place, nearest->TileCoords())))
      nearest = tile;
  }
  return nearest;
}

}  // namespace

MapTile* GridMapSystem::GetSingleNearMonster(const Coordinate& location) const {
  return NearestIn(VisibleBlocks(), location, GetWorldCoordinateAt(location),
                   [&](BlockData& block) { return block.GetSingleNearMonster(location); });
}

// The distance is squared: to stay more than 5 tiles away, pass 25.
MapTile* GridMapSystem::GetSingleNearBlank(const Coordinate& location, float minDistanceSquare) const {
  return NearestIn(VisibleBlocks(), location, GetWorldCoordinateAt(location),
                   [&](BlockData& block) { return block.GetSingleNearBlank(location, minDistanceSquare); });
}

Vector3 GridMapSystem::GetClosestPoint(Vector3 position) const {
  const Vector3 inside(_staticTerrains.UnitsPerTileX * 0.05f, 0, _staticTerrains.UnitsPerTileY * 0.05f);
  // After a jump, the kingdom that was jumped into is not in view yet.
  if (IsKingdomActive(MapUtils::CalculatePositionToCoordinate(position, _staticTerrains).K)) return position;
  // Stays the world's origin if no kingdom in view is active.
  Vector3 closest(0);
  float best = std::numeric_limits<float>::max();
  for (const auto& [zone, kingdom] : _visibleKingdoms) {
    if (!IsKingdomActive(kingdom.KingdomID())) continue;
    const AABB bounds = kingdom.GetKingdomBounds();
    // On the edge itself begins the next kingdom, which may be closed.
    const Vector3 point = glm::clamp(position, bounds.min + inside, bounds.max - inside);
    const float distance = glm::distance(point, position);
    if (distance < best) {
      best = distance;
      closest = point;
    }
  }
  return closest;
}

void GridMapSystem::RemoveBlockTile(const DataObject& data) {
  const auto found = _blockTiles.find(data.Identity());
  if (found == _blockTiles.end()) return;
  // Hidden while the entry still exists, because erasing it drops the tile along with its
  // references to what it shows.
  found->second->Hide();
  _blockTiles.erase(found);
}

bool GridMapSystem::IntersectsBlocks(const AABB& box) const {
  // False without any visible block, in which case UpdateBlockTiles drops everything.
  return std::ranges::any_of(
      _visibleBlocks, [&box](const auto& block) { return block.second->BoundingBox().Intersects(box); });
}

void GridMapSystem::UpdateBlockTiles() {
  // One touching block is enough to keep an object. Those out of view are removed and not just
  // hidden, so they must be added anew to appear again.
  std::erase_if(_blockTiles, [this](const auto& entry) {
    const bool isSeen = IntersectsBlocks(entry.second->BoundingBox());
    if (!isSeen) entry.second->Hide();
    return !isSeen;
  });
}

void GridMapSystem::PrintVisibleBlocks() const {
  NLogger::TraceChannel("GridMapSystem", "[GridMapSystem]PrintVisibleBlocks: Begin");
  for (const BlockData* block : VisibleBlocks()) {
    NLogger::TraceChannel("GridMapSystem", "WorldID = {0}, BlockID = {1}", block->WorldID(),
                          block->BlockID());
  }
  NLogger::TraceChannel("GridMapSystem", "[GridMapSystem]PrintVisibleBlocks: End");
}

// Outlines all blocks of the kingdoms in view, also those that are culled. The lines last one
// frame, so call it every frame to keep them.
void GridMapSystem::DrawBlockBorders(engine::Color color) const {
  const MapDimensions& map = _staticTerrains;
  const Vector3 across(map.UnitsPerBlockX, 0, 0);
  const Vector3 along(0, 0, map.UnitsPerBlockY);
  engine::SceneObject& lines = engine::SceneObject::Create("block borders");
  for (const auto& [zone, kingdom] : _visibleKingdoms) {
    for (int32_t block = 0; block < map.BlocksPerMapX * map.BlocksPerMapY; ++block) {
      // Blocks are counted column by column: with 4 blocks along Y, block 6 is in column 1, row 2.
      const Vector3 corner = kingdom.OriginWorldPosition() +
                             across * static_cast<float>(block / map.BlocksPerMapY) +
                             along * static_cast<float>(block % map.BlocksPerMapY);
      auto& line = lines.Add<engine::LineRenderer>();
      line.points = {corner, corner + across, corner + across + along, corner + along};
      line.isLoop = true;
      line.normal = engine::up;
      line.startColor = line.endColor = color;
    }
  }
  engine::Destroy(&lines);  // once this frame has been drawn
}
