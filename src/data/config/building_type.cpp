// What a slot may hold, and what a building may be turned into.
#include "data/config/building_type.h"

#include "data/config/rural.h"

// Lists the building types that fit a slot's zone and have a level to build, and those that a
// building can be turned into. Types with the same Transform number, other than 0, form a group
// whose members can replace each other.
std::vector<BuildingTypeConfigCell*> BuildingTypeConfig::GetBuildingsCanBuild(int32_t i_slot_id) const {
  const RuralSlotConfigCell* slot = ConfigRefer::RuralSlotConfig().Find(i_slot_id);
  if (!slot) return {};
  return All([slot](const BuildingTypeConfigCell& type) {
    return type.CityZone == slot->SlotType && type.MaxLevel > 0;
  });
}

std::optional<std::vector<BuildingTypeConfigCell*>> BuildingTypeConfig::GetBuildingsCanTransform(
    int32_t i_building_type) const {
  const BuildingTypeConfigCell* own = Find(i_building_type);
  // No value means that the type is unknown or belongs to no group; an empty list means that it is
  // alone in its group.
  if (!own || own->Transform == 0) return std::nullopt;
  return All(
      [own](const BuildingTypeConfigCell& type) { return type.Transform == own->Transform && &type != own; });
}

BuildingTypeConfigCell* BuildingTypeConfig::GetBy(int32_t buildingTypeId) const {
  return FindLoaded(buildingTypeId);
}
