// DungeonCell: one square of a maze.
#pragma once

#include <cstddef>
#include <functional>
#include <optional>

#include "game/features/dungeon/maze/dungeon_theme.h"

/// Cells are equal when they stand at the same place.
class DungeonCell {
 public:
  explicit DungeonCell(WorldCoordinate coords) : _coords(coords) {}

  int64_t Cost = 0;  // of the step into it, as DungeonGrid::Neighbours has last said

  DungeonCellType CellType() const { return _cellType; }
  /// For a door: whether it is shut.
  bool Enabled() const { return _enable; }
  const ::WorldCoordinate& WorldCoordinate() const { return _coords; }
  /// 1 and 2 in the two rings along the walls of a room, 100 elsewhere.
  int32_t WallDistance() const { return _wallDistance; }
  int32_t RoomIndex() const { return _roomIndex; }

  DungeonCellAxis CellAxis = DungeonCellAxis::Horizontal;
  int32_t RandomSeed = 100;  // decides how the cell looks
  int32_t ReferenceID = -1;  // the first cell of the wall piece that this one is the second cell of
  int32_t CellWidth = 1;     // of the wall piece that begins here
  int32_t CellHeight = 1;
  std::optional<::AdditiveLayer> AdditiveLayer;

  /// Only a higher type replaces another. Returns whether it did.
  bool SetType(DungeonCellType type) { return type > _cellType && SetTypeForce(type); }
  bool SetTypeForce(DungeonCellType type) { return std::exchange(_cellType, type) != type; }
  bool SetEnable(bool enable) { return std::exchange(_enable, enable) != enable; }
  /// The first one stays.
  void SetRoomIndex(int32_t index) { _roomIndex = _roomIndex == -1 ? index : _roomIndex; }
  void SetWallDistance(int32_t distance) { _wallDistance = distance; }
  ::AdditiveLayer& CreateAdditiveLayer() { return AdditiveLayer ? *AdditiveLayer : AdditiveLayer.emplace(); }

  bool CanWalk() const;
  bool CanDestroy() const;
  bool DisplayInMinimap() const;

  bool operator==(const DungeonCell& other) const { return _coords == other._coords; }

 private:
  DungeonCellType _cellType = DungeonCellType::None;
  bool _enable = true;
  ::WorldCoordinate _coords;
  int32_t _wallDistance = 100;
  int32_t _roomIndex = -1;
};
