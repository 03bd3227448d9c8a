// Amounts of the hero council.
#include "game/features/hero/hero_module.h"

#include "data/db/hero_parliament.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(HeroModule);

int64_t HeroModule::Exp() const {
  const auto council = DBRefer::HeroParliamentDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  return council ? council->hero_xp : 0;
}
