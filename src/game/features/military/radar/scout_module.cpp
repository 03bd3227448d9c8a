// How long a scout's report counts as fresh.
#include "game/features/military/radar/scout_module.h"

#include "data/db/kingdom_map.h"
#include "framework/core/server_time.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(ScoutModule);

bool ScoutModule::ShowLastScoutTag(const KingdomMapDatabaseCell& tile) {
  return tile.scout_info.IsObject() &&
         ServerTime::Now() - tile.scout_info["time"].AsLong() <= VISIBLE_DURATION;
}
