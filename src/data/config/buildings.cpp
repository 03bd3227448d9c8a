// Costs and conditions of building levels, and the suggestion of what to build next.
#include "data/config/buildings.h"

#include <cmath>

#include "data/config/building_type.h"
#include "data/config/lookups.h"
#include "data/config/next_building.h"
#include "data/config/resources.h"
#include "data/config/rural.h"
#include "data/config/shop.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "engine/time.h"

// Works out what a building level costs, checks its requirements and suggests what to build next.
// A resource without a row keeps its base value as its cost. For the suggestion, NextOfType offers
// one candidate for each building type and GetNextSugguestBuilding picks among them; both put a
// level that can begin now before one that cannot. Levels are found through an index by type,
// filled on first use.
double BuildingsConfigCell::GetCost(int32_t resourceId, int64_t baseValue) {
  const ResourceMainConfigCell* resource = ConfigRefer::ResourceMainConfig().Find(resourceId);
  return resource ? GetCost(*resource, baseValue) : static_cast<double>(baseValue);
}

OrderedMap<int32_t, int64_t> BuildingsConfigCell::FixedResourceCost() const {
  const int64_t frame = engine::Time::FrameCount();
  // The costs are worked out at most once per frame for each row, so a change within a frame shows
  // only in the next one.
  if (_curFrame != frame) {
    _curFrame = frame;
    _fixedResourceCost.clear();
    // Fractions are rounded up, so a cost of 100.2 becomes 101.
    for (const auto& [resource, amount] : ResourceCost)
      _fixedResourceCost[resource] = static_cast<int64_t>(std::ceil(GetCost(resource, amount)));
  }
  return _fixedResourceCost;
}

double BuildingsConfigCell::GetBenefitValue(int32_t benefitInternalId) const {
  double value = 0;
  // The loop does not stop at a match, so of several entries for one benefit the last one counts:
  // 5 and then 8 give 8, not 13.
  for (const Benefit& benefit : BenefitId)
    if (benefit.benefit_id == benefitInternalId) value = benefit.benefit_value;
  return value;
}

bool BuildingsConfigCell::CheckShopItemConditions() const {
  // A row without requirements passes, as all_of holds for an empty list. Goods without a row fail
  // the check.
  return std::ranges::all_of(ReqShop, [](const auto& need) {
    const ShopLinkConfigCell* goods = ConfigRefer::ShopLinkConfig().Find(need.first);
    return goods && DBRefer::PackageDatabase().GetUserItemCount(goods->Itemid) >= need.second;
  });
}

bool BuildingsConfigCell::CheckIapItemConditions() const {
  return DBRefer::PackageDatabase().HasItems(ReqItem);
}

const std::string& BuildingsConfigCell::PrefabName() const {
  // Without a type row the name stays empty, and the next call tries again.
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
  // An empty index means that it has not been built yet. The result points into the index, so
  // callers must not keep it beyond the table.
  if (typeDict.empty())
    for (BuildingsConfigCell* row : Rows()) typeDict[row->Type].push_back(row);
  return typeDict.Find(buildingType);
}

int32_t BuildingsConfig::MaxLevel(int32_t i_building_type) const {
  const auto* levels = GetByType(i_building_type);
  // An unknown type gives -1, which sets it apart from any real level.
  return levels ? Largest(*levels, &Row::Level) : -1;
}

/// The next level of a type's highest building that builders could work on, or of a lower one if only that can
/// begin now; a first level, if there is room for one more.
BuildingsConfigCell* BuildingsConfig::NextOfType(int32_t buildingType, bool excludeMaxLevel) const {
  BuildingsConfigCell* next = nullptr;
  const auto consider = [&next](BuildingsConfigCell* level) {
    const auto rank = [](const BuildingsConfigCell& row) {
      // Pairs compare their first members first, so a level 3 that can begin beats a level 9 that
      // cannot. Between two alike the higher level wins.
      return std::pair(NextBuilding::CanBegin(row), row.Level);
    };
    if (level && (!next || rank(*level) > rank(*next))) next = level;
  };
  for (const CityTileDatabaseCell* building : DBRefer::CityTileDatabase().Rows()) {
    if (building->i_building_type != buildingType || !NextBuilding::IsFreeForBuilders(*building)) continue;
    BuildingsConfigCell* level = GetBy(buildingType, building->level + 1);
    // A single free building without a further level rules out the whole type here, even if
    // another one could still rise.
    if (!level && excludeMaxLevel) return nullptr;
    consider(level);
  }
  const BuildingTypeConfigCell* type = ConfigRefer::BuildingTypeConfig().Find(buildingType);
  // A new building competes as level 1, so it wins against a higher level only if it can begin and
  // the other cannot.
  if (type && NextBuilding::HasRoomFor(*type)) consider(GetBy(buildingType, 1));
  return next;
}

BuildingsConfigCell* BuildingsConfig::GetNextSugguestBuilding(bool excludeMaxLevel) const {
  BuildingsConfigCell* best = nullptr;
  const auto rank = [](const BuildingsConfigCell& row) {
    return std::pair(NextBuilding::CanBegin(row), row.LevelUpPriority);
  };
  for (const BuildingTypeConfigCell* type : ConfigRefer::BuildingTypeConfig().Rows()) {
    BuildingsConfigCell* candidate = NextOfType(type->InternalId, excludeMaxLevel);
    // A priority of -1 or less keeps a level out of the suggestions. On a tie the earlier type
    // stays, as only a greater rank replaces it.
    if (candidate && candidate->LevelUpPriority > -1 && (!best || rank(*candidate) > rank(*best)))
      best = candidate;
  }
  // A suggestion that can begin now is final; otherwise a second search also takes in types with a
  // building at its highest level.
  if (!excludeMaxLevel || (best && NextBuilding::CanBegin(*best))) return best;
  // This goes only one call deep, as a search with false has returned at the line above.
  BuildingsConfigCell* other = GetNextSugguestBuilding(false);
  // The second result replaces the first only if it can begin now or if there was no first.
  return !best || (other && NextBuilding::CanBegin(*other)) ? other : best;
}
