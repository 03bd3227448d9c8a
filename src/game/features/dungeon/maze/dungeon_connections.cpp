// How the rooms of a maze connect: doors by the rooms' state, and the graphs of the path search.
#include <algorithm>
#include <limits>

#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/maze/dungeon_grid.h"

// Sets the doors by what the rooms beside them hold, and gives the path search its neighbours and
// step costs, once over cells and once over rooms. A direction serves both to look up a door and,
// through the offset here, to reach the room behind it, so the two must agree: up is +y and right
// is +x. Two neighbouring rooms share one door, which is why a change made for one room has to
// respect the other.
WorldCoordinate DungeonGrid::GetOffset(DoorDirection direction) {
  switch (direction) {
    case DoorDirection::Up:
      return {0, 1};
    case DoorDirection::Down:
      return {0, -1};
    case DoorDirection::Left:
      return {-1, 0};
    case DoorDirection::Right:
      return {1, 0};
  }
  return {};
}

// Opens all doors first, then visits the rooms that may need theirs shut. It passes false for
// `triggerEvent` throughout.
void DungeonGrid::SetDoorsState() {
  for (const auto& door : _doorMgr->AllDoors()) _doorMgr->EnableDoor(door.get(), false, false);
  for (const auto& [index, room] : _allRooms) {
    const bool isTreasureRoom =
        room->type == DungeonRoomType::Treasure && DungeonUtils::IsTreasureRoom(index, *_dungeonData);
    // Other rooms are skipped rather than opened, since opening their doors could undo what a
    // fight room next to them has just shut.
    if (!room->IsFightRoom() && !isTreasureRoom) {
      continue;
    }
    // A fight room starts shut; a treasure room is shut until its switch has been triggered.
    const bool isShut = room->IsFightRoom() || !GearDoorOpen(index);
    for (const DoorDirection direction : AllDoorDirections) {
      DungeonDoor* door = _doorMgr->GetDoor(room->location, direction);
      // The type comes first because it adds two side cells to the door, which the call below must
      // then cover as well.
      if (isTreasureRoom) _doorMgr->SetDoorType(door, DungeonCellType::TreasureDoor, false);
      _doorMgr->EnableDoor(door, isShut, false);
    }
  }
}

// Goes from triggered switches to the rooms they open. With `gear_list` {4: 9} and `gear_state`
// [4], room 9 is open and room 4 is not.
bool DungeonGrid::GearDoorOpen(int32_t roomIndex) const {
  const DungeonMazeExtData& data = _dungeonData->maze_ext;
  return std::ranges::any_of(data.gear_state, [&](int32_t room) {
    const int32_t* opened = data.gear_list.Find(room);
    return opened && *opened == roomIndex;
  });
}

void DungeonGrid::ProcessRoomDoors(int32_t x, int32_t y) {
  for (const DoorDirection direction : AllDoorDirections) ProcessDoorState(x, y, direction);
}

// Opens the door unless the room behind it has a reason of its own to keep it shut; in that case
// the door is left as it is.
void DungeonGrid::ProcessDoorState(int32_t roomX, int32_t roomY, DoorDirection direction) {
  DungeonDoor* door = GetDoor(roomX, roomY, direction);
  if (!door) {
    return;
  }
  const int32_t next = RoomCoord2Index(WorldCoordinate(roomX, roomY) + GetOffset(direction));
  // Worked out from the current data instead of the type stored in the room, so a neighbour that
  // has not been rebuilt yet is still judged correctly.
  const DungeonRoomType type = GetRoomTypeByIndex(next);
  const bool staysShut =
      type == DungeonRoomType::Monster || type == DungeonRoomType::Boss ||
      (type == DungeonRoomType::Treasure && DungeonUtils::IsTreasureRoom(next, *_dungeonData));
  if (!staysShut) {
    _doorMgr->EnableDoor(door, false, true);
  }
}

// Passing false as `enable` opens the doors. Unlike ProcessRoomDoors, this does not ask what lies
// behind them.
void DungeonGrid::CloseDoor(WorldCoordinate roomCoord) {
  for (const DoorDirection direction : AllDoorDirections) {
    _doorMgr->EnableDoor(_doorMgr->GetDoor(roomCoord, direction), false, true);
  }
}

// A treasure room is cut off until its switch is triggered, a hidden room until it has a door at
// all, open or shut. Any other index is cut off only if no such room exists.
bool DungeonGrid::IsRoomIsolate(int32_t roomIndex) const {
  if (DungeonUtils::IsTreasureRoom(roomIndex, *_dungeonData)) {
    return !GearDoorOpen(roomIndex);
  }
  if (DungeonUtils::IsHiddenRoom(roomIndex, *_dungeonData)) {
    return !_doorMgr->HasDoor(RoomIndex2Coord(roomIndex));
  }
  return !_allRooms.contains(roomIndex);
}

