// Makes the mazes of dungeon floors.
#include "server/features/dungeon/maze.h"

#include <algorithm>
#include <array>
#include <random>
#include <set>

#include "server/db/beast_dungeon.h"
#include "server/rules/operation.h"
#include "server/table/dungeon_difficult.h"
#include "server/table/dungeon_drop_main.h"
#include "server/table/dungeon_secret.h"

namespace server {
namespace {

/// Chance from a seed, the same on every machine.
class Dice {
 public:
  explicit Dice(uint64_t seed) : _source(seed) {}

  /// From 0 to `count` - 1.
  int64_t Below(int64_t count) { return static_cast<int64_t>(_source() % static_cast<uint64_t>(count)); }
  // Both ends are included: Between(2, 4) is 2 + Below(3). If `most` is less than `least`, the
  // result is `least`.
  int64_t Between(int64_t least, int64_t most) {
    return least + Below(std::max<int64_t>(most - least, 0) + 1);
  }
  template <class T>
  const T& OneOf(const std::vector<T>& items) {
    // The list must not be empty, as Below would divide by zero.
    return items[static_cast<size_t>(Below(std::ssize(items)))];
  }
  template <class T>
  void Shuffle(std::vector<T>& items) {
    // Each turn settles the last open place with one of the items not yet settled, itself
    // included.
    for (size_t left = items.size(); left > 1; --left) {
      std::swap(items[left - 1], items[static_cast<size_t>(Below(static_cast<int64_t>(left)))]);
    }
  }
  int64_t ByWeight(const Amounts& weights) {
    // Takes weights off the drawn number until it falls below zero. With weight 20 for the first
    // id and 30 for the second, a draw of 35 goes to 15 and then to -15, which picks the second.
    // The sum must be positive.
    int64_t drawn = Below(Sum(weights));
    for (const auto& [id, weight] : weights) {
      if ((drawn -= weight) < 0) return id;
    }
    return 0;
  }

 private:
  // The standard fixes this engine's numbers, but not those of its distributions or of
  // std::shuffle. That is why Below and Shuffle are written out here.
  std::mt19937_64 _source;
};

constexpr int64_t CertainDrop = 10000;  // of a drop's Chance

/// What a chest holds; never nothing as long as its groups have any row.
Amounts DrawChest(Dice& dice, const std::vector<int64_t>& groups) {
  Amounts loot;
  const table::DungeonDropMain* first = nullptr;
  const auto take = [&](const table::DungeonDropMain& drop) {
    // Drops of the same item add up. The dungeon's own item goes before the ordinary one if a row
    // names both.
    loot[drop.DungeonItemId ? drop.DungeonItemId : drop.ItemId] += dice.Between(drop.MinValue, drop.MaxValue);
  };
  for (const auto& drop : Rows<table::DungeonDropMain>()) {
    if (std::ranges::find(groups, drop.DropGroup) != groups.end()) {
      first = first ? first : &drop;
      // Each row of the groups is drawn for by itself, so a chest may hold several things. The
      // first row is kept for the case that none comes up.
      if (dice.Below(CertainDrop) < drop.Chance) take(drop);
    }
  }
  if (loot.empty() && first) {
    take(*first);
  }
  return loot;
}

class MazeBuilder {
 public:
  MazeBuilder(const table::DungeonMain& floor, const ChestDrops& drops, uint64_t seed)
      : _floor(floor), _drops(drops), _dice(seed) {
    // The most rooms that the floor can ask for, with every branch at its full length.
    const int64_t rooms =
        floor.MainRoad + floor.Branch * floor.BranchMax + floor.TreasureRoom + floor.HiddenRoom;
    // A small maze is used up to 4 * 4 * 2 / 3 = 10 rooms, which leaves paths some space to turn;
    // from 11 rooms on the side is 8.
    _side = rooms <= SmallestSide * SmallestSide * 2 / 3 ? SmallestSide : 2 * SmallestSide;
    _maze.width = _maze.height = _side;
  }

