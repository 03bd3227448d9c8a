// The war list of an alliance. Its marches reach the members by themselves; its rallies are sent on request.
#include "server/features/alliance/alliances.h"
#include "server/features/march/reinforcement.h"
#include "server/features/military/rallies.h"
#include "server/op/alliance.h"
#include "server/op/map.h"
#include "server/table/event_fallen_knight_main.h"

namespace server {
namespace {

/// Clients count the troops of the allies only.
void SetDefenders(Call& call, int64_t uid, Json& figures) {
  Call defender = call.As(uid);
  figures.Set("DefendNumer", 1 + std::ssize(ReinforcementsOf(defender)));
  figures.Set("DefendCapacity", EmbassyCapacity(defender));
}

/// Those who stay in a place for their alliance, without those who only gather there.
void SetGarrison(Call& call, const Tile& place, int64_t alliance, Json& figures) {
  figures.Set("DefendNumer", std::ranges::count_if(MarchesAt(call, place), [&](const db::March* march) {
                return IsStaying(*march) && march->owner_alliance_id == alliance &&
                       march->type != MarchType::gather;
              }));
  figures.Set("DefendCapacity", WholeConstant("kingdom_building_garrison_capacity"));
}

/// How many members and troops each side has, by the names that clients know.
Json FiguresOf(Call& call, const db::Rally& rally) {
  Json figures = Json::Object({{"AttackNumer", std::ssize(rally.slots_info)},
                               {"DefendNumer", 1},
                               {"AttackCapacity", RallyCapacity(call, rally)},
                               {"DefendCapacity", 1}});
  if (rally.opp_resource_type == tile_type::City) {
    SetDefenders(call, rally.opp_uid, figures);
  } else if (rally.type == rally_type::Pvp && rally.opp_alliance_id != 0) {
    SetGarrison(call, {rally.kid, rally.map_x, rally.map_y}, rally.opp_alliance_id, figures);
  }
  return figures;
}

/// The same for each march of rebels, whose uid tells their wave.
Json FiguresOfRebels(Call& call, int64_t alliance) {
  Json figures = Json::Object();
  for (const db::March* march : call.All<db::March>(HomeOf(call).kid)) {
    if (march->uid <= NoPlayer || march->opp_alliance_id != alliance) {
      continue;
    }
    for (const auto& wave : Rows<table::EventFallenKnightMain>()) {
      if (wave.Level == march->uid - NoPlayer) {
        Json sides =
            Json::Object({{"AttackNumer", wave.CommanderCount}, {"AttackCapacity", wave.TroopCount}});
        if (march->opp_uid != 0) {
          SetDefenders(call, march->opp_uid, sides);
        } else {
          SetGarrison(call, EndOf(*march), march->opp_alliance_id, sides);
        }
        figures.Set(std::to_string(march->march_id), std::move(sides));
      }
    }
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
      limits.Set(std::to_string(rally->rally_id), FiguresOf(call, *rally));
    }
  }
  call.payload.Set("rally_limit", std::move(limits));
  call.payload.Set("knight_limit", FiguresOfRebels(call, alliance));
}

OPERATION(Alliance, GetWarDetail) {
  const db::Rally& rally = RallyNumbered(call, in.rally_id);
  Require(
      rally.slots_info.contains(call.uid) || Concerns(rally, RequireTitle(call, title::Vassal).alliance_id),
      refusal::NotAllowed);
  call.payload.Set("rally_limit", Json::Object({{std::to_string(rally.rally_id), FiguresOf(call, rally)}}));
}

}  // namespace server
