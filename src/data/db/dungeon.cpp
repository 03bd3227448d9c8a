// The monsters in the rooms of a dungeon run.
#include "data/db/dungeon.h"

std::shared_ptr<const std::vector<DungeonActorData>> DungeonDatabaseCell::GetMonsterOverrideData(
    int32_t roomIdx) const {
  const auto rooms = MonsterOverrides();
  const auto* monsters = rooms ? rooms->Find(roomIdx) : nullptr;
  return monsters ? std::shared_ptr<const std::vector<DungeonActorData>>(rooms, monsters) : nullptr;
}
