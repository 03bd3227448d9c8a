// Loads a block's terrain, shows its tiles, and searches them.
#include "game/features/kingdom/grid/block_data.h"

#include <algorithm>
#include <limits>

#include "data/db/march.h"
#include "engine/assets/text_asset.h"
#include "framework/core/n_logger.h"
#include "game/features/kingdom/camera_utils.h"
#include "game/features/kingdom/grid/block_file.h"
#include "game/features/kingdom/grid/grid_map_system.h"

namespace {

// Keeps the tiles of one map block and reuses them for whichever block the object stands for.
// Reset places the tiles, LoadTerrain requests the block's file, and OnTerrainLoaded reads terrain
// and anchors into them. Process then shows and hides tiles as the view moves, comparing this
// step's tiles with those of the last. The searches at the end look for the nearest tile that has
// no owner and is not the goal of a march.
bool IsMarchTarget(const Coordinate& location) {
  for (const auto& march : DBRefer::MarchDatabase().Rows())
    if (march->endLocation == location) return true;
  return false;
}

}  // namespace

// The tiles are made once, each with a reference to this block. The lists of visible tiles hold
// pointers to them, so _tiles must not grow later.
BlockData::BlockData(GridMapSystem& gridMap)
    : _gridMap(gridMap), _rows(gridMap.StaticTerrains().TilesPerBlockY) {
  const int32_t count = gridMap.StaticTerrains().TilesPerBlockX * _rows;
  for (int32_t i = 0; i < count; ++i) _tiles.emplace_back(*this);
}

void BlockData::Reset(int32_t worldID, const WorldCoordinate& blockCoords, const AABB& aabb) {
  const StaticTerrainCollection& map = StaticTerrains();
  _worldID = worldID;
  _blockCoords = blockCoords;
  _aabb = aabb;
  // The first tile's world coordinate: block 2 with 16 tiles to a side starts at 32 and ends at
  // 47.
  _startX = blockCoords.X * map.TilesPerBlockX;
  _startY = blockCoords.Y * map.TilesPerBlockY;
  for (int32_t x = 0; x < map.TilesPerBlockX; ++x)
    for (int32_t y = 0; y < map.TilesPerBlockY; ++y) GetTileAt(x, y).Reset({_startX + x, _startY + y});
  _state = Unloaded;
}

void BlockData::Release() {
  // Goes first, so that a file still on its way can't fill tiles that have been given back.
  DropTerrainFile();
  for (MapTile& tile : _tiles) tile.Reset();
  _lastVisibleTiles.clear();
  _worldID = _startX = _startY = 0;
  _blockCoords = {};
  _state = Unloaded;
}

const StaticTerrainCollection& BlockData::StaticTerrains() const {
  return _gridMap.StaticTerrains();
}

int32_t BlockData::BlockID() const {
  return _gridMap.BlockIDOf(_blockCoords);
}

void BlockData::LoadTerrain() {
  const StaticTerrainCollection& map = StaticTerrains();
  const WorldCoordinate place =
      MapUtils::CalculateRelativeCoordinate(_blockCoords, map.BlocksPerMapX, map.BlocksPerMapY);
  DropTerrainFile();
  // The name is made from the block's place within the map, for example the path followed by
  // "x3_y7".
  _terrainName = _gridMap.TerrainPath() + "x" + std::to_string(place.X) + "_y" + std::to_string(place.Y);
  // The answer may come within the call.
  _isAnswered = false;
  auto handle = AssetManager::Instance().LoadAsset(_terrainName, To<&BlockData::OnTerrainLoaded>(this));
  // If the answer came within the call, OnTerrainLoaded has already unloaded the handle. Keeping
  // it here would make DropTerrainFile unload it a second time.
  if (!_isAnswered) _terrainFile = std::move(handle);
}

/// A file that is still on its way never arrives.
void BlockData::DropTerrainFile() {
  // The member is emptied as the handle is passed on, so a second call does nothing.
  if (_terrainFile) AssetManager::Instance().UnloadAsset(std::exchange(_terrainFile, nullptr));
}

void BlockData::OnTerrainLoaded(bool ok, std::shared_ptr<AssetHandle> handle) {
  _isAnswered = true;
  _terrainFile = nullptr;
  const auto file = ok && handle ? handle->As<engine::TextAsset>() : nullptr;
  // A failed load is read as empty bytes, so the tiles still go through UpdateTerrain and don't
  // keep the terrain of an earlier block.
  if (ParseBinary(file ? file->Bytes() : std::string_view())) {
    _state |= StaticLoaded;
  } else if (ok) {  // the asset manager has told of a file that is missing
    NLogger::Error("[BlockData] ParseBinary: {0} is damaged", _terrainName);
  }
  if (handle) AssetManager::Instance().UnloadAsset(handle);
}

