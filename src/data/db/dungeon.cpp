// The maze of the player's dungeon run.
#include "data/db/dungeon.h"

#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

std::shared_ptr<DungeonDatabaseCell> DungeonDatabase::GetMyDungeon(int32_t isSecret) const {
  return FindCell(ModuleRefer::PlayerModule().Uid(), isSecret);
}

std::shared_ptr<const std::vector<DungeonActorData>> DungeonDatabaseCell::GetMonsterOverrideData(
    int32_t roomIdx) const {
  const auto rooms = MonsterOverrides();
  const auto* monsters = rooms ? rooms->Find(roomIdx) : nullptr;
  return monsters ? std::shared_ptr<const std::vector<DungeonActorData>>(rooms, monsters) : nullptr;
}
