/*
 * Fills window parameters from the player's highest building of a type, as the city's database has
 * it; without such a building, Work and Upgrade return default parameters.
 */
#include "game/features/buildings/building_samples.h"

#include "data/config/building_type.h"
#include "data/db/city_tile.h"

namespace BuildingSamples {

BuildingTileParameter Tile(const char* buildingType) {
  return {.tileData = DBRefer::CityTileDatabase().GetMaxLevelCell(buildingType)};
}

BuildingWorkParameter Work(const char* buildingType) {
  const auto tile = DBRefer::CityTileDatabase().GetMaxLevelCell(buildingType);
  return tile ? BuildingWorkParameter{.i_slot = tile->i_slot, .i_building = tile->i_building}
              : BuildingWorkParameter();
}

// Aims one level above the highest building: one of level 7 gives a target_level of 8, in the slot
// where it stands.
BuildingConstructionParameter Upgrade(const char* buildingType) {
  const auto tile = DBRefer::CityTileDatabase().GetMaxLevelCell(buildingType);
  return tile ? BuildingConstructionParameter{.i_slot_id = tile->i_slot,
                                              .i_building_type = tile->i_building_type,
                                              .mode = BuildingConstructionParameter::Mode::Upgrade,
                                              .target_level = tile->level + 1}
              : BuildingConstructionParameter();
}

}  // namespace BuildingSamples
