// Troops by class, by type and by the building that trains them.
#include "data/config/troops.h"

#include "data/config/lookups.h"

// Relates troops to their class, the type above it and the building that trains them. A unit knows
// only its class; the class leads to the type, and the type to the building. Lookups by class or
// type filter the rows each time, while those by building use a map filled once.
int32_t UnitStatsConfigCell::UnitParentType() const {
  const UnitTypeClassConfigCell* troopClass = TroopClass2Cell();
  return troopClass ? troopClass->ParentType : 0;
}

std::vector<UnitStatsConfigCell*> UnitStatsConfig::GetAllUnitWithUnitTypeClass(
    int32_t unitTypeClassInternalId) const {
  return All([=](const UnitStatsConfigCell& unit) { return unit.TroopClass == unitTypeClassInternalId; });
}

std::vector<UnitStatsConfigCell*> UnitStatsConfig::GetAllUnitWithUnitTypeClass(
    const std::vector<int32_t>& unitTypeClassInternalId) const {
  std::vector<UnitStatsConfigCell*> units;
  // Walking the units on the outside keeps the result in table order, whatever the order of the
  // requested classes.
  for (UnitStatsConfigCell* unit : Rows())
    for (const int32_t id : unitTypeClassInternalId)
      if (unit->TroopClass == id) units.push_back(unit);  // once for every mention of the class
  return units;
}

std::vector<UnitStatsConfigCell*> UnitStatsConfig::GetAllUnitWithUnitType(int32_t unitTypeInternalId) const {
  auto units = All([=](const UnitStatsConfigCell& unit) {
    const UnitTypeClassConfigCell* troopClass = unit.TroopClass2Cell();
    return troopClass && troopClass->ParentType == unitTypeInternalId;
  });
  // Highest tier first; units of equal tier stay in table order.
  std::ranges::stable_sort(units, std::greater{}, &UnitStatsConfigCell::Tier);
  return units;
}

void UnitStatsConfig::InitBuildingTypeUnitsMap() const {
  // Without this check each call would append all units again.
  if (!buildingTypeUnits.empty()) return;
  for (UnitStatsConfigCell* unit : Rows()) {
    const UnitTypeClassConfigCell* troopClass = ConfigRefer::UnitTypeClassConfig().Find(unit->TroopClass);
    const UnitTypeConfigCell* type =
        troopClass ? ConfigRefer::UnitTypeConfig().Find(troopClass->ParentType) : nullptr;
    // A unit is skipped if its class or type is not found, so no building lists it.
    if (type) buildingTypeUnits[type->BuildingType].push_back(unit);
  }
}

const std::vector<UnitStatsConfigCell*>* UnitStatsConfig::GetByBuildingType(int32_t buildingType) const {
  InitBuildingTypeUnitsMap();
  return buildingTypeUnits.Find(buildingType);
}

std::vector<int32_t> UnitTypeClassConfig::GetAllUnitTypeClassWithType(int32_t unitTypeInternalId) const {
  return InternalIds(All([=](const Row& row) { return row.ParentType == unitTypeInternalId; }));
}

// Reorders the table's own array by ascending Priority once the base registration is done; ties
// keep their order. The cast relies on this array holding only UnitTypeConfigCell rows.
void UnitTypeConfig::OnRegister() {
  BaseConfig::OnRegister();
  std::ranges::stable_sort(dataArray, {}, [](const Brimwork::ConfigRow* row) {
    return static_cast<const UnitTypeConfigCell*>(row)->Priority;
  });
}

UnitTypeConfigCell* UnitTypeConfig::GetByBuildingType(int32_t buildingTypeInternalId) const {
  return First([=](const UnitTypeConfigCell& type) { return type.BuildingType == buildingTypeInternalId; });
}
