// MapTile: one tile of a streamed block. It joins the terrain from the block's file, the server's row, and
// the anchor tile when a larger object covers it; while it is in sight it has a view from the pool.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/scene_contracts.h"
#include "game/features/kingdom/map_utils.h"
#include "game/features/kingdom/tiles/map_tile_view.h"

class BlockData;
class GridMapSystem;
class KingdomMapDatabaseCell;

class MapTile final : public ITile, public IDisplayable {
 public:
  static constexpr int32_t INVALID_REFERENCE = -1;

  explicit MapTile(BlockData& block) : _blockData(block) {}
  MapTile(const MapTile&) = delete;
  MapTile& operator=(const MapTile&) = delete;

  // The anchor of the object that covers this tile, in the same kingdom.
  int32_t ReferenceX = INVALID_REFERENCE;
  int32_t ReferenceY = INVALID_REFERENCE;
  bool UseReference() const { return ReferenceX != INVALID_REFERENCE && ReferenceY != INVALID_REFERENCE; }

  /// Null for bare terrain and for covered tiles.
  const std::shared_ptr<KingdomMapDatabaseCell>& Row() const { return _cell; }
  /// Another row, or none after one, builds the view anew; the same row only refreshes it.
  void SetRow(std::shared_ptr<KingdomMapDatabaseCell> cell);
  void SetData(const std::any& data) override;
  std::any GetData() const override { return _cell ? std::any(_cell) : std::any(); }
  void UpdateTerrain(int32_t tileID);
  void Refresh(bool force);
  /// Only bare terrain is left.
  void ResetToTerrain();
  /// Moves the tile to another place, with nothing on it.
  void Reset(const WorldCoordinate& tileCoords);
  void Reset() override { Reset({}); }
  /// A record of the tile as it is now, with a row of its own. The view stays this tile's, and the record
  /// must not be asked for the map once that is gone.
  std::unique_ptr<MapTile> Clone() const;

  void Show() override;
  void Hide() override;
  bool Visible() const { return _visible; }
  /// A tile that is held back isn't shown, though it may be in sight.
  void SetHeldBack(bool isHeldBack);
  MapTileView* View() const { return _view.get(); }

  // The tiles that this tile's object covers besides its anchor, as far as they are loaded.
  void FillSlaveTiles();
  void ClearSlaveTiles();

  int32_t KID() const;
  bool InUserKingdom() const;
  int32_t TerrainTileID() const { return _terrainTileID; }
  /// Null for bare ground.
  const StaticTerrainData* Terrain() const;
  /// What the server placed here.
  TileType ServerTileType() const;
  /// The same, or else the terrain's type.
  TileType Type() const;
  bool ValidForTeleport() const;
  bool IsBlackEarth() const;
  int32_t Level() const;
  int32_t ResourceId() const;
  int64_t OwnerID() const;
  int64_t AllianceID() const;
  Coordinate Location() const;
  const WorldCoordinate& TileCoords() const { return _tileCoords; }
  engine::Vector3 Position() const;
  const AABB& BoundingBox();
  /// The footprint in tiles; 1 x 1 for covered tiles and unknown terrain.
  WorldCoordinate GetSize() const;

  BlockData& Block() const { return _blockData; }
  GridMapSystem& GridMap() const;
  const StaticTerrainCollection& StaticTerrains() const;

  uint32_t seenInStep = 0;  // the last step of the grid map in which the camera saw it

 private:
  template <class Visit>
  void VisitSlaveTiles(Visit visit) const;
  void UpdateBoundingBox();

  bool _visible = false;
  bool _isHeldBack = false;
  std::unique_ptr<MapTileView> _view;
  TileType _viewType = TileType::None;  // the row may have changed by the time that the view goes back
  BlockData& _blockData;
  WorldCoordinate _tileCoords;
  std::shared_ptr<KingdomMapDatabaseCell> _cell;
  int32_t _terrainTileID = 0;
  AABB _boundingBox;
  bool _boundingBoxChanged = true;
};