  // The order matters. Branches start from the main path, switches prefer the ends of branches,
  // and the hidden room takes a square that is left over. Chests come after switches and bosses
  // because both decide where they go. The results are moved out, so a builder serves for one
  // call.
  MazeWithContents Build() {
    LayMainPath();
    for (int64_t i = 0; i < _floor.Branch; ++i) LayBranch();
    for (int64_t i = 0; i < _floor.TreasureRoom; ++i) LayTreasureRoom();
    if (_floor.HiddenRoom > 0) LayHiddenRoom();
    PlaceMonsters();
    PlaceChests();
    return {std::move(_maze), std::move(_contents)};
  }

 private:
  // The client shows mazes whose sides are powers of two.
  static constexpr int64_t SmallestSide = 4;

  std::vector<int64_t> Around(int64_t room) const {
    std::vector<int64_t> rooms;
    const int64_t x = room % _side, y = room / _side;
    if (x > 0) rooms.push_back(room - 1);
    if (x + 1 < _side) rooms.push_back(room + 1);
    if (y > 0) rooms.push_back(room - _side);
    if (y + 1 < _side) rooms.push_back(room + _side);
    return rooms;
  }
  std::vector<int64_t> FreeAround(int64_t room) const {
    std::vector<int64_t> rooms = Around(room);
    std::erase_if(rooms, [this](int64_t near) { return _used.contains(near); });
    return rooms;
  }

  /// Lengthens a path by unused rooms. It turns back at dead ends, a bounded number of times.
  bool Extend(std::vector<int64_t>& path, size_t length, int& steps) {
    if (path.size() >= length) {
      return true;
    }
    std::vector<int64_t> next = FreeAround(path.back());
    _dice.Shuffle(next);
    for (const int64_t room : next) {
      // All levels of the recursion share `steps`, so the limit holds for the whole try and not
      // for each room.
      if (--steps < 0) {
        return false;
      }
      path.push_back(room);
      _used.insert(room);
      if (Extend(path, length, steps)) {
        return true;
      }
      // Undone at every level of a failed try. `_used` and the path are then as before, and Walk
      // can begin again with a shorter length.
      path.pop_back();
      _used.erase(room);
    }
    return false;
  }
  /// A path from a used room, shorter than wanted if need be; only that room when it is walled in.
  std::vector<int64_t> Walk(int64_t from, int64_t newRooms) {
    // If 5 new rooms are wanted and no try finds more than 3, the path gets 3. Each length has its
    // own 500 steps.
    for (int64_t count = newRooms; count > 0; --count) {
      std::vector<int64_t> path{from};
      int steps = 500;
      // The path's length includes the room it starts from, hence one more.
      if (Extend(path, static_cast<size_t>(count) + 1, steps)) {
        return path;
      }
    }
    return {from};
  }

  void LayMainPath() {
    const int64_t entrance = _dice.Below(_side * _side);
    // Extend marks only the rooms it adds, so the first one must be marked here, or the path could
    // cross it.
    _used.insert(entrance);
    // There are at least two rooms, so that entrance and last room differ. PlaceMonsters relies on
    // this when it cuts off both ends.
    _maze.main_path = Walk(entrance, std::max<int64_t>(_floor.MainRoad, 2) - 1);
    // The last room has one way in, so that nobody gets past it.
    _ordinary.assign(_maze.main_path.begin(), _maze.main_path.end() - 1);
  }

  /// An ordinary room beside unused ones; -1 when there is none left.
  int64_t StartOfBranch() {
    std::vector<int64_t> rooms = _ordinary;
    // The last room of the main path isn't in `_ordinary`, so nothing ever branches off it.
    std::erase_if(rooms, [this](int64_t room) { return FreeAround(room).empty(); });
    return rooms.empty() ? -1 : _dice.OneOf(rooms);
  }

  void LayBranch() {
    const int64_t start = StartOfBranch();
    if (start < 0) {
      return;
    }
    const std::vector<int64_t> path = Walk(start, _dice.Between(_floor.BranchMin, _floor.BranchMax));
    if (path.size() > 1) {
      // The first room is left out because it is already ordinary; the new ones may carry further
      // branches.
      _ordinary.insert(_ordinary.end(), path.begin() + 1, path.end());
      _maze.branch_path.push_back(path);
    }
  }

