/*
 * Makes up a march from the player's own data: the first beast, or 0 if there is none, 1200 of
 * each unit in the city's troops, and a journey of 300 that began 100 ago.
 */
#include "game/features/march/details/march_samples.h"

#include "data/db/beast.h"
#include "data/db/city_ext.h"
#include "data/db/march.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/march/troops.h"
#include "game/features/player/player_module.h"

MarchRow SampleMarch() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto beasts = DBRefer::BeastDatabase().GetAllBeastsByUid(player.Uid());
  auto march = std::make_shared<MarchDatabaseCell>();
  march->uid = player.Uid();
  march->type = MarchDatabaseCell::EnumType::attack;
  march->state = MarchDatabaseCell::EnumState::marching;
  march->start_time = ServerTime::Now() - 100;
  march->end_time = march->start_time + 300;
  march->i_beast = beasts.empty() ? 0 : static_cast<int32_t>(beasts.front()->i_beast);
  // auto makes a copy, so the counts set below don't touch the city's own.
  auto troops = player.CityExt()->GetCityTroop();
  for (auto& [unit, count] : troops) {
    count = 1200;
  }
  march->troops = AmountsToJson(troops);
  march->OnPropertyChanged();
  return march;
}
