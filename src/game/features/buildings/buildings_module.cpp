// Levels of the player's buildings.
#include "game/features/buildings/buildings_module.h"

#include <algorithm>

#include "data/db/city_tile.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(BuildingsModule);

bool BuildingsModule::AnyBuildingsReachedLevel(int32_t buildingType, int32_t level) const {
  return std::ranges::any_of(DBRefer::CityTileDatabase().GetListByBuildingType(buildingType, false),
                             [level](const auto& building) { return building->level >= level; });
}
