// Members of this feature's table and database rows that need the game's modules.
#include "data/config/dungeon_monster.h"
#include "data/db/beast_dungeon.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon_run/backpack/backpack_tip_data.h"
#include "game/features/player/player_module.h"

// Gives two kinds of row their links to the rest of the game: an item row copies its id, localized
// texts and benefits into the data of a tip, and the database finds the dungeon cell of the
// current player.
BeastDungeonBackpackTipData DungeonItemConfigCell::CreateTipData() const {
  BeastDungeonBackpackTipData data;
  data.id = InternalId;
  data.name = LocName();
  data.desc = LocDesc();
  data.type = LocEquipType();
  data.benefits = Benefit;
  return data;
}

std::shared_ptr<BeastDungeonDatabaseCell> BeastDungeonDatabase::GetMyBeastDungeon(int32_t isSecret) const {
  // The player's id is asked for on each call, not kept; `isSecret` is the other half of the key.
  return FindCell(ModuleRefer::PlayerModule().Uid(), isSecret);
}
