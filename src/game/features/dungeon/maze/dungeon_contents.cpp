// What the rooms of a maze hold: monsters, switches, chests and light.
#include <algorithm>

#include "data/config/dungeon.h"
#include "data/config/dungeon_monster.h"
#include "data/db/dungeon.h"
#include "engine/math/random.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon/maze/dungeon_grid.h"

namespace {

// Fills the rooms from the lists in `maze_ext` and rebuilds a single room when its data changes.
// UpdateRoom clears the room, and PostInitRoomData then sets its type and places monsters, the
// switch and the chest, in that order. They all draw their cells through RandomizeTileFromRoom,
// which records each one in `room.random` so that no two share a cell. The draws are seeded by the
// room, so the same contents placed in the same order land on the same cells.
struct MonsterFactors {
  double hp = 1;
  double attack = 1;
};

/// How much stronger the monsters of this floor are than their rows say.
MonsterFactors FactorsOfFloor(int32_t isSecret) {
  const auto run = DBRefer::DungeonDatabase().GetMyDungeon(isSecret);
  const IDungeonDifficult* difficulty = run ? DungeonUtils::FindDifficult(run->i_difficult) : nullptr;
  const auto* floor = run ? ConfigRefer::DungeonMainConfig().Find(run->i_dungeon) : nullptr;
  // Without a known run, difficulty or floor both factors stay 1, so the monsters keep the values
  // of their rows.
  if (!difficulty || !floor) {
    NLogger::Warn("[DungeonGrid] the floor of the dungeon's monsters is unknown");
    return {};
  }
  const double factor = difficulty->GetDifficultFactor();
  // The two multiply: a difficulty of 2 on a floor with an `HpFactor` of 1.5 gives three times the
  // health.
  return {factor * floor->HpFactor, factor * floor->AtkFactor};
}

}  // namespace

// The order of the tests decides when several apply. The last room is Boss or Next even if it
// holds a chest, the entrance stays Entrance even with monsters, and a room with both monsters and
// a chest is Monster. A room with only a switch is None.
DungeonRoomType DungeonGrid::GetRoomTypeByIndex(int32_t roomIndex) const {
  return roomIndex == EndRoomIndex() ? (HasBoss(roomIndex) ? DungeonRoomType::Boss : DungeonRoomType::Next)
         : roomIndex == StartRoomIndex() ? DungeonRoomType::Entrance
         : HasMonster(roomIndex)         ? DungeonRoomType::Monster
         : HasTreasure(roomIndex)        ? DungeonRoomType::Treasure
                                         : DungeonRoomType::None;
}

void DungeonGrid::CreateRoomMonsterData(DungeonRoom& room) {
  CreateRoomMonsterElement(room, _dungeonData->maze_ext.monster_list.Get(room.index));
}

void DungeonGrid::CreateRoomBossData(DungeonRoom& room) {
  CreateRoomMonsterElement(room, _dungeonData->maze_ext.boss_list.Get(room.index));
}

// An unknown group adds no element to the room, while an unknown monster is skipped and the rest
// of its group still appears.
void DungeonGrid::CreateRoomMonsterElement(DungeonRoom& room, int32_t monsterGroupId) {
  const auto element = std::make_shared<DungeonElementMonster>();
  const auto* group = ConfigRefer::DungeonMonsterGroupConfig().Find(monsterGroupId);
  if (!group) {
    NLogger::Error("[DungeonGrid] room {0} has an unknown group of monsters, {1}", room.index,
                   monsterGroupId);
    return;
  }
  const MonsterFactors factors = FactorsOfFloor(_dungeonData->isSecret);
  for (const auto& [monsterId, count] : group->MonsterId) {
    const auto* row = ConfigRefer::DungeonMonsterConfig().Find(monsterId);
    if (!row) {
      NLogger::Error("[DungeonGrid] there is no monster {0}", monsterId);
      continue;
    }
    for (int32_t i = 0; i < count; ++i) {
      // Monsters may stand anywhere walkable in the room, up to its edge and on cells with an
      // additive layer.
      const auto cell = RandomizeTileFromRoom(room.seed, room.location, room.random, 0, 0, true);
      if (!cell) {
        // The room is full, so further copies of this monster would fail as well.
        break;
      }
      const auto actor = std::make_shared<DungeonActorData>();
      actor->i_monster = row->InternalId;
      // The cast drops the fraction: a factor of 1.5 on a health of 101 gives 151.
      actor->hp = actor->max_hp = static_cast<int64_t>(factors.hp * row->Health());
      actor->attack = factors.attack * row->Attack();
      actor->skill = row->Skill;
      element->monsters[*cell] = std::make_shared<DungeonMonsterData>(DungeonMonsterData{*cell, actor});
    }
  }
  room.elements.push_back(element);
}