DungeonRoom* DungeonGrid::GetNearbyRoom(int32_t roomIndex) const {
  const WorldCoordinate from = RoomIndex2Coord(roomIndex);
  DungeonRoom* nearest = nullptr;
  int32_t distance = 10000;
  for (const auto& [index, room] : _allRooms) {
    const int32_t own = from.AbsDistance(room->location);
    // The strict comparison keeps the first of several equally near rooms, and a room 10000 or
    // more away is not found.
    if (index != roomIndex && own < distance && !IsRoomIsolate(index)) {
      nearest = room.get();
      distance = own;
    }
  }
  return nearest;
}

int32_t DungeonGrid::GetNearestRoom(WorldCoordinate cellCoord) const {
  int32_t nearest = -1;
  int32_t distance = std::numeric_limits<int32_t>::max();
  for (const auto& [index, room] : _allRooms) {
    const int32_t own = cellCoord.AbsDistance(GetRoomCenter(room->location));
    if (own < distance && IsRoomIsolate(index)) {
      nearest = index;
      distance = own;
    }
  }
  return nearest;
}

std::vector<DungeonRoom*> DungeonGrid::GetAroundConnectivityRoom(int32_t roomIdx) const {
  const auto [x, y] = RoomIndex2Coord(roomIdx);
  return GetAroundConnectivityRoom(x, y);
}

// A shut door connects here too, whereas NeighbourRooms asks for one that can be walked through.
std::vector<DungeonRoom*> DungeonGrid::GetAroundConnectivityRoom(int32_t x, int32_t y) const {
  std::vector<DungeonRoom*> rooms;
  for (const DoorDirection direction :
       {DoorDirection::Left, DoorDirection::Right, DoorDirection::Up, DoorDirection::Down}) {
    const auto [nextX, nextY] = WorldCoordinate(x, y) + GetOffset(direction);
    DungeonRoom* room = GetDoor(x, y, direction) ? GetRoom(nextX, nextY) : nullptr;
    if (room) rooms.push_back(room);
  }
  return rooms;
}

const std::vector<DungeonCell*>& DungeonGrid::Neighbours(const DungeonCell* current,
                                                         const std::vector<WorldCoordinate>& validRooms) {
  struct Step {
    int32_t x, y;
    int64_t cost;
  };
  // A diagonal step costs 14 because 10 times the root of 2 is about 14.1, which keeps the costs
  // whole numbers.
  constexpr Step steps[] = {{0, 1, 10},  {-1, 1, 14},  {1, 1, 14},  {1, 0, 10},
                            {0, -1, 10}, {-1, -1, 14}, {1, -1, 14}, {-1, 0, 10}};
  // The result lives in a member that the next call overwrites, so a caller must finish with it or
  // copy it first.
  _neighbourCells.clear();
  if (current) {
    for (const Step& step : steps) {
      const WorldCoordinate next = current->WorldCoordinate() + WorldCoordinate(step.x, step.y);
      if (IsValidCellCoords(next, validRooms)) {
        DungeonCell& cell = GetCell(next.X, next.Y);
        // The cost is stored in the cell itself and holds only for the step from `current`;
        // reaching the same cell from another side replaces it. Whether the cell can be walked on
        // is not checked here.
        cell.Cost = step.cost;
        _neighbourCells.push_back(&cell);
      }
    }
  }
  return _neighbourCells;
}

bool DungeonGrid::IsValidCellCoords(WorldCoordinate coords,
                                    const std::vector<WorldCoordinate>& validRooms) const {
  if (!IsValidCellCoords(coords.X, coords.Y)) {
    return false;
  }
  const WorldCoordinate room = GetRoomCoordByCellCoord(coords);
  return std::ranges::find(validRooms, room) != validRooms.end() && GetRoom(room.X, room.Y);
}

const std::vector<DungeonRoom*>& DungeonGrid::NeighbourRooms(const DungeonRoom* current) {
  _neighbourRooms.clear();
  if (current) {
    for (const DoorDirection direction : AllDoorDirections) {
      const DungeonDoor* door = _doorMgr->GetDoor(current->location, direction);
      const auto [x, y] = current->location + GetOffset(direction);
      DungeonRoom* next = door && door->CanWalkThrough() ? GetRoom(x, y) : nullptr;
      if (next) _neighbourRooms.push_back(next);
    }
  }
  return _neighbourRooms;
}

// A pair without a passable door is not refused but costs as much as a thousand open doors.
int64_t DungeonGrid::Cost(const DungeonRoom& current, const DungeonRoom& next) const {
  for (const DoorDirection direction : AllDoorDirections) {
    if (current.location + GetOffset(direction) == next.location) {
      const DungeonDoor* door = _doorMgr->GetDoor(current.location, direction);
      return door && door->CanWalkThrough() ? 10 : 10000;
    }
  }
  return 10000;
}
