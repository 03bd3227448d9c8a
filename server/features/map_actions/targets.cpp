// What the map tells of its monsters: where the next one is, and which bosses hold a rebel camp.
#include "server/db/gve_camp.h"
#include "server/features/march/marches.h"
#include "server/op/map.h"
#include "server/table/gve_tile_config.h"

namespace server {

/// The strongest that the player may attack, and of these the nearest.
OPERATION(Map, FindNearbyMaxLevelMonster) {
  constexpr int64_t Reach = 60;  // tiles
  const Tile home = HomeOf(call);
  const int64_t highest = HighestPrey(call);
  const Tile ground = HuntingGround(home, tile_type::Monster, highest);
  const db::KingdomMap* best = nullptr;
  const auto distance = [&home](const db::KingdomMap& thing) {
    return std::hypot(thing.map_x - home.x, thing.map_y - home.y);
  };
  for (const db::KingdomMap* thing : GoalsAround(call, ground, Reach)) {
    if (thing->resource_type != tile_type::Monster || thing->resource_level > highest) {
      continue;
    }
    if (!best || thing->resource_level > best->resource_level ||
        (thing->resource_level == best->resource_level && distance(*thing) < distance(*best))) {
      best = thing;
    }
  }
  Require(best != nullptr, "There is no such monster near your city.");
  call.payload = ToJson(*best);
}

OPERATION(Map, GetGveCampInfo) {
  const auto& camp = call.Get<db::GveCamp>(in.k, in.x, in.y);
  const int64_t lifetime = Row<table::GveTileConfig>(camp.internal_id).RefreshTime;
  call.payload = ToJson(camp);
  call.payload.Set("start_time", std::max<int64_t>(0, camp.death_time - lifetime));
}

}  // namespace server