  /// A room without a switch or a chest, and not the entrance. The ends of branches come first.
  int64_t PlainRoom() {
    std::vector<int64_t> ends;
    std::vector<int64_t> others;
    for (const int64_t room : _ordinary) {
      // A room can hold one switch only, since `gear_list` has one target for each room.
      if (room == _maze.main_path.front() || _contents.gear_list.contains(room) ||
          _contents.treasure_list.contains(room)) {
        continue;
      }
      const bool isEnd =
          std::ranges::any_of(_maze.branch_path, [=](const auto& path) { return path.back() == room; });
      (isEnd ? ends : others).push_back(room);
    }
    return !ends.empty() ? _dice.OneOf(ends) : !others.empty() ? _dice.OneOf(others) : -1;
  }

  void LayTreasureRoom() {
    const int64_t start = StartOfBranch();
    // Both rooms are found before anything is laid, so that no treasure room is left without a
    // switch.
    const int64_t withSwitch = start < 0 ? -1 : PlainRoom();
    if (withSwitch < 0) {
      return;
    }
    // The start has a free neighbour, so this adds exactly one room. It doesn't become ordinary:
    // no branch, switch or hidden room may depend on a locked one.
    const std::vector<int64_t> path = Walk(start, 1);
    _maze.treasure_path.push_back(path);
    _contents.gear_list[withSwitch] = path.back();
    FillChest(path.back(), _drops.treasure);
  }

  void LayHiddenRoom() {
    std::vector<int64_t> rooms;
    for (const int64_t room : _ordinary) {
      // Every candidate lies beside an ordinary room, so a blast from there can open it. A square
      // beside several such rooms is listed several times and is likelier to be drawn.
      for (const int64_t near : FreeAround(room)) rooms.push_back(near);
    }
    if (!rooms.empty()) {
      const int64_t hidden = _dice.OneOf(rooms);
      _used.insert(hidden);
      _maze.hidden_path = {hidden};
      FillChest(hidden, _drops.hidden);
    }
  }

  void FillChest(int64_t room, const std::vector<int64_t>& drops) {
    // No entry is made for empty loot, as any entry counts as a chest.
    if (Amounts loot = DrawChest(_dice, drops); !loot.empty()) {
      _contents.treasure_list[room] = std::move(loot);
    }
  }

  void PlaceMonsters() {
    if (!_floor.BossId.empty()) {
      _contents.boss_list[_maze.main_path.back()] = _dice.ByWeight(_floor.BossId);
    }
    if (_floor.MonsterId.empty()) {
      return;
    }
    // Puts monsters into `count` different rooms, or into all of them if there are fewer. The list
    // is a copy, so shuffling it leaves the paths in order.
    const auto settle = [this](std::vector<int64_t> rooms, int64_t count) {
      _dice.Shuffle(rooms);
      rooms.resize(std::min(rooms.size(), static_cast<size_t>(std::max<int64_t>(count, 0))));
      for (const int64_t room : rooms) _contents.monster_list[room] = _dice.ByWeight(_floor.MonsterId);
    };
    // The entrance stays free of monsters, and the last room is left to the boss.
    settle({_maze.main_path.begin() + 1, _maze.main_path.end() - 1}, _floor.MonsterCountMain);
    for (const auto& path : _maze.branch_path) {
      // A branch's first room belongs to the path it leaves and may be the entrance, so it is
      // skipped.
      settle({path.begin() + 1, path.end()},
             _dice.Between(_floor.MonsterCountBranchMin, _floor.MonsterCountBranchMax));
    }
  }

  /// Branches without a switch at their end are worth the way, and so is a last room without a boss.
  void PlaceChests() {
    for (const auto& path : _maze.branch_path) {
      // At the end of a branch with a switch, the switch itself is the reward.
      if (!_contents.gear_list.contains(path.back())) FillChest(path.back(), _drops.ordinary);
    }
    if (_contents.boss_list.empty()) {
      FillChest(_maze.main_path.back(), _drops.ordinary);
    }
  }

