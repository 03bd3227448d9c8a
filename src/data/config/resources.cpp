// Resources by the building that composes them; VIP levels from points.
#include "data/config/resources.h"

#include "data/config/common.h"

// Groups resources by the building that their subtype requires, and converts VIP points to levels
// and progress. The maps are filled on first use. The VIP arithmetic counts levels from 1 to the
// number of rows, so the table must hold them without gaps.
void ResourceMainConfig::InitBuildingTypeResourceDict() const {
  if (!buildingTypeResourceMap.empty()) return;
  for (ResourceMainConfigCell* resource : Rows()) {
    const ResourceSubTypeConfigCell* kind = ConfigRefer::ResourceSubTypeConfig().Find(resource->SubType);
    if (kind && kind->CombineBuildingReq > 0)
      buildingTypeResourceMap[kind->CombineBuildingReq].push_back(resource);
  }
}

const std::vector<ResourceMainConfigCell*>* ResourceMainConfig::GetByBuildingType(
    int32_t buildingType) const {
  InitBuildingTypeResourceDict();
  return buildingTypeResourceMap.Find(buildingType);
}

// The values point into Benefits, so that list must not change once the map is built.
const OrderedMap<int32_t, const ::Benefit*>& VipConfigCell::BenefitDict() const {
  if (_benefitDict.empty())
    for (const ::Benefit& benefit : Benefits) _benefitDict[benefit.benefit_id] = &benefit;
  return _benefitDict;
}

const OrderedMap<int32_t, VipConfigCell*>& VipConfig::Lv2CellDict() const {
  if (_lvDict.empty())
    for (VipConfigCell* row : Rows()) _lvDict[row->Level] = row;
  return _lvDict;
}

VipConfigCell* VipConfig::GetVipConfig(int32_t level) const {
  return Lv2CellDict().Get(level);
}

int64_t VipConfig::PointsOf(int32_t level) const {
  const VipConfigCell* row = GetVipConfig(level);
  return row ? row->TotalVipPoint : 0;
}

// With totals 0, 100 and 300, 150 points give level 2. Too few points for level 1 still give 1.
int32_t VipConfig::GetVipLevel(int64_t points) const {
  int32_t reached = 1;
  for (int32_t level = 1; level <= static_cast<int32_t>(Count()) && PointsOf(level) <= points; ++level)
    reached = level;
  return reached;
}

// With the same totals, 150 points lack 150; at the top the answer is 0.
int64_t VipConfig::PointsToNextLv(int64_t points) const {
  for (int32_t level = 1; level <= static_cast<int32_t>(Count()); ++level)
    if (PointsOf(level) > points) return PointsOf(level) - points;
  return 0;
}

// The last level has no next step, so progress there is measured over the step before it, as in
// PointsBetweenLevel: 300 points give 200 of 200.
int64_t VipConfig::PointsWithLv(int64_t points) const {
  const int32_t level = GetVipLevel(points);
  return points - PointsOf(level == static_cast<int32_t>(Count()) ? level - 1 : level);
}

int64_t VipConfig::PointsBetweenLevel(int32_t level) const {
  if (level == static_cast<int32_t>(Count())) --level;
  return PointsOf(level + 1) - PointsOf(level);
}
