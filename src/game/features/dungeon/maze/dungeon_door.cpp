// Finds, makes, opens and shuts the doors of a maze.
#include "game/features/dungeon/maze/dungeon_door.h"

#include <algorithm>

#include "engine/math/random.h"
#include "game/features/dungeon/maze/dungeon_grid.h"

// Keeps the doors so that they can be found from either adjoining room or from a cell. `_allDoors`
// owns them, while the slots and the map by cell only point to them. CreateDoor chooses the
// opening and registers its cells; SetDoorType and EnableDoor then write to those cells in the
// grid. A cell is listed once however often it is added, so setting a type twice does no harm.
void DungeonDoor::AddCell(int32_t cellIdx) {
  if (std::ranges::find(_doorCells, cellIdx) == _doorCells.end()) {
    _doorCells.push_back(cellIdx);
  }
}

void DungeonDoor::Clear() {
  startIdx = endIdx = 0;
  _doorCells.clear();
}

DungeonDoorManager::DungeonDoorManager(DungeonGrid& grid) : _grid(grid) {
  const auto rooms = static_cast<size_t>(grid.RoomWidth() * grid.RoomHeight());
  // Both lists have a slot for each room: one for the door on its left side, one for the door on
  // its lower side.
  _yDoors.resize(rooms);
  _xDoors.resize(rooms);
  // Growing beyond this is fine, since the doors are allocated singly and pointers to them stay
  // valid.
  _allDoors.reserve(16);
}

// Maps both views of a door to one slot, that of the upper or right room. In a maze 4 rooms wide,
// Up from room 5 and Down from room 9 both give `_xDoors[9]`. There is no slot above the top row
// or right of the last column.
DungeonDoorManager::Slot DungeonDoorManager::SlotOf(int32_t x, int32_t y, DoorDirection direction) const {
  const int32_t width = _grid.RoomWidth();
  const int32_t height = _grid.RoomHeight();
  if (x < 0 || y < 0 || x >= width || y >= height) {
    return {};
  }
  const auto room = static_cast<size_t>(_grid.RoomCoord2Index(x, y));
  switch (direction) {
    case DoorDirection::Up:
      return y < height - 1 ? Slot{&_xDoors, room + static_cast<size_t>(width), DoorAxis::Horizontal}
                            : Slot{};
    case DoorDirection::Down:
      return {&_xDoors, room, DoorAxis::Horizontal};
    case DoorDirection::Left:
      return {&_yDoors, room, DoorAxis::Vertical};
    case DoorDirection::Right:
      return x < width - 1 ? Slot{&_yDoors, room + 1, DoorAxis::Vertical} : Slot{};
  }
  return {};
}

DungeonDoor* DungeonDoorManager::GetDoor(int32_t roomX, int32_t roomY, DoorDirection direction) const {
  const Slot slot = SlotOf(roomX, roomY, direction);
  return slot.doors ? (*slot.doors)[slot.index] : nullptr;
}

DungeonDoor* DungeonDoorManager::GetDoor(int32_t gridX, int32_t gridY) const {
  const auto found = _cellIndex2Door.find(_grid.CellCoord2Index(gridX, gridY));
  return found == _cellIndex2Door.end() ? nullptr : found->second;
}

DungeonDoor* DungeonDoorManager::CreateDoor(int32_t roomX, int32_t roomY, DoorDirection direction) {
  const Slot slot = SlotOf(roomX, roomY, direction);
  if (!slot.doors) {
    return nullptr;
  }
  const int32_t roomSize = _grid.GridRoomSize();
  // A room of 7 gets doors 3 cells wide, a room of 5 gets 2.
  const int32_t doorWidth = std::min(roomSize / 2, 3);
  DungeonDoor& door = *_allDoors.emplace_back(std::make_unique<DungeonDoor>());
  door.doorIndex = static_cast<int32_t>(slot.index);
  door.doorAxis = slot.axis;
  door.startIdx = engine::SharedRandom().Range(0, roomSize - doorWidth);
  // One past the last cell: a start of 2 with a width of 3 covers offsets 2, 3 and 4, and the end
  // is 5.
  door.endIdx = door.startIdx + doorWidth;
  (*slot.doors)[slot.index] = &door;
  for (int32_t i = door.startIdx; i < door.endIdx; ++i) {
    // Only ties the cells to the door; their types in the grid are not changed here.
    AddCellToDoor(CellAt(door, i), door);
  }
  return &door;
}

