// The kinds of cells, rooms, doors and contents of a maze. Their values stand in themes and decide
// priorities.
#pragma once

#include <cstdint>

/// A cell's type is only ever raised, except by force: what comes later here wins.
enum class DungeonCellType : int32_t {
  None = 0,  // between two rooms that no path uses
  Wall = 1,
  Door = 2,           // the opening of a common door
  TreasureDoor = 3,   // the opening of a treasure room's door
  TreasureDoorL = 4,  // the jamb beside it at its lower end
  TreasureDoorR = 5,  // and at its higher end
  Blank = 6,          // floor of a room that no path uses
  Walkable = 7,
  Decorate = 8,  // floor under decoration
  Treasure = 9,  // a chest
  Gear = 10,     // a floor switch
  Block = 11,    // a wall that nothing can break
};

/// How a wall runs, or which walls touch a floor cell: up 1, left 2, down 4, right 8. `EdgeOn` is for a
/// corner that only the diagonal neighbour has.
enum class DungeonCellAxis : int32_t {
  WallOnUp = 1,
  WallOnLeft = 2,
  WallOnLeftUp = 3,
  WallOnDown = 4,
  WallOnLeftDown = 6,
  WallOnRight = 8,
  WallOnRightUp = 9,
  WallOnRightDown = 12,
  EdgeOnLeftUp = 19,
  EdgeOnLeftDown = 22,
  EdgeOnRightUp = 25,
  EdgeOnRightDown = 28,
  Vertical = 254,    // along y
  Horizontal = 255,  // along x
};

enum class AdditiveLayerType : int32_t { None = 0, Decorate = 1, Edge = 2 };

enum class DungeonRoomType : int32_t {
  None = 0,
  Monster = 1,
  Treasure = 2,
  Boss = 3,
  Next = 4,  // the way to the next floor, without a boss
  Entrance = 5,
};

enum class DungeonElementType : int32_t { None = 0, Monster = 1, Treasure = 2, Gear = 3 };

enum class DoorAxis : int32_t { Horizontal = 0, Vertical = 1 };
enum class DoorDirection : int32_t { Up = 0, Down = 1, Left = 2, Right = 3 };
inline constexpr DoorDirection AllDoorDirections[] = {DoorDirection::Up, DoorDirection::Down,
                                                      DoorDirection::Left, DoorDirection::Right};
enum class DoorType : int32_t { common = 0, treasure = 1 };