  // Only references are kept to the floor and its drops, so both must outlive the builder.
  const table::DungeonMain& _floor;
  const ChestDrops& _drops;
  Dice _dice;
  int64_t _side = 0;
  Maze _maze;
  MazeContents _contents;
  // Every room laid so far, of whatever kind; paths never cross because they take only rooms
  // outside this set.
  std::set<int64_t> _used;
  std::vector<int64_t> _ordinary;  // rooms that are reached without a switch or a blast, but for the last one
};

ChestDrops DropsOf(const db::Dungeon& run, const table::DungeonMain& floor) {
  // A run's difficulty is an id from one of two tables. The normal one is tried first, and what
  // isn't there is a secret floor.
  if (const auto* normal = FindRow<table::DungeonDifficult>(run.i_difficult)) {
    return {floor.RewardTreasure, normal->TreasureDropGroup, normal->HideDropGroup};
  }
  const auto& secret = Row<table::DungeonSecret>(run.i_difficult);
  return {floor.RewardTreasure, secret.TreasureDropGroup, secret.HideDropGroup};
}

/// What a beaten boss leaves.
std::vector<int64_t> BossDropsOf(const db::Dungeon& run) {
  // A copy, since the groups of the difficulty are added to it below.
  std::vector<int64_t> groups = Row<table::DungeonMain>(run.i_dungeon).RewardBoss;
  const auto* normal = FindRow<table::DungeonDifficult>(run.i_difficult);
  const auto& ofDifficulty =
      normal ? normal->BossDropGroup : Row<table::DungeonSecret>(run.i_difficult).BossDropGroup;
  groups.insert(groups.end(), ofDifficulty.begin(), ofDifficulty.end());
  return groups;
}

/// Each won fight brings the exploration skills nearer to their next use.
void ChargeSkills(db::BeastDungeon& progress) {
  for (auto& [beast, skills] : progress.beast_dungeon_skill) {
    if (!skills) continue;
    for (auto& [id, info] : *skills) {
      const auto* skill = FindRow<table::DungeonSkill>(id);
      // The charge stops at what the skill needs: with Charge 3 it goes 1, 2, 3, 3. A skill
      // without a row stays as it is.
      info.charge = std::min(info.charge + 1, skill ? skill->Charge : info.charge);
    }
  }
}

uint64_t NewSeed(Call& call) {
  return static_cast<uint64_t>(call.Random(int64_t{1} << 31));
}

}  // namespace

MazeWithContents MakeMaze(const table::DungeonMain& floor, const ChestDrops& drops, uint64_t seed) {
  return MazeBuilder(floor, drops, seed).Build();
}

// `i_dungeon` and `i_difficult` must be set before, as they choose the floor's row and its drops.
void MakeFloor(Call& call, db::Dungeon& run) {
  const auto& floor = Row<table::DungeonMain>(run.i_dungeon);
  auto [maze, contents] = MakeMaze(floor, DropsOf(run, floor), NewSeed(call));
  run.maze = std::move(maze);
  run.maze_ext = std::move(contents);
  // Health is kept by room number, so what is left from the last floor would otherwise turn up in
  // the new one's rooms.
  run.monster.clear();
  // Two floors made in the same second still differ: after 100, a floor made at 100 gets 101.
  run.ctime = std::max(call.Now(), run.ctime + 1);
}

// Goes by the lists and not by health, so a room counts as occupied until ClearRoom takes it out.
bool HasMonsters(const db::Dungeon& run, int64_t room) {
  return run.maze_ext.monster_list.contains(room) || run.maze_ext.boss_list.contains(room);
}

void ClearRoom(Call& call, db::Dungeon& run, int64_t room) {
  MazeContents& contents = run.maze_ext;
  contents.monster_list.erase(room);
  run.monster.erase(room);
  // True only when a boss was really there, so clearing the room again brings no second chest.
  if (contents.boss_list.erase(room)) {
    Dice dice(NewSeed(call));
    if (Amounts loot = DrawChest(dice, BossDropsOf(run)); !loot.empty()) {
      contents.treasure_list[room] = std::move(loot);
    }
  }
  if (std::ranges::find(contents.explored_list, room) == contents.explored_list.end()) {
    contents.explored_list.push_back(room);
  }
  // Every beast's skills gain a charge here, so this must be called once for each won fight.
  ChargeSkills(call.Own<db::BeastDungeon>(run.is_secret));
  PushRoomChange(call, room);
}

void PushRoomChange(Call& call, int64_t room) {
  call.Push("dungeon_change", Json::Object({{"room", room}}));
}

}  // namespace server
