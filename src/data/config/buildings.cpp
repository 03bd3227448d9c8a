// Costs and conditions of building levels, and the suggestion of what to build next.
#include "data/config/buildings.h"

#include <cmath>

#include "data/config/building_type.h"
#include "data/config/lookups.h"
#include "data/config/resources.h"
#include "data/config/rural.h"
#include "data/config/shop.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "engine/time.h"

double BuildingsConfigCell::GetCost(int32_t resourceId, int64_t baseValue) {
  const ResourceMainConfigCell* resource = ConfigRefer::ResourceMainConfig().Find(resourceId);
  return resource ? GetCost(*resource, baseValue) : static_cast<double>(baseValue);
}

OrderedMap<int32_t, int64_t> BuildingsConfigCell::FixedResourceCost() const {
  const int64_t frame = engine::Time::FrameCount();
  if (_curFrame != frame) {
    _curFrame = frame;
    _fixedResourceCost.clear();
    for (const auto& [resource, amount] : ResourceCost)
      _fixedResourceCost[resource] = static_cast<int64_t>(std::ceil(GetCost(resource, amount)));
  }
  return _fixedResourceCost;
}

double BuildingsConfigCell::GetBenefitValue(int32_t benefitInternalId) const {
  double value = 0;
  for (const Benefit& benefit : BenefitId)
    if (benefit.benefit_id == benefitInternalId) value = benefit.benefit_value;
  return value;
}

bool BuildingsConfigCell::CheckShopItemConditions() const {
  return std::ranges::all_of(ReqShop, [](const auto& need) {
    const ShopLinkConfigCell* goods = ConfigRefer::ShopLinkConfig().Find(need.first);
    return goods && DBRefer::PackageDatabase().GetUserItemCount(goods->Itemid) >= need.second;
  });
}

bool BuildingsConfigCell::CheckIapItemConditions() const {
  return DBRefer::PackageDatabase().HasItems(ReqItem);
}

const std::string& BuildingsConfigCell::PrefabName() const {
  if (_prefabName.empty())
    if (const BuildingTypeConfigCell* type = Type2Cell())
      _prefabName = "citybuilding_" + type->Id + LevelDisplay;
  return _prefabName;
}

BuildingsConfigCell* BuildingsConfig::GetBy(int32_t buildingType, int32_t buildingLevel) const {
  const auto* levels = GetByType(buildingType);
  if (!levels) return nullptr;
  const auto found = std::ranges::find(*levels, buildingLevel, &Row::Level);
  return found == levels->end() ? nullptr : *found;
}

const std::vector<BuildingsConfigCell*>* BuildingsConfig::GetByType(int32_t buildingType) const {
  if (typeDict.empty())
    for (BuildingsConfigCell* row : Rows()) typeDict[row->Type].push_back(row);
  return typeDict.Find(buildingType);
}

int32_t BuildingsConfig::MaxLevel(int32_t i_building_type) const {
  const auto* levels = GetByType(i_building_type);
  return levels ? Largest(*levels, &Row::Level) : -1;
}

/// The next level of the highest building of a type that is neither locked nor at its end and that no builder
/// works on; the first level of a type not yet built, if there is room.
BuildingsConfigCell* BuildingsConfig::NextOfType(int32_t buildingType, bool excludeMaxLevel) const {
  bool isBuilt = false;
  bool isMaxed = false;
  BuildingsConfigCell* next = nullptr;
  for (const CityTileDatabaseCell* building : DBRefer::CityTileDatabase().Rows()) {
    if (building->i_building_type != buildingType) continue;
    isBuilt = true;
    if (building->job_id != 0 || building->IsLocked()) continue;
    BuildingsConfigCell* level = GetBy(buildingType, building->level + 1);
    if (!level) isMaxed = true;
    if (level && (!next || level->Level > next->Level)) next = level;
  }
  if (excludeMaxLevel && isMaxed) return nullptr;
  if (isBuilt) return next;
  const BuildingTypeConfigCell* type = ConfigRefer::BuildingTypeConfig().Find(buildingType);
  return type && ConfigRefer::RuralSlotConfig().HasFreeSlot(type->CityZone) ? GetBy(buildingType, 1)
                                                                            : nullptr;
}

BuildingsConfigCell* BuildingsConfig::GetNextSugguestBuilding(bool excludeMaxLevel) const {
  BuildingsConfigCell* best = nullptr;
  int32_t priority = -1;
  bool isAnyLeft = false;
  for (const BuildingTypeConfigCell* type : ConfigRefer::BuildingTypeConfig().Rows()) {
    BuildingsConfigCell* candidate = NextOfType(type->InternalId, excludeMaxLevel);
    if (!candidate) continue;
    isAnyLeft = true;
    if (candidate->LevelUpPriority > priority) {
      best = candidate;
      priority = candidate->LevelUpPriority;
    }
  }
  return isAnyLeft || !excludeMaxLevel ? best : GetNextSugguestBuilding(false);
}
