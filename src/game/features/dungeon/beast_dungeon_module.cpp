// Difficulties of the beast dungeon.
#include "game/features/dungeon/beast_dungeon_module.h"

#include <algorithm>

#include "data/config/dungeon.h"
#include "data/db/beast_dungeon.h"
#include "data/db/dungeon.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(BeastDungeonModule);

int32_t BeastDungeonModule::Difficulty() const {
  const auto run = DBRefer::DungeonDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), 0);
  const auto* difficulty = run ? ConfigRefer::DungeonDifficultConfig().Find(run->i_difficult) : nullptr;
  return difficulty ? difficulty->Difficult : MaxDifficulty();
}

int32_t BeastDungeonModule::MaxDifficulty() const {
  const auto progress = DBRefer::BeastDungeonDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), 0);
  if (!progress) {
    return 1;
  }
  int32_t highest = 0;
  for (const auto* row : ConfigRefer::DungeonDifficultConfig().Rows()) {
    highest = std::max(highest, row->Difficult);
  }
  return std::min(highest, progress->max_difficult);
}
