// Slots of the city, their groups, and how many buildings of a kind it may hold.
#include "data/config/rural.h"

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "framework/core/n_logger.h"

// Finds city slots by group or type, the levels that unlock them, and the number of rural
// buildings a stronghold level allows. Slots, presets and groups are searched row by row on each
// call, whereas the building numbers are first rearranged into a map by stronghold level and
// building name.
std::vector<RuralSlotConfigCell*> RuralSlotConfig::GetSlotsList(int32_t i_slot_group) const {
  return All([=](const RuralSlotConfigCell& slot) { return slot.SlotGroup == i_slot_group; });
}

std::vector<RuralSlotConfigCell*> RuralSlotConfig::GetSlotsListByType(int32_t i_slot_type) const {
  return All([=](const RuralSlotConfigCell& slot) { return slot.SlotType == i_slot_type; });
}

std::vector<RuralSlotConfigCell*> RuralSlotConfig::GetSlotsList(const std::string& slotType) const {
  return All([&](const RuralSlotConfigCell& slot) {
    // Compares the text id of the linked type; a slot whose type is not found is left out.
    const RuralSlotTypeConfigCell* type = slot.SlotType2Cell();
    return type && type->Id == slotType;
  });
}

// Only presets of the locked-building type count; 0 means that the slot has none.
int32_t PresetsConfig::GetBuildingUnlockLevel(int32_t i_slot) const {
  const auto* preset = First([i_slot](const PresetsConfigCell& row) {
    return row.Type == TYPE_BUILDING_LOCKED && row.SlotId == i_slot;
  });
  return preset ? preset->UnlockLevel : 0;
}

bool RuralSlotGroupConfigCell::IsMonsterUnlock() const {
  return UnlockType == static_cast<int32_t>(CityConstant::SlotGroupUnlock::Monsters);
}

RuralSlotGroupConfigCell* RuralSlotGroupConfig::GetByGroupAndPriority(int32_t group, int32_t priority) const {
  return First([=](const RuralSlotGroupConfigCell& row) {
    return row.UnlockGroup == group && row.UnlockPriority == priority;
  });
}

int32_t RuralBuildingNumConfig::GetRuralBuildingNum(int32_t i_building_type, int32_t strongholdLevel) const {
  // The map below is keyed by text ids, so the numeric type has to be translated first.
  const std::string building = ConfigRefer::BuildingTypeConfig().i2s(i_building_type);
  if (organizedDict.empty()) {
    for (const RuralBuildingNumConfigCell* row : Rows()) {
      // Turns the columns of a row into entries by name. A new building column needs a line here,
      // otherwise its type gets the fallback of 1.
      organizedDict[row->StrongholdLevel] = {
          {"material_plant", row->MaterialPlant},
          {"energy_plant", row->EnergyPlant},
          {"ammo_plant", row->AmmoPlant},
          {"house", row->House},
          {"hospital", row->Hospital},
          {"storehouse", row->Storehouse},
          {"military_tent", row->MilitaryTent},
          {"recycling_centre", row->RecyclingCentre},
      };
    }
  }
  const auto level = organizedDict.find(strongholdLevel);
  if (level == organizedDict.end()) {
    NLogger::Error("cannot find rural building num, stronghold level {0}", strongholdLevel);
    // An unknown stronghold level is logged and allows one building; a type without a column also
    // gives 1, but silently.
    return 1;
  }
  const auto count = level->second.find(building);
  return count == level->second.end() ? 1 : count->second;
}
