// BlockData: one block of the kingdom map while it is near the camera: its tiles, their terrain from the
// block's file, and which of them are in sight. Blocks are used again for other places.
#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string_view>
#include <vector>

#include "framework/assets/asset_manager.h"
#include "game/features/kingdom/tiles/map_tile.h"

struct BlockReference;

class BlockData : public Managed {
 public:
  enum LoadState { Unloaded = 0, StaticLoaded = 1, DynamicLoaded = 2, Loaded = 3 };

  explicit BlockData(GridMapSystem& gridMap);
  ~BlockData() override { Release(); }

  /// Moves the block to another place.
  void Reset(int32_t worldID, const WorldCoordinate& blockCoords, const AABB& aabb);
  void Release();

  /// Starts to load the block's file; all kingdoms share one terrain.
  void LoadTerrain();
  /// Reads a block's file; of one that ends early the small terrain before its end is kept, and the result is
  /// false.
  bool ParseBinary(std::string_view bytes);
  void MarkDynamicLoaded() { _state |= DynamicLoaded; }

  /// Shows the tiles that came into sight and hides those that left it.
  void Process(const AABB& aabb, const engine::Frustum& planes, uint32_t step);

  MapTile& GetTileAt(int32_t x, int32_t y) { return _tiles[static_cast<size_t>(x * _rows + y)]; }
  /// The nearest free monster of level 1 that no march is heading for; null without one.
  MapTile* GetSingleNearMonster(const Coordinate& location);
  /// The nearest free piece of ground that is farther away than that.
  MapTile* GetSingleNearBlank(const Coordinate& location, float minDistanceSquare);

  int32_t BlockID() const;  // within its kingdom
  int32_t WorldID() const { return _worldID; }
  const WorldCoordinate& BlockCoords() const { return _blockCoords; }
  int32_t StartX() const { return _startX; }
  int32_t StartY() const { return _startY; }
  int32_t State() const { return _state; }
  const AABB& BoundingBox() const { return _aabb; }
  GridMapSystem& GridMap() const { return _gridMap; }
  const StaticTerrainCollection& StaticTerrains() const;

 private:
  void OnTerrainLoaded(bool ok, std::shared_ptr<AssetHandle> handle);
  void DropTerrainFile();
  void Cover(const BlockReference& reference);
  void SwitchDoubleBuffers();
  template <class Accept>
  MapTile* FindNearest(const Coordinate& location, float minDistanceSquare, Accept accept);

  GridMapSystem& _gridMap;
  int32_t _rows;
  std::deque<MapTile> _tiles;  // column by column
  std::vector<MapTile*> _lastVisibleTiles;
  std::vector<MapTile*> _currentVisibleTiles;  // filled by one step, empty between two
  int32_t _worldID = 0;
  WorldCoordinate _blockCoords;
  int32_t _startX = 0;  // of the first tile, in the world
  int32_t _startY = 0;
  int32_t _state = Unloaded;
  AABB _aabb;
  std::string _terrainName;
  bool _isAnswered = false;
  std::shared_ptr<AssetHandle> _terrainFile;  // while it is loading
};
