// What can be done with a cell, by its type.
#include "game/features/dungeon/maze/dungeon_cell.h"

// Derives what a cell allows from its type; only a treasure door also depends on `_enable`. An
// ordinary door counts as walkable here even while it is shut.
bool DungeonCell::CanWalk() const {
  switch (_cellType) {
    case DungeonCellType::Door:
    case DungeonCellType::Walkable:
    case DungeonCellType::Gear:
      return true;
    case DungeonCellType::TreasureDoor:
      return !_enable;
    default:
      return false;
  }
}

bool DungeonCell::CanDestroy() const {
  return _cellType == DungeonCellType::Wall || _cellType == DungeonCellType::Decorate;
}

bool DungeonCell::DisplayInMinimap() const {
  return CanWalk() || _cellType == DungeonCellType::Treasure;
}
