// GridMapSystem: streams the kingdom map around the camera. It keeps every block that the camera sees, tells
// the server which ones were entered and left, shows the ground of the kingdoms in view, and finds tiles.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/ref.h"
#include "engine/scene/transform.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/scene_contracts.h"
#include "framework/ui/data_object.h"
#include "game/features/kingdom/grid/kingdom_data.h"

namespace Brimwork {
class BaseServiceResponse;
}
namespace engine {
class Camera;
}
class BlockData;
class MapTile;
class IMapTileViewFactory;

/// An object on the map that belongs to no single tile: shown as long as a block in view touches it.
class IBlockTile : public IDisplayable {
 public:
  virtual void SetData(const DataObject& data, engine::Transform* parent) = 0;
  virtual Coordinate Location() const = 0;
  virtual AABB BoundingBox() const = 0;
};

class GridMapSystem : public BrimObject {
 public:
  GridMapSystem(const StaticTerrainCollection& terrains, std::unique_ptr<IMapTileViewFactory> factory,
                std::string terrainPath, engine::Transform& parent);
  ~GridMapSystem() override;

  /// Takes over how many kingdoms there are, and listens to the server.
  void Initialize();
  /// One step: call it in every frame.
  void UpdateCamera(const engine::Camera& camera);
  /// Has the next step look at all tiles in view, also if the camera stands still.
  void MarkTilesChanged() { _haveTilesChanged = true; }
  /// Drops every block; the next step asks for them again.
  void ClearAllBlocks();
  /// Leaves the map.
  void Release() override;

  /// Whether all that is in view has come from the files and from the server.
  bool IsVisibleBlocksLoaded() const;
  bool IsKingdomActive(int32_t kingdomID) const;
  std::vector<BlockData*> VisibleBlocks() const;

  // Tiles of the blocks in view; null for all others.
  WorldCoordinate GetWorldCoordinateAt(const Coordinate& location) const;
  MapTile* GetTileAt(const WorldCoordinate& tileCoords) const;
  MapTile* GetTileAt(const Coordinate& location) const { return GetTileAt(GetWorldCoordinateAt(location)); }
  /// The anchor of the object that covers the tile, or the tile itself.
  MapTile* GetReferenceAt(const WorldCoordinate& tileCoords) const;
  MapTile* GetReferenceAt(const Coordinate& location) const {
    return GetReferenceAt(GetWorldCoordinateAt(location));
  }
  MapTile* GetSingleNearMonster(const Coordinate& location) const;
  MapTile* GetSingleNearBlank(const Coordinate& location, float minDistanceSquare) const;
  /// The nearest place in the open kingdoms that are in view.
  engine::Vector3 GetClosestPoint(engine::Vector3 position) const;
  int32_t BlockIDOf(const WorldCoordinate& blockCoords) const;

  /// Shows an object of the map, which `data` names from now on; shows it anew when it is there already.
  template <std::derived_from<IBlockTile> T>
  void AddBlockTile(const DataObject& data) {
    std::unique_ptr<IBlockTile>& tile = _blockTiles[data.Identity()];
    if (!tile) {
      tile = std::make_unique<T>();
      tile->SetData(data, Parent());
    }
    tile->Hide();
    tile->Show();
  }
  void RemoveBlockTile(const DataObject& data);
  /// Whether a box touches a block in view.
  bool IntersectsBlocks(const AABB& box) const;

  // Aids for debugging.
  void PrintVisibleBlocks() const;
  /// For one frame.
  void DrawBlockBorders(engine::Color color) const;

  /// Where all that stands on the map comes from.
  static GameObjectPool& Pool();
  IMapTileViewFactory& Factory() const { return *_factory; }
  const StaticTerrainCollection& StaticTerrains() const { return _staticTerrains; }
  const std::string& TerrainPath() const { return _terrainPath; }
  engine::Transform* Parent() const { return _parent.Get(); }

 private:
  void UpdateKingdoms(const AABB& sight);
  /// The blocks of open kingdoms that the camera sees.
  std::vector<WorldCoordinate> CullBlocks(const AABB& sight, const engine::Frustum& planes) const;
  void ProcessBlockVisibility(std::vector<WorldCoordinate> seen);
  int32_t KingdomOf(const WorldCoordinate& block) const;
  /// Takes a block from the pool and has the server told.
  void EnterBlock(const WorldCoordinate& place);
  void UpdateBlockTiles();
  /// Returns a block to the pool and has the server told.
  void LeaveBlock(const WorldCoordinate& place);
  /// Tells the server which blocks have come into view and which have left it.
  void SendRequests();
  void Ask();
  /// The blocks of a question that has failed are asked about once more, after a while.
  void AskAgainLater();
  void OnMapEnterKingdomBlockCallback(bool ok, const BaseServiceResponse& response);

  const StaticTerrainCollection& _staticTerrains;
  std::unique_ptr<IMapTileViewFactory> _factory;
  std::string _terrainPath;
  Ref<engine::Transform> _parent;
  CellRange _worldDimension;
  uint32_t _step = 0;
  engine::Matrix _lastView{0};
  bool _haveTilesChanged = true;
  std::unordered_map<WorldCoordinate, KingdomData> _visibleKingdoms;
  std::vector<WorldCoordinate> _blockOrder;  // those in view, as they were found
  std::unordered_map<WorldCoordinate, std::shared_ptr<BlockData>> _visibleBlocks;
  std::vector<std::shared_ptr<BlockData>> _blockPool;
  std::unordered_map<const void*, std::unique_ptr<IBlockTile>> _blockTiles;

  using BlockName = std::pair<int32_t, int32_t>;  // kingdom and block
  using BlockNames = std::vector<BlockName>;
  /// Null for a block that isn't in view.
  BlockData* FindBlock(const BlockName& name) const;
  // For the next question.
  BlockNames _enter;
  BlockNames _leave;
  // Of the last one, until it is answered.
  BlockNames _askedToEnter;
  BlockNames _askedToLeave;
  double _nextQuestionTime = 0;
};
