// DungeonRoomManager: the rooms that the player has opened, the box around them, and where the squad has
// been.
#pragma once

#include <vector>

#include "game/features/kingdom/map_utils.h"

class DungeonGrid;

class DungeonRoomManager {
 public:
  explicit DungeonRoomManager(const DungeonGrid& grid) : _grid(grid) { UpdateBoundary(); }

  void InitOpenRooms(std::vector<int32_t> rooms);
  /// Opens the room in which the squad is and, unless monsters live there, those behind its doors. Returns
  /// whether any was opened.
  bool UpdateRooms(int32_t currentRoom);
  bool RoomOpened(int32_t roomIndex) const;
  /// The squad stands in this room.
  void Enter(int32_t roomIndex);
  bool WasEntered(int32_t roomIndex) const;
  const std::vector<int32_t>& EnteredRooms() const { return _enteredRooms; }
  /// In the order in which they were opened.
  const std::vector<int32_t>& OpenRooms() const { return _openRooms; }
  /// Without an opened room its lower corner lies above the upper one.
  const AABB& Boundary() const { return _boundary; }
  /// The room and those behind its doors. The list is reused by the next call.
  const std::vector<int32_t>& GetNearByIncludeSelf(int32_t roomIndex);
  void Release() {}

 private:
  bool Open(int32_t roomIndex);
  void UpdateBoundary();
  AABB GetRoomBound(int32_t roomIndex) const;

  const DungeonGrid& _grid;
  std::vector<int32_t> _tempRooms;
  AABB _boundary;
  std::vector<int32_t> _openRooms;
  std::vector<int32_t> _enteredRooms;
};
