// Members of this feature's table and database rows that need the game's modules.
#include "data/db/dungeon.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

std::shared_ptr<DungeonDatabaseCell> DungeonDatabase::GetMyDungeon(int32_t isSecret) const {
  return FindCell(ModuleRefer::PlayerModule().Uid(), isSecret);
}
