// How strong a player is beside the others, for the advice on growing stronger.
#include <algorithm>

#include "server/db/city_ext.h"
#include "server/db/user_equipment.h"
#include "server/db/user_info_ext.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/lord_gem_main.h"

namespace server {
namespace {

constexpr int64_t PowerOfAPoint = 100;

// Whole points only: a battle power of 1250 and an economic power of 430 make 16. Lords whose sums
// lie within the same hundred therefore count as equally strong.
int64_t StrengthOf(const db::UserInfoExt& lord) {
  return (lord.battle_power + lord.economic_power) / PowerOfAPoint;
}

// Adds up the table's BattlePower for the chips set in the player's equipment, since the power is
// looked up per chip; pieces without chips add nothing.
int64_t PowerOfChips(Call& call) {
  int64_t power = 0;
  for (const db::UserEquipment* piece : call.All<db::UserEquipment>(call.uid)) {
    for (const auto& [slot, chip] : piece->inlaid_gem) {
      power += Row<table::LordGemMain>(std::to_string(chip)).BattlePower;
    }
  }
  return power;
}

int64_t CrystalsPerHour(Call& call) {
  int64_t speed = 0;
  // beast_mine may be absent, and the speed is then 0.
  if (const auto& mines = call.Get<db::CityExt>(call.uid).beast_mine) {
    for (const auto& [index, mine] : mines->mine_list) {
      speed += mine.gather_speed;
    }
  }
  return speed;
}

/// By the Ids of be_stronger.
Json ScoresOf(Call& call, const db::UserInfoExt& lord) {
  // Both parts are added before the division, so that 150 and 150 give 3 and not 2. The mine's
  // figure is a speed, not a power, and isn't divided.
  return Json::Object({
      {"score_buildings", (lord.building_battle_power + lord.building_economic_power) / PowerOfAPoint},
      {"score_research", (lord.research_battle_power + lord.research_economic_power) / PowerOfAPoint},
      {"score_troops", lord.troops_power / PowerOfAPoint},
      {"score_beasts", (lord.beast_battle_power + lord.beast_economic_power) / PowerOfAPoint},
      {"score_equipment", (lord.equip_battle_power + lord.equip_economic_power) / PowerOfAPoint},
      {"score_gems", PowerOfChips(call) / PowerOfAPoint},
      {"score_beast_mine", CrystalsPerHour(call)},
  });
}

}  // namespace

OPERATION(Player, GetStrongScore) {
  const auto& lord = call.Get<db::UserInfoExt>(call.uid);
  const auto everybody = call.All<db::UserInfoExt>();
  // The comparison is strict, so neither the player himself nor those who equal him are counted.
  const int64_t weaker = std::ranges::count_if(
      everybody, [&](const auto* other) { return StrengthOf(*other) < StrengthOf(lord); });
  // The player is left out of the number compared with: 3 weaker among 8 others give 37 percent,
  // rounded down. The lower bound of 1 prevents a division by zero when he is alone, and gives 0.
  call.payload = Json::Object({{"score", StrengthOf(lord)},
                               {"percent", 100 * weaker / std::max<int64_t>(1, std::ssize(everybody) - 1)},
                               {"list", ScoresOf(call, lord)}});
}

}  // namespace server
