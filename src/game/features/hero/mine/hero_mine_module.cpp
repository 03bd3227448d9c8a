// Yield of the hero mines.
#include "game/features/hero/mine/hero_mine_module.h"

#include <algorithm>

#include "data/db/city_ext.h"
#include "framework/core/server_time.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(HeroMineModule);

int64_t HeroMineModule::GetCurrentBeastMineRes() const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  const Json* mines = city ? city->beast_mine.Find("mine_list") : nullptr;
  if (!mines || !mines->IsObject()) {
    return 0;
  }
  const int64_t now = ServerTime::Instance().ServerTimestampInSeconds();
  double sum = static_cast<double>(city->beast_mine_resource);
  for (const Json::Member& mine : mines->Members()) {
    const int64_t seconds = now - mine.value["last_collect_time"].AsLong();
    const double produced = static_cast<double>(mine.value["gather_speed"].AsLong() * seconds) / 3600;
    sum += std::min(produced, mine.value["resource_amt"].AsDouble());
  }
  return static_cast<int64_t>(sum);
}
