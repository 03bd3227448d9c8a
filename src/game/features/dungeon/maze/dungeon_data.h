// DungeonData: what the server and the theme say of a dungeon floor; a grid is built from it.
#pragma once

#include <memory>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"
#include "game/features/dungeon/maze/dungeon_theme.h"

/// Rooms count row by row from the lower left. In every path two rooms in a row are neighbours.
struct DungeonMazeData {
  int32_t width = 0;  // in rooms
  int32_t height = 0;
  std::vector<int32_t> main_path;  // from the entrance to the last room
  std::vector<std::vector<int32_t>> branch_path;
  std::vector<std::vector<int32_t>> treasure_path;  // each ends in a treasure room
  std::vector<int32_t> hidden_path;

  /// Takes over the column "maze"; anything but an object changes nothing.
  void Decode(const Json& orgData);
};

struct DungeonMazeExtData {
  OrderedMap<int32_t, int32_t> monster_list;  // by room: its row of DungeonMonsterGroup
  OrderedMap<int32_t, int32_t> boss_list;
  OrderedMap<int32_t, int32_t> event_list;
  OrderedMap<int32_t, OrderedMap<int32_t, int32_t>> treasure_list;  // by room: the chest's items
  OrderedMap<int32_t, int32_t> gear_list;  // by room with a switch: the treasure room that it opens
  std::vector<int32_t> gear_state;         // rooms whose switch has been triggered
  std::vector<int32_t> bomb_list;          // cells where walls were blown up
  std::vector<int32_t> explored_list;

  /// Takes over the column "maze_ext"; anything but an object changes nothing.
  void Decode(const Json& orgData);
};

/// Made by the dungeon's module for each floor and refilled in place, also below a grid that is in use.
struct DungeonData {
  int32_t roomSize = 7;  // cells along a side
  float cellSize = 10;   // units of the scene
  std::shared_ptr<DungeonTheme> theme = std::make_shared<DungeonTheme>();
  int32_t isSecret = 0;
  DungeonMazeData maze;
  DungeonMazeExtData maze_ext;
};

/// The push "dungeon_change".
struct DungeonChangePayload {
  int32_t room = -1;

  void ReadJson(const Json& token);
};
