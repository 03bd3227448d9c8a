// Tiles: the cells and rooms of a maze as the view sees them. A tile has a view only while the camera looks
// at it.
#pragma once

#include <memory>

#include "engine/math/vector.h"
#include "game/base/tile.h"
#include "util/coordinate.h"

class DungeonCell;
class DungeonGridView;
class DungeonRoom;
class DungeonTileView;

class DungeonTile : public ITile {
 public:
  DungeonTile(DungeonGridView& gridView, WorldCoordinate location)
      : _gridView(gridView), _location(location) {}

  int64_t circle = 0;  // the last pass of the camera that has seen it

  DungeonGridView& GridView() const { return _gridView; }
  const std::shared_ptr<DungeonTileView>& TileView() const { return _view; }
  /// Of the cell, or of the room.
  const WorldCoordinate& Location() const { return _location; }

  virtual void Show();
  virtual void Hide();
  /// Shows the tile anew; with `force` in a new view, as its type may be another one by now.
  void Refresh(bool force);
  virtual engine::Vector3 GetPosition() const = 0;
  virtual void OnEnableChanged() {}

  // A tile of a maze carries no data of its own.
  void SetData(const std::any& data) override;
  std::any GetData() const override;
  void Reset() override;

 protected:
  virtual std::shared_ptr<DungeonTileView> CreateTileView() = 0;
  virtual void DestoryTileView(std::shared_ptr<DungeonTileView> view) = 0;

  DungeonGridView& _gridView;
  WorldCoordinate _location;
  std::shared_ptr<DungeonTileView> _view;
  bool _visible = false;
};

class DungeonCellTile final : public DungeonTile {
 public:
  using DungeonTile::DungeonTile;
  const DungeonCell& GetCell() const;
  engine::Vector3 GetPosition() const override;
  void OnEnableChanged() override;

 protected:
  std::shared_ptr<DungeonTileView> CreateTileView() override;
  void DestoryTileView(std::shared_ptr<DungeonTileView> view) override;
};

class DungeonRoomTile : public DungeonTile {
 public:
  using DungeonTile::DungeonTile;
  /// Null where no path leads.
  DungeonRoom* GetRoom() const;
  engine::Vector3 GetPosition() const override;

 protected:
  std::shared_ptr<DungeonTileView> CreateTileView() override;
  void DestoryTileView(std::shared_ptr<DungeonTileView> view) override;
};

/// Notices who enters a room with monsters, also out of view.
class DungeonRoomTileTrigger final : public DungeonRoomTile {
 public:
  using DungeonRoomTile::DungeonRoomTile;

 protected:
  std::shared_ptr<DungeonTileView> CreateTileView() override;
  void DestoryTileView(std::shared_ptr<DungeonTileView>) override {}
};
