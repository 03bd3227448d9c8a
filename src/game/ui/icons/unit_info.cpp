// What the tables say of troops and of resources to be recycled.
#include "game/ui/icons/unit_info.h"

#include "data/config/resources.h"
#include "data/config/troops.h"
#include "game/ui/icons/soldier_icon.h"
#include "util/localization/i18n.h"

// Looks unitId up in the config tables and turns the entry into a name, a picture, a tier or a
// priority. Troops are read from the unit stats, while RecycleInfo uses the same field as a key
// into the resource table. An unknown id is no error: names come back empty, numbers as 0, and the
// picture stays as it was.
std::string UnitInfo::GetName() const {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitId);
  return unit ? Utils::I18N(unit->LocNameId) : "";
}

void SoldierInfo::SetIcon(SoldierIcon& icon) const {
  if (const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitId)) {
    icon.SetLevel(unit->Tier);
    icon.SetSoldierIcon(unit->Image);
  }
  // Outside the lookup, so the count doesn't depend on the table knowing the unit.
  if (needDisplayCount) {
    icon.SetCount(selectedCount);
  }
}

int32_t SoldierInfo::GetSoliderTier() const {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitId);
  return unit ? unit->Tier : 0;
}

int32_t SoldierInfo::GetSoliderPriority() const {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitId);
  return unit ? unit->Priority : 0;
}

void RecycleInfo::SetIcon(SoldierIcon& icon) const {
  icon.SetLevel(1);
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(unitId)) {
    icon.SetSoldierIcon(resource->Icon);
  }
}

std::string RecycleInfo::GetName() const {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(unitId);
  return resource ? resource->LocName() : "";
}
