// Draws badges, counts and levels.
#include "game/features/buildings/badges/made_up_badges.h"

#include "data/config/building_badge.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "engine/math/random.h"
#include "game/base/module_refer.h"

namespace MadeUpBadges {
namespace {

/// The first ones of the table, never all of them.
std::vector<const BuildingBadgeMainConfigCell*> SomeBadges() {
  const auto rows = ConfigRefer::BuildingBadgeMainConfig().Rows();
  std::vector<const BuildingBadgeMainConfigCell*> badges(rows.begin(), rows.end());
  // The count drawn is never above the number of rows, so resize only cuts the end off and adds no
  // null pointers. It may be 0, and then Bag and Worn are empty.
  badges.resize(static_cast<size_t>(engine::SharedRandom().Range(0, static_cast<int32_t>(rows.size()))));
  return badges;
}

}  // namespace

int32_t Count() {
  return engine::SharedRandom().Range(10, 30);
}

BadgeInfoCellState SlotState() {
  // The number is cast as it is, so the bounds have to be kept in step with the values of
  // BadgeInfoCellState.
  return static_cast<BadgeInfoCellState>(engine::SharedRandom().Range(0, 4));
}

BuildingBadgeModule::BagRows Bag() {
  BuildingBadgeModule::BagRows rows;
  for (const BuildingBadgeMainConfigCell* badge : SomeBadges()) {
    const auto& row = rows.emplace_back(std::make_shared<PackageDatabaseCell>());
    row->i_item = badge->GetItemInternalId();
    row->quantity = engine::SharedRandom().Range(1, 100);
  }
  return rows;
}

std::vector<BuildingBadgeModule::WornBadge> Worn() {
  std::vector<BuildingBadgeModule::WornBadge> worn;
  for (const BuildingBadgeMainConfigCell* badge : SomeBadges()) {
    // Only the badge is real. The tile is made with its defaults, so its slot and building type
    // don't point to a building.
    worn.push_back({std::make_shared<CityTileDatabaseCell>(), badge});
  }
  return worn;
}

void OpenWith(UIMediator& window, const UIManager::Parameter& parameter) {
  // The flag must be set before OnOpen, which already asks the module for badges while it fills
  // the window.
  ModuleRefer::BuildingBadgeModule().isDebug = true;
  window.OnOpen(parameter);
}

}  // namespace MadeUpBadges
