// Amounts of the beast study.
#include "game/features/beast_study/beast_study_module.h"

#include "data/db/beast_altar.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

// Reads the local player's study experience from the altar table, giving 0 while there is no altar
// row.
REGISTER_MODULE(BeastStudyModule);

int64_t BeastStudyModule::ExpOwn() const {
  const auto altar = DBRefer::BeastAltarDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  return altar ? altar->study_exp : 0;
}
