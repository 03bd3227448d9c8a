// The maze of a dungeon floor: how it is made, and what changes in it.
//
//   db::Dungeon& run = call.Own<db::Dungeon>(in.is_secret);
//   run.i_difficult = ...; run.i_dungeon = ...; run.dungeon_floor = 1;
//   MakeFloor(call, run);                     // Enter and EnterNext
//   ClearRoom(call, run, in.room);            // Battle, after a win
#pragma once

#include <cstdint>
#include <vector>

#include "server/db/dungeon.h"
#include "server/rules/call.h"
#include "server/rules/deeds.h"
#include "server/table/dungeon_main.h"
#include "server/table/dungeon_skill.h"

namespace server {

/// Gives a run a new maze by its floor's row, with a `ctime` that none of its floors has had.
void MakeFloor(Call& call, db::Dungeon& run);

/// The drop groups from which the chests of a floor are filled.
struct ChestDrops {
  std::vector<int64_t> ordinary;
  std::vector<int64_t> treasure;
  std::vector<int64_t> hidden;
};
struct MazeWithContents {
  Maze maze;
  MazeContents contents;
};
/// The same seed gives the same maze.
MazeWithContents MakeMaze(const table::DungeonMain& floor, const ChestDrops& drops, uint64_t seed);

/// Whether a room has monsters or a boss.
bool HasMonsters(const db::Dungeon& run, int64_t room);
/// Whether the squad gets from the entrance to the way down without meeting anybody.
bool IsWayDownFree(const db::Dungeon& run);
/// Takes beaten monsters out of the maze; a boss leaves a chest. Clients hear that the room has changed.
void ClearRoom(Call& call, db::Dungeon& run, int64_t room);
/// Tells the player's client to build a room again. The command follows the row.
void PushRoomChange(Call& call, int64_t room);

/// What an exploration skill does to the floor, be it a beast's or that of a used item. `room` is the one
/// aimed at.
void ApplyExploration(Call& call, db::Dungeon& run, const table::DungeonSkill& skill, int64_t room);

/// Gives the squad a powder keg for each wall that it didn't come to blow up before the game was closed.
void ReturnBlasts(Call& call, int64_t isSecret);

/// Puts loot into the backpack of a run: things for use there, and rewards to take away.
void PutIntoBackpack(Call& call, int64_t isSecret, const Amounts& loot);

namespace deed {
/// The subject is `is_secret`; the count is 1.
inline constexpr DeedKind FoundHiddenRoom{"found_hidden_room"};
}  // namespace deed

}  // namespace server
