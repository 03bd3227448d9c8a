#include "game/features/buildings/building_samples.h"

#include "data/config/building_type.h"
#include "data/db/city_tile.h"

namespace BuildingSamples {

std::shared_ptr<BuildingTileParameter> Tile(const char* buildingType) {
  const auto parameter = std::make_shared<BuildingTileParameter>();
  parameter->tileData = DBRefer::CityTileDatabase().GetMaxLevelCell(buildingType);
  return parameter;
}

std::shared_ptr<BuildingWorkParameter> Work(const char* buildingType) {
  const auto parameter = std::make_shared<BuildingWorkParameter>();
  if (const auto tile = DBRefer::CityTileDatabase().GetMaxLevelCell(buildingType)) {
    parameter->i_slot = tile->i_slot;
    parameter->i_building = tile->i_building;
  }
  return parameter;
}

std::shared_ptr<BuildingConstructionParameter> Upgrade(const char* buildingType) {
  const auto parameter = std::make_shared<BuildingConstructionParameter>();
  if (const auto tile = DBRefer::CityTileDatabase().GetMaxLevelCell(buildingType)) {
    parameter->i_slot_id = tile->i_slot;
    parameter->i_building_type = tile->i_building_type;
    parameter->mode = BuildingConstructionParameter::Mode::Upgrade;
    parameter->target_level = tile->level + 1;
  }
  return parameter;
}

}  // namespace BuildingSamples
