// How strong a player is beside the others, for the advice on growing stronger.
#include <algorithm>

#include "server/db/user_info_ext.h"
#include "server/op/player.h"
#include "server/rules/operation.h"

namespace server {
namespace {

constexpr int64_t PowerOfAPoint = 100;

int64_t StrengthOf(const db::UserInfoExt& lord) {
  return (lord.battle_power + lord.economic_power) / PowerOfAPoint;
}

/// By the Ids of be_stronger.
Json ScoresOf(const db::UserInfoExt& lord) {
  return Json::Object({
      {"score_buildings", (lord.building_battle_power + lord.building_economic_power) / PowerOfAPoint},
      {"score_research", (lord.research_battle_power + lord.research_economic_power) / PowerOfAPoint},
      {"score_troops", lord.troops_power / PowerOfAPoint},
      {"score_beasts", (lord.beast_battle_power + lord.beast_economic_power) / PowerOfAPoint},
      {"score_equipment", (lord.equip_battle_power + lord.equip_economic_power) / PowerOfAPoint},
  });
}

}  // namespace

OPERATION(Player, GetStrongScore) {
  const auto& lord = call.Get<db::UserInfoExt>(call.uid);
  const auto everybody = call.All<db::UserInfoExt>();
  const int64_t weaker = std::ranges::count_if(
      everybody, [&](const auto* other) { return StrengthOf(*other) < StrengthOf(lord); });
  call.payload = Json::Object({{"score", StrengthOf(lord)},
                               {"percent", 100 * weaker / std::max<int64_t>(1, std::ssize(everybody) - 1)},
                               {"list", ScoresOf(lord)}});
}

}  // namespace server