void DungeonDoorManager::SetDoorType(DungeonDoor* door, DungeonCellType cellType, bool triggerEvent) {
  if (!door) {
    return;
  }
  const auto force = [&](int32_t offset, DungeonCellType type) {
    const WorldCoordinate cell = CellAt(*door, offset);
    _grid.SetCellTypeForce(cell.X, cell.Y, type, triggerEvent);
    return cell;
  };
  for (int32_t i = door->startIdx; i < door->endIdx; ++i) {
    force(i, cellType);
  }
  if (cellType == DungeonCellType::TreasureDoor) {
    door->doorType = DoorType::treasure;
    // The side pieces lie just outside the opening, at offsets 1 and 5 for an opening of 2 to 4.
    // They join the door's cells so that EnableDoor reaches them, but `startIdx` and `endIdx` keep
    // describing the opening alone.
    AddCellToDoor(force(door->startIdx - 1, DungeonCellType::TreasureDoorL), *door);
    AddCellToDoor(force(door->endIdx, DungeonCellType::TreasureDoorR), *door);
  }
}

// Enabled means shut. The flag is kept in the door and in each of its cells, and both must change
// together: DoorOpen reads the door, DungeonCell::CanWalk the cell.
void DungeonDoorManager::EnableDoor(DungeonDoor* door, bool enable, bool triggerEvent) {
  if (!door) {
    return;
  }
  door->enabled = enable;
  for (const int32_t index : door->Cells()) {
    const WorldCoordinate cell = _grid.CellIndex2Coord(index);
    _grid.SetCellEnable(cell.X, cell.Y, enable, triggerEvent);
  }
}

// Shuts single cells of a door where at least two of the four adjacent cells are shut ordinary
// doors, as where doors meet at a corner. The door's own `enabled` stays as it was.
void DungeonDoorManager::FixDisabledDoorCorner(DungeonDoor* door, bool triggerEvent) {
  if (!door) {
    return;
  }
  const auto isShutDoor = [this](int32_t x, int32_t y) {
    const DungeonCell& cell = _grid.GetCell(x, y);
    return cell.CellType() == DungeonCellType::Door && cell.Enabled();
  };
  for (const int32_t index : door->Cells()) {
    const auto [x, y] = _grid.CellIndex2Coord(index);
    // The cells are handled in turn, so one shut here already counts for those after it.
    if (isShutDoor(x, y + 1) + isShutDoor(x, y - 1) + isShutDoor(x - 1, y) + isShutDoor(x + 1, y) >= 2) {
      _grid.SetCellEnable(x, y, true, triggerEvent);
    }
  }
}

void DungeonDoorManager::AddCellToDoor(WorldCoordinate coordinate, DungeonDoor& door) {
  const int32_t index = _grid.CellCoord2Index(coordinate);
  _cellIndex2Door[index] = &door;
  door.AddCell(index);
}

// A side without a door counts as not open.
bool DungeonDoorManager::DoorOpen(WorldCoordinate room, DoorDirection direction) const {
  const DungeonDoor* door = GetDoor(room, direction);
  return door && !door->enabled;
}

bool DungeonDoorManager::HasDoorOpen(WorldCoordinate room) const {
  return std::ranges::any_of(AllDoorDirections, [&](DoorDirection way) { return DoorOpen(room, way); });
}

bool DungeonDoorManager::HasDoor(WorldCoordinate room, DoorDirection direction) const {
  return GetDoor(room, direction) != nullptr;
}

// Shut doors count too; HasDoorOpen tells whether one is open.
bool DungeonDoorManager::HasDoor(WorldCoordinate room) const {
  return std::ranges::any_of(AllDoorDirections, [&](DoorDirection way) { return HasDoor(room, way); });
}

WorldCoordinate DungeonDoorManager::GetDoorStart(const DungeonDoor& door) const {
  // `doorIndex` is the slot's index and so names the room above or to the right of the door. One
  // cell back from that room's first cell is the line between the two rooms.
  const WorldCoordinate first = _grid.GetRoomStart(_grid.RoomIndex2Coord(door.doorIndex));
  return door.doorAxis == DoorAxis::Vertical ? first - WorldCoordinate(1, 0) : first - WorldCoordinate(0, 1);
}

// Offsets run upwards along a vertical door and to the right along a horizontal one.
WorldCoordinate DungeonDoorManager::CellAt(const DungeonDoor& door, int32_t offset) const {
  const bool isUpright = door.doorAxis == DoorAxis::Vertical;
  return GetDoorStart(door) + WorldCoordinate(isUpright ? 0 : offset, isUpright ? offset : 0);
}
