// What the squad does on its way through a maze: it opens chests, throws switches, blows up walls and uses
// the skills of its beasts.
#include <algorithm>

#include "server/db/beast_dungeon.h"
#include "server/db/dungeon_package.h"
#include "server/features/dungeon/maze.h"
#include "server/features/dungeon_run/runs.h"
#include "server/op/beast_dungeon.h"
#include "server/rules/operation.h"
#include "server/table/benefits.h"
#include "server/table/dungeon_difficult.h"
#include "server/table/dungeon_item.h"
#include "server/table/dungeon_monster.h"
#include "server/table/dungeon_monster_group.h"
#include "server/table/dungeon_secret.h"

namespace server {
namespace {

// As the client builds rooms: their cells, and one cell of wall up to the next room.
constexpr int64_t RoomSize = 7;
// Each room's square begins with its wall: the room in column 2 has its wall at x = 16 and its own
// cells from 17 to 23. One more line of wall closes the maze, so 4 rooms are 4 * 8 + 1 = 33 cells
// wide.
constexpr int64_t RoomPitch = RoomSize + 1;
constexpr int64_t BlastRadius = 2;

// A package row's key has no player.
const Shared<db::DungeonPackage> ownerOfBackpack([](const db::DungeonPackage& item, Sharing& sharing) {
  sharing.With(Audience::Player(item.uid));
});

/// Refuses once the run is over, and while its floors are swept.
db::Dungeon& RunOf(Call& call, int64_t isSecret) {
  SquadIn(call, isSecret);
  return FloorOf(call, isSecret);
}

template <class T>
bool Holds(const std::vector<T>& list, const T& item) {
  return std::ranges::find(list, item) != list.end();
}

// Keeps each room in the list once, however often it is visited.
void Explore(db::Dungeon& run, int64_t room) {
  if (!Holds(run.maze_ext.explored_list, room)) {
    run.maze_ext.explored_list.push_back(room);
  }
}

// A treasure path starts in an ordinary room; only its last room is the locked one.
bool IsTreasureRoom(const Maze& maze, int64_t room) {
  return std::ranges::any_of(maze.treasure_path,
                             [=](const auto& path) { return !path.empty() && path.back() == room; });
}

// `gear_state` lists the rooms whose switch is thrown, and `gear_list` leads from such a room to
// the treasure room it opens. The -1 for a missing entry matches no room.
bool IsUnlocked(const db::Dungeon& run, int64_t treasureRoom) {
  return std::ranges::any_of(run.maze_ext.gear_state, [&](int64_t room) {
    return run.maze_ext.gear_list.Get(room, -1) == treasureRoom;
  });
}

bool IsOnPath(const std::vector<std::vector<int64_t>>& paths, int64_t room) {
  return std::ranges::any_of(paths, [=](const auto& path) { return Holds(path, room); });
}

// The rooms that the squad reaches without a switch or a blast. Treasure rooms and the hidden room
// don't count, although IsRoom accepts them.
bool IsUsedRoom(const Maze& maze, int64_t room) {
  return Holds(maze.main_path, room) || IsOnPath(maze.branch_path, room);
}

bool IsRoom(const Maze& maze, int64_t room) {
  return IsUsedRoom(maze, room) || IsOnPath(maze.treasure_path, room) || Holds(maze.hidden_path, room);
}

// Rooms are numbered row by row. In a maze 4 wide, room 5 is at x = 1, y = 1 and its neighbours
// are 4, 6, 1 and 9. The edge checks keep room 3 from having room 4 beside it.
std::vector<int64_t> RoomsAround(const Maze& maze, int64_t room) {
  std::vector<int64_t> rooms;
  const int64_t x = room % maze.width, y = room / maze.width;
  if (x > 0) rooms.push_back(room - 1);
  if (x + 1 < maze.width) rooms.push_back(room + 1);
  if (y > 0) rooms.push_back(room - maze.width);
  if (y + 1 < maze.height) rooms.push_back(room + maze.width);
  return rooms;
}

/// Whether a blast breaks the wall between two neighbouring rooms.
bool BreaksWall(const Maze& maze, int64_t pos, int64_t room, int64_t next) {
  const int64_t cellWidth = maze.width * RoomPitch + 1;
  const int64_t x = pos % cellWidth, y = pos / cellWidth;
  const int64_t behind = std::max(room, next);  // the wall is on its left or below it
  // For rooms 5 and 6 in a maze 4 wide, `behind` is 6, so the wall stands at x = 16 and runs up
  // from y = 8. A blast breaks it with x from 14 to 18 and y from 7 to 17.
  const int64_t left = behind % maze.width * RoomPitch, lower = behind / maze.width * RoomPitch;
  const auto reaches = [](int64_t center, int64_t at) { return std::abs(center - at) <= BlastRadius; };
  const auto passes = [](int64_t center, int64_t wall) {  // some cell of the wall between its two corners
    // Both comparisons are strict, so a blast that touches nothing but a corner of the wall
    // doesn't break it.
    return center + BlastRadius > wall && center - BlastRadius < wall + RoomPitch;
  };
  const bool isUpright = room / maze.width == next / maze.width;
  return isUpright ? reaches(x, left) && passes(y, lower) : reaches(y, lower) && passes(x, left);
}

/// Whether a blast makes a way from an ordinary room into this one.
bool Opens(const Maze& maze, int64_t pos, int64_t room) {
  // A blast between the hidden room and a treasure room doesn't count, since neither is an
  // ordinary room.
  return std::ranges::any_of(RoomsAround(maze, room), [&](int64_t near) {
    return IsUsedRoom(maze, near) && BreaksWall(maze, pos, room, near);
  });
}

// Neighbours on the grid are joined only if they follow each other on the main path or a branch,
// or if a bomb broke their wall. Treasure paths are left out; their locks are the business of
// IsUnlocked.
bool HasDoorBetween(const db::Dungeon& run, int64_t room, int64_t next) {
  const auto joins = [=](const std::vector<int64_t>& path) {
    return std::ranges::adjacent_find(path, [=](int64_t a, int64_t b) {
             return (a == room && b == next) || (a == next && b == room);
           }) != path.end();
  };
  return joins(run.maze.main_path) || std::ranges::any_of(run.maze.branch_path, joins) ||
         std::ranges::any_of(run.maze_ext.bomb_list,
                             [&](int64_t pos) { return BreaksWall(run.maze, pos, room, next); });
}

bool HasDoor(const db::Dungeon& run, int64_t room) {
  return std::ranges::any_of(RoomsAround(run.maze, room), [&](int64_t next) {
    // A broken wall towards an unused square of the grid is no door.
    return IsRoom(run.maze, next) && HasDoorBetween(run, room, next);
  });
}

// The monster's base health times the factors of difficulty and floor: 1000 with 1.5 and 2 gives
// 3000. A monster without the health benefit gets 0. The difficulty is looked up among the normal
// ones first, then among the secret ones.
double HealthOf(const db::Dungeon& run, const table::DungeonMonster& monster) {
  const auto* normal = FindRow<table::DungeonDifficult>(run.i_difficult);
  const double factor =
      normal ? normal->DifficultFactor : Row<table::DungeonSecret>(run.i_difficult).DifficultFactor;
  const int64_t health = IdOf<table::Benefits>("prop_dungeon_hitpoint_base_value");
  double base = 0;
  for (const Benefit& benefit : monster.Benefit) {
    if (benefit.benefit_id == health) base = benefit.benefit_value;
  }
  return factor * Row<table::DungeonMain>(run.i_dungeon).HpFactor * base;
}

/// The monsters of a room with the health that they have left.
std::vector<DungeonActorData>& MonstersOf(db::Dungeon& run, int64_t room) {
  // The list is filled when the room is first asked for and kept in the run, so that damage lasts
  // between calls.
  std::vector<DungeonActorData>& monsters = run.monster[room];
  if (!monsters.empty()) {
    return monsters;
  }
  // A room's group may stand among the ordinary monsters or among the bosses, so both lists are
  // tried.
  for (const auto* list : {&run.maze_ext.monster_list, &run.maze_ext.boss_list}) {
    const auto* group = FindRow<table::DungeonMonsterGroup>(list->Get(room));
    if (!group) continue;
    for (const auto& [id, count] : group->MonsterId) {
      const int64_t health = static_cast<int64_t>(HealthOf(run, Row<table::DungeonMonster>(id)));
      monsters.insert(monsters.end(), static_cast<size_t>(count),
                      DungeonActorData{.i_monster = id, .hp = health, .max_hp = health});
    }
  }
  return monsters;
}

}  // namespace

// Searches outwards from the entrance; `reached` is both the queue and the result. It grows during
// the loop, which is why the loop goes by index. Rooms with monsters are never entered, so a boss
// in the last room blocks the way.
bool IsWayDownFree(const db::Dungeon& run) {
  const Maze& maze = run.maze;
  std::vector<int64_t> reached{maze.main_path.front()};
  for (size_t i = 0; i < reached.size(); ++i) {
    for (const int64_t next : RoomsAround(maze, reached[i])) {
      // The hidden room may serve as a shortcut, but only through walls that bombs have broken, as
      // no path joins it to its neighbours.
      const bool isFree =
          (IsUsedRoom(maze, next) || Holds(maze.hidden_path, next)) && !HasMonsters(run, next);
      if (isFree && !Holds(reached, next) && HasDoorBetween(run, reached[i], next)) reached.push_back(next);
    }
  }
  return Holds(reached, maze.main_path.back());
}

// `Type` is compared letter for letter with the table's text, and a type not named here does
// nothing. `room` matters only for identifying and for damage.
void ApplyExploration(Call& call, db::Dungeon& run, const table::DungeonSkill& skill, int64_t room) {
  if (skill.Type == "identify_room") {
    Require(IsRoom(run.maze, room), refusal::NotFound);
    Explore(run, room);
  } else if (skill.Type == "breark_wall") {
    // Nothing breaks yet: this only permits one UseBomb, which brings the position.
    ++run.blasts_ready;
  } else if (skill.Type == "damage") {
    Require(HasMonsters(run, room), refusal::NotFound);
    for (DungeonActorData& monster : MonstersOf(run, room)) {
      // The loss is a share of full health, not of what is left. With 200 health and a factor of
      // 0.25, a monster goes to 150, 100, 50 and then 1.
      const auto loss = static_cast<int64_t>(skill.EffectFactor * static_cast<double>(monster.max_hp));
      monster.hp = std::max<int64_t>(monster.hp - loss, 1);  // the last blow is the squad's
    }
    PushRoomChange(call, room);
  } else if (skill.Type == "passive_skill") {
    auto& squad = call.Edit<db::BeastDungeon>(call.uid, run.is_secret);
    Require(squad.hp < squad.max_hp, "Your squad is in full health.");  // and keeps the charge
    squad.hp =
        std::min(squad.hp + static_cast<int64_t>(skill.EffectFactor * static_cast<double>(squad.max_hp)),
                 squad.max_hp);
  }
}

void ReturnBlasts(Call& call, int64_t isSecret) {
  // Finds the item whose effect readies a blast. An ItemEffect of 0 means no skill and must be
  // sorted out before the row is looked up.
  const auto* keg = FindRow<table::DungeonItem>([](const table::DungeonItem& item) {
    return item.ItemEffect != 0 && Row<table::DungeonSkill>(item.ItemEffect).Type == "breark_wall";
  });
  if (const int64_t blasts = call.Get<db::Dungeon>(call.uid, isSecret).blasts_ready; blasts > 0 && keg) {
    PutIntoBackpack(call, isSecret, {{keg->InternalId, blasts}});
    // Without this reset the squad would have both the kegs and the blasts, and a second call
    // would give the kegs again.
    FloorOf(call, isSecret).blasts_ready = 0;
  }
}

// Each item has one row per player and kind of run; more of the same raises its quantity.
void PutIntoBackpack(Call& call, int64_t isSecret, const Amounts& loot) {
  for (const auto& [item, amount] : loot) {
    // These rows aren't limited to the player, so the search must compare `uid` as well as the
    // kind of run and the item.
    const auto rows = call.All<db::DungeonPackage>();
    const auto known = std::ranges::find_if(rows, [&](const auto* row) {
      return row->uid == call.uid && row->is_secret == isSecret && row->i_item == item;
    });
    if (known != rows.end()) {
      call.Edit(**known).quantity += amount;
    } else {
      // `take_away` is 0 for things from the dungeon's own item table, which are for use there,
      // and 1 for everything else.
      call.Add(db::DungeonPackage{.uid = call.uid,
                                  .item_id = call.NextId("dungeon_package"),
                                  .i_item = item,
                                  .is_secret = isSecret,
                                  .quantity = amount,
                                  .take_away = FindRow<table::DungeonItem>(item) ? 0 : 1});
    }
  }
}

OPERATION(BeastDungeon, OpenChest) {
  db::Dungeon& run = RunOf(call, in.is_secret);
  // A chest is an entry in `treasure_list` and goes away when taken. A room that never had one is
  // therefore refused in the same way as an emptied one.
  const Amounts* found = run.maze_ext.treasure_list.Find(in.room);
  Require(found != nullptr, refusal::AlreadyDone);
  Require(!HasMonsters(run, in.room), refusal::NotAllowed);
  Require(!IsTreasureRoom(run.maze, in.room) || IsUnlocked(run, in.room), refusal::Locked);
  // The hidden room needs a wall broken towards some other room first.
  Require(!Holds(run.maze.hidden_path, in.room) || HasDoor(run, in.room), refusal::Locked);
  // Copied because `found` points into the entry that the next line erases.
  const Amounts loot = *found;
  run.maze_ext.treasure_list.erase(in.room);
  Explore(run, in.room);
  PutIntoBackpack(call, in.is_secret, loot);
  call.payload.Set("reward", ToJson(loot));
  PushRoomChange(call, in.room);
}

// `in.room` is the room with the switch, not the treasure room. The chest isn't touched; OpenChest
// finds the thrown switch through IsUnlocked.
OPERATION(BeastDungeon, UnlockTreasure) {
  db::Dungeon& run = RunOf(call, in.is_secret);
  Require(run.maze_ext.gear_list.contains(in.room), refusal::NotFound);
  Require(!HasMonsters(run, in.room), refusal::NotAllowed);
  Require(!Holds(run.maze_ext.gear_state, in.room), refusal::AlreadyDone);
  run.maze_ext.gear_state.push_back(in.room);
  Explore(run, in.room);
}

OPERATION(BeastDungeon, UseBomb) {
  db::Dungeon& run = RunOf(call, in.is_secret);
  const Maze& maze = run.maze;
  Require(run.blasts_ready > 0, refusal::NotReady);
  // `pos` numbers the cells of the whole maze row by row, walls included. For 4 by 4 rooms that
  // makes 33 * 33 = 1089 cells, so 1088 is the last one accepted.
  Require(in.pos < (maze.width * RoomPitch + 1) * (maze.height * RoomPitch + 1), refusal::BadArgument);
  const auto isOpened = [&](int64_t room) {
    return std::ranges::any_of(run.maze_ext.bomb_list, [&](int64_t pos) { return Opens(maze, pos, room); });
  };
  for (const int64_t hidden : maze.hidden_path) {
    // Only the blast that first opens the hidden room reports the deed; later ones beside it
    // don't.
    if (!isOpened(hidden) && Opens(maze, in.pos, hidden)) {
      Report(call, deed::FoundHiddenRoom, in.is_secret);
    }
  }
  --run.blasts_ready;
  // The bomb joins the list after the search. Added earlier, it would make `isOpened` true for the
  // room it has just opened, and the find would never be reported.
  run.maze_ext.bomb_list.push_back(in.pos);
}

OPERATION(BeastDungeon, PlayBeastSkill) {
  const auto& skill = Row<table::DungeonSkill>(in.i_skill);
  auto& skills = call.Edit<db::BeastDungeon>(call.uid, in.is_secret).beast_dungeon_skill;
  auto* ofBeast = skills.Find(in.i_beast);
  // The beast may be missing, may have no skills, or may lack this one; all three end as NotFound.
  ExploreSkillInfo* info = ofBeast && *ofBeast ? (*ofBeast)->Find(in.i_skill) : nullptr;
  Require(info != nullptr, refusal::NotFound);
  Require(info->charge >= skill.Charge, refusal::NotReady);
  // The skill starts again from 0, and ChargeSkills brings it back by one for each won fight.
  info->charge = 0;
  info->duration = skill.Duration;
  info->timestamp = call.Now();
  ApplyExploration(call, RunOf(call, in.is_secret), skill, in.room);
}

}  // namespace server
