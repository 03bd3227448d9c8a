// The chains of badge levels.
#include "data/config/building_badge.h"

#include "base/parse_number.h"
#include "data/config/items.h"
#include "data/config/lookups.h"
#include "engine/math/random.h"
#include "framework/core/n_logger.h"

// Follows the chains in which badges rise from level to level. A row's Id is its item's number as
// text, and Next is the item number of the following level, or 0 at the end. Steps along a chain
// therefore go by item number, while many callers hold an internal id, and two methods convert
// between them. Exp adds up along a chain, so the experience still needed is a difference between
// two rows.
ItemlistConfigCell* BuildingBadgeMainConfigCell::Id2Cell() const {
  return ConfigRefer::ItemlistConfig().FindLinked(ParseInt(Id));
}

int32_t BuildingBadgeMainConfigCell::GetDrawingItemInternalId() const {
  const ItemDrawingConfigCell* drawing = Drawing2Cell();
  return drawing ? drawing->InternalId : 0;
}

int32_t BuildingBadgeMainConfigCell::GetItemInternalId() const {
  return ParseInt(Id);
}

int64_t BuildingBadgeMainConfigCell::GetExpToNextLevel() const {
  const auto* next =
      Next == 0 ? nullptr : ConfigRefer::BuildingBadgeMainConfig().GetBadgeMainConfigCellByItemId(Next);
  // With 300 here and 500 on the next row, 200 is left; at the end of the chain the result is 0.
  return next ? next->Exp - Exp : 0;
}

const IDrawingItemConfig* BuildingBadgeMainConfigCell::GetNextDrawingItemConfig() const {
  return Next == 0 ? nullptr : ConfigRefer::BuildingBadgeMainConfig().GetBadgeMainConfigCellByItemId(Next);
}

BuildingBadgeMainConfigCell* BuildingBadgeMainConfig::GetBadgeMainConfigCellByItemId(int32_t id) const {
  return Find(std::to_string(id));
}

// The package's id is taken as the item number, and 0 tells that it belongs to no badge.
int32_t BuildingBadgeMainConfig::GetBadgeInternalIdByPackageId(int32_t id) const {
  const Row* badge = GetBadgeMainConfigCellByItemId(id);
  return badge ? badge->InternalId : 0;
}

// The way back from GetBadgeInternalIdByPackageId; again 0 stands for an unknown badge.
int32_t BuildingBadgeMainConfig::GetItemIdByInternalId(int32_t internalId) const {
  const BuildingBadgeMainConfigCell* badge = Find(internalId);
  return badge ? ParseInt(badge->Id) : 0;
}

bool BuildingBadgeMainConfig::IsBadgeHasNextLevel(int32_t internalId) const {
  const BuildingBadgeMainConfigCell* badge = Find(internalId);
  // Next is put to IsBuildingBadge and not merely compared with 0.
  return badge && IsBuildingBadge(badge->Next);
}

// Expects a level above the badge's own. For one at or below it the loop does not run and the
// badge right after comes back, which is why GetExpToLevel rules that case out beforehand.
BuildingBadgeMainConfigCell* BuildingBadgeMainConfig::GetNextLevelBadgeMainConfigCell(int32_t internalId,
                                                                                      int32_t level) const {
  const BuildingBadgeMainConfigCell* badge = Find(internalId);
  if (!badge) return nullptr;
  int32_t item = badge->Next;
  // Next already stands one level higher, so the loop takes one step less than the levels to
  // climb: from level 2 to 5 it starts at 3 and takes two steps. This relies on each link raising
  // the level by one.
  for (int32_t step = 1; step < level - badge->Level; ++step) {
    const BuildingBadgeMainConfigCell* next = item == 0 ? nullptr : GetBadgeMainConfigCellByItemId(item);
    // A chain that ends on the way returns null without a message; only a missing last badge is
    // logged.
    if (!next) return nullptr;
    item = next->Next;
  }
  BuildingBadgeMainConfigCell* found = GetBadgeMainConfigCellByItemId(item);
  if (!found)
    NLogger::LogChannel("BuildingBadgeModule", "the badge {0} level {1} next badge {2} not found", internalId,
                        level, item);
  return found;
}

int64_t BuildingBadgeMainConfig::GetExpToLevel(int32_t internalId, int32_t level) const {
  const BuildingBadgeMainConfigCell* badge = Find(internalId);
  if (!badge || badge->Level >= level) return 0;
  const BuildingBadgeMainConfigCell* target = GetNextLevelBadgeMainConfigCell(internalId, level);
  // From an Exp of 100 to one of 450 the need is 350. A level that the chain does not reach also
  // gives 0, so 0 alone does not mean that the level is attained.
  return target ? target->Exp - badge->Exp : 0;
}

int32_t BuildingBadgeMainConfig::GetMaxLevelByInternalId(int32_t internalId) const {
  // Next holds an item number and not an internal id, so the walk to the end of the chain needs
  // this lookup for each step.
  const auto next = [this](const Row& badge) { return GetBadgeMainConfigCellByItemId(badge.Next); };
  return ColumnOr(EndOfChain(*this, Find(internalId), next), &Row::Level);
}

BuildingBadgeMainConfigCell* BuildingBadgeMainConfig::GetBadgeMaxLevelConfigCell(int32_t i_item) const {
  return TopLevelOfItem(*this, i_item, &BuildingBadgeMainConfig::GetBadgeMainConfigCellByItemId);
}

std::vector<BuildingBadgeMainConfigCell*> BuildingBadgeMainConfig::GetBadgeMainConfigListByGroup(
    int32_t groupInternalId) const {
  return All([=](const BuildingBadgeMainConfigCell& badge) { return badge.Group == groupInternalId; });
}

std::vector<BuildingBadgeMainConfigCell*> BuildingBadgeMainConfig::GetBadgeDrawingBy(
    int32_t badgeTypeInternalId) const {
  return All([=](const BuildingBadgeMainConfigCell& badge) {
    // Rows with a Drawing of 0 are left out.
    return badge.Type == badgeTypeInternalId && badge.Drawing > 0;
  });
}

BuildingBadgeMainConfigCell* BuildingBadgeMainConfig::GetRandomBadgeMainConfigCell() const {
  if (Rows().empty()) return nullptr;
  // The index must stay below Count(), which relies on Range leaving out its upper bound.
  return Rows()[static_cast<size_t>(engine::SharedRandom().Range(0, static_cast<int>(Count())))];
}

std::vector<BuildingBadgeMainConfigCell*> BuildingBadgeMainConfig::GetRandomBadgeMainConfigCellList() const {
  std::vector<BuildingBadgeMainConfigCell*> badges;
  if (Rows().empty()) return badges;
  // Only the length is random: a count of 3 gives the first three rows in table order, and a count
  // of 0 gives an empty list.
  const int count = engine::SharedRandom().Range(0, static_cast<int>(Count()));
  for (int place = 0; place < count; ++place) badges.push_back(Rows()[static_cast<size_t>(place)]);
  return badges;
}