void DungeonGrid::CreateRoomGearData(DungeonRoom& room) {
  // The switch keeps one cell away from the room's edge and off cells with an additive layer.
  const auto cell = RandomizeTileFromRoom(room.seed, room.location, room.random, 1, 1, false);
  if (!cell) {
    return;
  }
  const DungeonMazeExtData& data = _dungeonData->maze_ext;
  const auto gear = std::make_shared<DungeonElementGear>();
  gear->location = *cell;
  gear->targetRoomIndex = data.gear_list.Get(room.index);
  gear->active = std::ranges::find(data.gear_state, room.index) != data.gear_state.end();
  room.elements.push_back(gear);
  // A Gear cell still counts as walkable, so only its entry in `room.random` keeps the chest from
  // being placed on it.
  SetCellTypeForce(cell->X, cell->Y, DungeonCellType::Gear, true);
}

void DungeonGrid::CreateRoomTreasureData(DungeonRoom& room, int32_t deltaX, int32_t deltaY) {
  const auto cell = RandomizeTileFromRoom(room.seed, room.location, room.random, deltaX, deltaY, true);
  if (!cell) {
    return;
  }
  const auto chest = std::make_shared<DungeonElementTreasure>();
  chest->location = *cell;
  chest->rewards = _dungeonData->maze_ext.treasure_list.Get(room.index);
  room.elements.push_back(chest);
  SetCellTypeForce(cell->X, cell->Y, DungeonCellType::Treasure, true);
}

std::optional<WorldCoordinate> DungeonGrid::RandomizeTileFromRoom(int32_t seed, WorldCoordinate roomCoords,
                                                                  RoomCoords& tiles, int32_t deltaX,
                                                                  int32_t deltaY, bool includeAdditiveLayer) {
  // The margins cut both sides: in a room of 7 with a delta of 2, the scan below covers offsets 2
  // to 4, nine cells in all.
  const WorldCoordinate first = GetRoomStart(roomCoords) + WorldCoordinate(deltaX, deltaY);
  const WorldCoordinate end =
      GetRoomStart(roomCoords) + WorldCoordinate(GridRoomSize() - deltaX, GridRoomSize() - deltaY);
  const auto isFree = [&](WorldCoordinate at) {
    const DungeonCell& cell = GetCell(at);
    return cell.CanWalk() && (includeAdditiveLayer || !cell.AdditiveLayer) && !tiles.contains(at);
  };
  engine::Random& random = engine::SharedRandom();
  // The generator is shared, so its state is saved before seeding and put back after the search;
  // otherwise whatever draws next would follow from this room's seed.
  const engine::Random::State state = random.GetState();
  // Every call for a room restarts the same sequence. A second monster first draws the cells of
  // those before it, finds them in `tiles` and moves on to the next free one.
  random.Seed(seed);
  std::optional<WorldCoordinate> found;
  // With one free cell left among 49, this many draws miss it once in a billion mazes.
  for (int tries = 0; tries < 1000 && !found; ++tries) {
    const int32_t x = random.Range(first.X, end.X);
    const int32_t y = random.Range(first.Y, end.Y);
    if (isFree({x, y})) found = WorldCoordinate(x, y);
  }
  // Goes through the cells in order when the draws have failed, so an empty result means that no
  // cell is free.
  for (int32_t y = first.Y; y < end.Y && !found; ++y) {
    for (int32_t x = first.X; x < end.X && !found; ++x) {
      if (isFree({x, y})) found = WorldCoordinate(x, y);
    }
  }
  random.SetState(state);
  if (found) {
    // Taken here on the caller's behalf, so callers need not record the cell themselves.
    tiles.insert(*found);
  } else {
    NLogger::Warn("[DungeonGrid] the room at {0} is full", roomCoords.ToString());
  }
  return found;
}

