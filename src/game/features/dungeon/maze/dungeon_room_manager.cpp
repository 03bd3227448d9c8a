// Keeps the list of opened rooms.
#include "game/features/dungeon/maze/dungeon_room_manager.h"

#include <algorithm>
#include <limits>

#include "game/features/dungeon/maze/dungeon_grid.h"

using engine::Vector3;

// The list is taken as it is: duplicates stay, and negative entries are skipped by UpdateBoundary.
void DungeonRoomManager::InitOpenRooms(std::vector<int32_t> rooms) {
  _openRooms = std::move(rooms);
  UpdateBoundary();
}

bool DungeonRoomManager::UpdateRooms(int32_t currentRoom) {
  const DungeonRoom* room = _grid.GetRoom(currentRoom);
  if (!room) {
    return false;
  }
  if (room->GetElement(DungeonElementType::Monster)) {
    return Open(currentRoom);
  }
  bool hasOpened = false;
  // The |= calls Open for each room even after one has returned true, where || would stop. Open
  // must leave _tempRooms alone, since this loop runs through it.
  for (const int32_t near : GetNearByIncludeSelf(currentRoom)) {
    hasOpened |= Open(near);
  }
  return hasOpened;
}

bool DungeonRoomManager::Open(int32_t roomIndex) {
  if (RoomOpened(roomIndex)) {
    return false;
  }
  _openRooms.push_back(roomIndex);
  UpdateBoundary();
  return true;
}

bool DungeonRoomManager::RoomOpened(int32_t roomIndex) const {
  return std::ranges::find(_openRooms, roomIndex) != _openRooms.end();
}

void DungeonRoomManager::Enter(int32_t roomIndex) {
  if (!WasEntered(roomIndex)) {
    _enteredRooms.push_back(roomIndex);
  }
}

bool DungeonRoomManager::WasEntered(int32_t roomIndex) const {
  return std::ranges::find(_enteredRooms, roomIndex) != _enteredRooms.end();
}

const std::vector<int32_t>& DungeonRoomManager::GetNearByIncludeSelf(int32_t roomIndex) {
  _tempRooms.assign(1, roomIndex);
  const WorldCoordinate room = _grid.RoomIndex2Coord(roomIndex);
  for (const DoorDirection direction : AllDoorDirections) {
    // HasDoor is asked, not DoorOpen, so a shut door counts as well.
    if (_grid.dungeonDoorManager().HasDoor(room, direction)) {
      _tempRooms.push_back(_grid.RoomCoord2Index(room + DungeonGrid::GetOffset(direction)));
    }
  }
  return _tempRooms;
}

// With a pitch of 20, room (2, 1) spans 40 to 60 in x and 20 to 40 in z; the box is one cell high.
AABB DungeonRoomManager::GetRoomBound(int32_t roomIndex) const {
  const WorldCoordinate room = _grid.RoomIndex2Coord(roomIndex);
  const float side = _grid.RoomPitch();
  const Vector3 corner(side * static_cast<float>(room.X), 0, side * static_cast<float>(room.Y));
  return {corner, corner + Vector3(side, _grid.GridCellSize(), side)};
}

// The upper corner can start at 0 because rooms lie at coordinates of 0 and above; the lower one
// starts at the largest float so that the first room replaces it.
void DungeonRoomManager::UpdateBoundary() {
  _boundary = {Vector3(std::numeric_limits<float>::max()), Vector3(0)};
  for (const int32_t index : _openRooms) {
    if (index >= 0) {
      const AABB room = GetRoomBound(index);
      _boundary = {glm::min(_boundary.min, room.min), glm::max(_boundary.max, room.max)};
    }
  }
}