bool BlockData::ParseBinary(std::string_view bytes) {
  BlockReader reader(bytes);
  const BlockHeader header = BlockHeader::Read(reader);
  std::vector<int32_t> terrain(_tiles.size());
  for (int32_t& id : terrain) id = reader.Int16();
  // The count comes from the file, so it is checked against the bytes left before anything is read
  // by it. If a reference took 8 bytes, 100 bytes left would allow 12. The sign is tested before
  // the cast, which would turn a negative count into a huge one.
  const bool isWhole = !reader.HasEnded() && header.referenceCount >= 0 &&
                       static_cast<size_t>(header.referenceCount) <= reader.Left() / BlockReference::Size;
  // Anchors are set before the terrain, so UpdateTerrain finds each covered tile already pointing
  // to its anchor.
  for (int32_t i = 0; isWhole && i < header.referenceCount; ++i) Cover(BlockReference::Read(reader));

  // A covered tile that doesn't know its anchor would show a mountain of its own.
  for (size_t i = 0; i < terrain.size(); ++i) {
    const StaticTerrainData* kind = isWhole ? nullptr : StaticTerrains().GetStaticTerrainData(terrain[i]);
    // In a damaged file a kind of 2 by 2 tiles becomes 0, while a kind of a single tile needs no
    // anchor and stays.
    _tiles[i].UpdateTerrain(kind && kind->SizeX * kind->SizeY > 1 ? 0 : terrain[i]);
  }
  return isWhole;
}

void BlockData::Cover(const BlockReference& reference) {
  const StaticTerrainCollection& map = StaticTerrains();
  const Coordinate first = MapUtils::ConvertTileWorldCoordinateToCoordinate({_startX, _startY}, map);
  // References count in map coordinates, tiles within the block: with the block's first X at 64, a
  // reference to 70 means column 6. One that falls outside is logged and skipped, and the rest of
  // the file still counts.
  const int32_t x = reference.X - first.X;
  const int32_t y = reference.Y - first.Y;
  if (x < 0 || x >= map.TilesPerBlockX || y < 0 || y >= map.TilesPerBlockY) {
    NLogger::Error("[BlockData] ParseBinary: wrong terrain reference: Block = {0}, Tile = X:{1} Y:{2}",
                   _blockCoords.ToString(), x, y);
    return;
  }
  GetTileAt(x, y).ReferenceX = reference.XRef;
  GetTileAt(x, y).ReferenceY = reference.YRef;
}

void BlockData::Process(const AABB& aabb, const engine::Frustum& planes, uint32_t step) {
  const StaticTerrainCollection& map = StaticTerrains();
  // Both ends of the range are included, hence the - 1. The clamp keeps the indexes below within
  // this block.
  const CellRange range = MapUtils::ClampRange(
      MapUtils::CalculateRangeFromAABB(aabb, map.UnitsPerTileX, map.UnitsPerTileY),
      {_startX, _startY, _startX + map.TilesPerBlockX - 1, _startY + map.TilesPerBlockY - 1});
  std::vector<MapTile*>& seen = _currentVisibleTiles;
  for (int32_t x = range.xMin; x <= range.xMax; ++x)
    for (int32_t y = range.yMin; y <= range.yMax; ++y) {
      MapTile& tile = GetTileAt(x - _startX, y - _startY);
      if (!CameraUtils::IntersectFrustum(tile.BoundingBox(), aabb, planes)) continue;
      tile.FillSlaveTiles();
      // The stamp tells tiles seen now from those seen before without searching a list. The step
      // must differ from the last call's, or tiles that left the view would stay.
      tile.seenInStep = step;
      seen.push_back(&tile);
    }
  for (MapTile* tile : _lastVisibleTiles)
    if (tile->seenInStep != step) tile->Hide();
  for (MapTile* tile : seen)
    if (!tile->Visible()) tile->Show();
  SwitchDoubleBuffers();
}

void BlockData::SwitchDoubleBuffers() {
  // After the swap the current list holds the older tiles, and clearing it readies it for the next
  // step.
  _lastVisibleTiles.swap(_currentVisibleTiles);
  _currentVisibleTiles.clear();
}

template <class Accept>
MapTile* BlockData::FindNearest(const Coordinate& location, float minDistanceSquare, Accept accept) {
  const WorldCoordinate place = _gridMap.GetWorldCoordinateAt(location);
  float best = std::numeric_limits<float>::max();
  MapTile* nearest = nullptr;
  for (MapTile& tile : _tiles) {
    if (tile.OwnerID() != 0 || !accept(tile)) continue;
    const auto distance = static_cast<float>(WorldCoordinate::DistanceSquared(place, tile.TileCoords()));
    // Both bounds are strict: with a minimum of 9, a squared distance of 9 is refused and 10 is
    // taken, and of two equally near tiles the earlier one stays. The march check comes last
    // because it walks all the marches.
    if (distance >= best || distance <= minDistanceSquare || IsMarchTarget(tile.Location())) continue;
    best = distance;
    nearest = &tile;
  }
  return nearest;
}

MapTile* BlockData::GetSingleNearMonster(const Coordinate& location) {
  // The minimum of -1 lets a monster at distance 0 count as well.
  return FindNearest(location, -1, [](const MapTile& tile) {
    return tile.Type() == TileType::Monster && tile.Level() == 1;
  });
}

MapTile* BlockData::GetSingleNearBlank(const Coordinate& location, float minDistanceSquare) {
  return FindNearest(location, minDistanceSquare, [](const MapTile& tile) {
    // A tile covered by a neighbour's terrain is not blank, even if its own type says so.
    return !tile.UseReference() && (tile.Type() == TileType::None || tile.Type() == TileType::Terrain);
  });
}
