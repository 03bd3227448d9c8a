// Decodes the maze that the server sends.
#include "game/features/dungeon/maze/dungeon_data.h"

#include "framework/core/data_utils.h"

namespace {

/// An absent key leaves the member empty, with a warning.
template <class T>
void Replace(const Json& token, const char* key, T& member) {
  // Turns the JSON of the maze's columns and of the change push into plain structs. Each member is
  // assigned whole, not merged, so a refill drops the previous floor's entries.
  member = DataUtils::ToObject<T>(token[key]);
}

}  // namespace

void DungeonMazeData::Decode(const Json& orgData) {
  if (!orgData.IsObject()) {
    return;
  }
  // A key missing from an object empties its own member while the others are still filled.
  Replace(orgData, "width", width);
  Replace(orgData, "height", height);
  Replace(orgData, "main_path", main_path);
  Replace(orgData, "branch_path", branch_path);
  Replace(orgData, "treasure_path", treasure_path);
  Replace(orgData, "hidden_path", hidden_path);
}

void DungeonMazeExtData::Decode(const Json& orgData) {
  if (!orgData.IsObject()) {
    return;
  }
  Replace(orgData, "monster_list", monster_list);
  Replace(orgData, "boss_list", boss_list);
  Replace(orgData, "event_list", event_list);
  Replace(orgData, "treasure_list", treasure_list);
  Replace(orgData, "gear_list", gear_list);
  Replace(orgData, "gear_state", gear_state);
  Replace(orgData, "bomb_list", bomb_list);
  Replace(orgData, "explored_list", explored_list);
}

void DungeonChangePayload::ReadJson(const Json& token) {
  // Replaces the default of -1 by whatever the key converts to.
  room = DataUtils::ToObject<int32_t>(token["room"]);
}