void DungeonGrid::FillRoomRandomSet(WorldCoordinate roomCoords, RoomCoords& tiles, int32_t deltaX,
                                    int32_t deltaY) const {
  const auto [startX, startY] = GetRoomStart(roomCoords);
  for (int32_t x = startX + deltaX; x < startX + GridRoomSize() - deltaX; ++x) {
    for (int32_t y = startY + deltaY; y < startY + GridRoomSize() - deltaY; ++y) tiles.emplace(x, y);
  }
}

// A room can hold both a switch and a chest; the switch is placed first, and the chest then avoids
// its cell.
void DungeonGrid::CreateContents(DungeonRoom& room) {
  if (HasGear(room.index)) {
    CreateRoomGearData(room);
  }
  if (!HasTreasure(room.index)) {
    return;
  }
  if (room.type == DungeonRoomType::Next) {
    // In a room of 7 this reserves the middle 3 by 3 cells, and the chest's margin of 1 leaves it
    // the ring of 16 around them.
    FillRoomRandomSet(room.location, room.random, 2, 2);  // the way down stands in the middle
    CreateRoomTreasureData(room, 1, 1);
  } else {
    CreateRoomTreasureData(room, 2, 2);
  }
}

void DungeonGrid::InitGodLight(DungeonRoom& room) {
  const DungeonTheme& theme = *_dungeonData->theme;
  room.hasGodLight = engine::SharedRandom().Value() < theme.godLightRatio && !theme.godLights.empty();
  // A light is picked even when `hasGodLight` is false, so the flag has to be asked before the
  // light is used.
  const DungeonGodLightData* light = DungeonUtils::RandomGodLightData(theme.godLights);
  room.godLight = light ? std::optional(*light) : std::nullopt;
}

void DungeonGrid::ProcessBomb() {
  for (const int32_t index : _dungeonData->maze_ext.bomb_list) {
    // The indices come from the server's data, so those outside this maze are passed over.
    if (index >= 0 && index < static_cast<int32_t>(_allCells.size())) {
      DungeonUtils::RemoveWalls(*this, CellIndex2Coord(index), 2, false);
    }
  }
}

// Expects the dungeon's data to be refreshed already. Listeners are told last, when the room is
// complete again.
void DungeonGrid::UpdateRoom(int32_t roomIdx) {
  if (DungeonRoom* room = GetRoom(roomIdx)) {
    ClearRoomData(*room);
    PostInitRoomData(*room);
    OnDungeonRoomChanged(room->location);
  }
}

void DungeonGrid::ClearRoomData(DungeonRoom& room) {
  for (const auto& element : room.elements) {
    if (const auto* chest = dynamic_cast<const DungeonElementTreasure*>(element.get())) {
      ClearRoomTreasureData(*chest);
    } else if (const auto* gear = dynamic_cast<const DungeonElementGear*>(element.get())) {
      ClearRoomGearData(*gear);
    }
  }
  // Asked before the type is reset below: a room that was a fight room and now has neither
  // monsters nor a boss lets its doors open.
  if (room.IsFightRoom() && !HasMonster(room.index) && !HasBoss(room.index)) {
    ProcessRoomDoors(room.location.X, room.location.Y);
  }
  room.type = DungeonRoomType::None;
  room.elements.clear();
  // Frees the cells, or the new contents would have to avoid those just removed.
  room.random.clear();
}

void DungeonGrid::PostInitRoomData(DungeonRoom& room) {
  // CreateContents reads the type, so it has to be set first.
  room.type = GetRoomTypeByIndex(room.index);
  if (HasMonster(room.index)) CreateRoomMonsterData(room);
  if (HasBoss(room.index)) CreateRoomBossData(room);
  CreateContents(room);
}
