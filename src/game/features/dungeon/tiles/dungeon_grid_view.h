// DungeonGridView: shows the part of a maze that the camera sees.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/math/shapes.h"
#include "framework/core/brim_object.h"
#include "game/features/dungeon/fog/fog_of_war.h"
#include "game/features/dungeon/tiles/dungeon_tile_view.h"
#include "game/features/dungeon/tiles/quad_tree.h"
#include "game/features/kingdom/map_utils.h"

namespace engine {
class Camera;
}
class DungeonCell;
class DungeonGrid;

struct DungeonQuadTreeData {
  AABB aabb;
  DungeonTile* tile = nullptr;  // of a leaf
};

class DungeonGridView : public BrimObject {
 public:
  /// Shows another grid. Tiles become children of `root`.
  void Initialize(std::shared_ptr<DungeonGrid> grid, engine::Transform* root);
  void Release() override;

  /// From now on scenery is switched off wherever the fog hides it.
  void FollowFog(std::shared_ptr<FogOfWar> fog);
  /// Whether nothing is to be seen of what begins at the cell and looks out so many cells around it.
  bool IsInFog(const DungeonCell& cell, int32_t reach = 1) const;
  /// Whether walls or fog on all of these cells hide the side of a wall that begins behind them.
  bool HidesWallBehind(WorldCoordinate first, int32_t width, int32_t height) const;

  /// Null before Initialize.
  DungeonGrid* Grid() const { return _grid.get(); }
  DungeonCellTileViewFactory& CellFactory() { return _cellFactory; }
  DungeonRoomTileViewFactory& RoomFactory() { return _roomFactory; }
  engine::Transform* GetRoot() const { return _root.Get(); }

  /// The nearest place above the opened rooms.
  engine::Vector3 GetClosestPoint(engine::Vector3 position) const;
  static bool HasTrigger(DungeonRoomType roomType) {
    return roomType == DungeonRoomType::Monster || roomType == DungeonRoomType::Boss;
  }
  /// Once a frame: shows what has come into view and hides what has left it.
  void UpdateCamera(const engine::Camera* camera);
  void RefreshTile(WorldCoordinate location, bool force);
  DungeonCellTile* GetCellTile(int32_t x, int32_t y) const;
  DungeonRoomTile* GetRoomTile(int32_t x, int32_t y) const;

  void OnDungeonCellChanged(WorldCoordinate location);
  void OnDungeonCellEnableChanged(WorldCoordinate location);
  void OnDungeonRoomChanged(WorldCoordinate location);
  void OnFogOfWarChanged(const FogOfWar::Cells& cells);

 private:
  using Tree = QuadTree<DungeonQuadTreeData>;
  using Node = std::unique_ptr<Tree::Node>;
  using Tiles = std::vector<std::unique_ptr<DungeonTile>>;
  using VisibleTiles = std::vector<DungeonTile*>;
  /// A kind of tiles with what the camera has seen of it.
  struct Layer {
    Tiles tiles;  // row by row
    int32_t width = 0, height = 0;
    Tree tree;
    VisibleTiles last;     // seen by the last pass of the camera
    VisibleTiles current;  // and by the running one
    VisibleTiles fresh;    // of those the ones that were out of view

    DungeonTile* At(WorldCoordinate location) const;
  };

  void InitGridView();
  template <class Tile>
  void FillLayer(Layer& layer, int32_t width, int32_t height);
  void AddTrigger(const DungeonRoom& room);
  /// To the pieces whose look depends on that cell.
  void TellOfSight(WorldCoordinate changed) const;
  /// Cuts a square of the ground into four, `depth` times. A leaf has the tile below its middle.
  Node DivideQuadTree(const Layer& layer, engine::Vector3 min, float size, int32_t depth,
                      WorldCoordinate (DungeonGrid::*toCoords)(float, float) const) const;
  /// `crossed`: a bit for each plane of the frustum that cuts through what is around the node.
  void Cull(const Tree::Node& node, const AABB& frustumBox, uint32_t crossed, Layer& layer);
  void ShowVisible(Layer& layer) const;

  engine::Matrix _lastSight{0};  // of the camera's last pass
  engine::Frustum _frustumPlanes;
  DungeonCellTileViewFactory _cellFactory;
  DungeonRoomTileViewFactory _roomFactory;
  std::shared_ptr<DungeonGrid> _grid;
  std::shared_ptr<FogOfWar> _fog;
  Layer _cells;
  Layer _rooms;
  std::unordered_map<int32_t, std::unique_ptr<DungeonRoomTileTrigger>> _triggers;  // by room
  Ref<engine::Transform> _root;
  int64_t _circle = 1;  // counts the passes of the camera
};
