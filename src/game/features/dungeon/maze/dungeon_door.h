// Doors of a maze: openings of three cells in the walls between rooms.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "game/features/dungeon/maze/dungeon_types.h"
#include "util/coordinate.h"

class DungeonGrid;

class DungeonDoor {
 public:
  int32_t doorIndex = 0;  // the room in whose left or lower wall the door is
  int32_t startIdx = 0;   // the opening, counted along the wall from the room's first cell
  int32_t endIdx = 0;     // one beyond its last cell
  DoorAxis doorAxis = DoorAxis::Horizontal;
  bool enabled = false;  // shut
  DoorType doorType = DoorType::common;

  /// The opening, then jambs and what a blast has added.
  const std::vector<int32_t>& Cells() const { return _doorCells; }
  void AddCell(int32_t cellIdx);
  /// Beasts walk through shut common doors: those only hold back the fight's monsters.
  bool CanWalkThrough() const { return doorType == DoorType::common || !enabled; }
  void Clear();

 private:
  std::vector<int32_t> _doorCells;
};

class DungeonDoorManager {
 public:
  explicit DungeonDoorManager(DungeonGrid& grid);

  /// The door of a room in that direction, or null.
  DungeonDoor* GetDoor(int32_t roomX, int32_t roomY, DoorDirection direction) const;
  DungeonDoor* GetDoor(WorldCoordinate room, DoorDirection direction) const {
    return GetDoor(room.X, room.Y, direction);
  }
  /// The door to which a cell belongs, or null.
  DungeonDoor* GetDoor(int32_t gridX, int32_t gridY) const;
  /// A new door at a random place of the wall; null at the maze's border. There must be none yet.
  DungeonDoor* CreateDoor(int32_t roomX, int32_t roomY, DoorDirection direction);

  /// A treasure door also takes the two cells beside its opening.
  void SetDoorType(DungeonDoor* door, DungeonCellType cellType, bool triggerEvent);
  /// Shuts a door, or opens it.
  void EnableDoor(DungeonDoor* door, bool enable, bool triggerEvent);
  void FixDisabledDoorCorner(DungeonDoor* door, bool triggerEvent);
  void AddCellToDoor(WorldCoordinate coordinate, DungeonDoor& door);

  bool DoorOpen(WorldCoordinate room, DoorDirection direction) const;
  bool HasDoorOpen(WorldCoordinate room) const;
  bool HasDoor(WorldCoordinate room, DoorDirection direction) const;
  bool HasDoor(WorldCoordinate room) const;
  /// In the order in which they were made.
  const std::vector<std::unique_ptr<DungeonDoor>>& AllDoors() const { return _allDoors; }

  /// The cell of the wall beside the first floor cell of the door's room.
  WorldCoordinate GetDoorStart(const DungeonDoor& door) const;
  /// A cell of the door's wall, counted from its start.
  WorldCoordinate CellAt(const DungeonDoor& door, int32_t offset) const;
  WorldCoordinate GetDoorCenter(const DungeonDoor& door) const { return CellAt(door, door.startIdx + 1); }

 private:
  struct Slot {
    std::vector<DungeonDoor*>* doors = nullptr;
    size_t index = 0;
    DoorAxis axis = DoorAxis::Horizontal;
  };
  /// Where a room keeps the door in that direction; nowhere at the upper and the right border.
  Slot SlotOf(int32_t roomX, int32_t roomY, DoorDirection direction) const;

  mutable std::vector<DungeonDoor*> _yDoors;  // in the left wall of each room
  mutable std::vector<DungeonDoor*> _xDoors;  // in the lower wall
  DungeonGrid& _grid;
  std::unordered_map<int32_t, DungeonDoor*> _cellIndex2Door;
  std::vector<std::unique_ptr<DungeonDoor>> _allDoors;
};
