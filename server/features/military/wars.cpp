// The war list of an alliance. Its marches reach the members by themselves; its rallies are sent on request.
#include "server/db/city_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/march/reinforcement.h"
#include "server/features/military/rallies.h"
#include "server/op/alliance.h"
#include "server/op/map.h"

namespace server {
namespace {

/// How many members and troops each side has, by the names that clients know.
Json FiguresOf(Call& call, const db::Rally& rally) {
  Call leader = call.As(rally.uid);
  Json figures = Json::Object({{"AttackNumer", std::ssize(rally.slots_info)},
                               {"DefendNumer", 1},
                               {"AttackCapacity", RallyCapacity(leader)},
                               {"DefendCapacity", 1}});
  if (rally.opp_uid != 0) {
    Call defender = call.As(rally.opp_uid);
    figures.Set("DefendNumer", 1 + std::ssize(ReinforcementsOf(defender)));
    figures.Set("DefendCapacity", Sum(call.Get<db::CityExt>(rally.opp_uid).city_troop) + EmbassyCapacity(defender));
  }
  return figures;
}

bool Concerns(const db::Rally& rally, int64_t alliance) {
  return rally.alliance_id == alliance || rally.opp_alliance_id == alliance;
}

}  // namespace

/// How many troops may hold a building that alliances fight for.
OPERATION(Map, GetBuildingInfo) {
  const db::KingdomMap* building = ThingAt(call, {in.kingdom_id, in.map_x, in.map_y});
  Require(building != nullptr && building->resource_type >= tile_type::Wonder, refusal::NotFound);
  call.payload.Set("capacity", WholeConstant("kingdom_building_garrison_capacity"));
}

OPERATION(Alliance, GetWarList) {
  const int64_t alliance = RequireTitle(call, title::Vassal).alliance_id;
  Json limits = Json::Object();
  for (const db::Rally* rally : call.All<db::Rally>()) {
    if (Concerns(*rally, alliance)) {
      call.Show(*rally);
      limits.Set(std::to_string(rally->rally_id), FiguresOf(call, *rally));
    }
  }
  call.payload.Set("rally_limit", std::move(limits));
}

OPERATION(Alliance, GetWarDetail) {
  const int64_t alliance = RequireTitle(call, title::Vassal).alliance_id;
  const db::Rally& rally = RallyNumbered(call, in.rally_id);
  Require(Concerns(rally, alliance), refusal::NotAllowed);
  call.Show(rally);
  call.payload.Set("rally_limit",
                   Json::Object({{std::to_string(rally.rally_id), FiguresOf(call, rally)}}));
}

}  // namespace server
