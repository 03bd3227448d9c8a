// What the player owns of badges.
#include "game/features/buildings/badges/building_badge_module.h"

#include <algorithm>

#include "data/config/building_badge.h"
#include "data/config/building_type.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "data/db/user_info_ext.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"
#include "net/requests/building_badge.h"

REGISTER_MODULE(BuildingBadgeModule);

int64_t BuildingBadgeModule::GetBadgeExpAmount() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  return user ? user->building_badge_exp : 0;
}

bool BuildingBadgeModule::IsBadgeDrawingUnlock(const BuildingBadgeMainConfigCell& badge) const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  return user && std::ranges::any_of(user->activated_badge_items.Items(),
                                     [&](const Json& drawing) { return drawing.AsInt() == badge.Drawing; });
}

bool BuildingBadgeModule::IsHasBadgeCanInsert() const {
  const auto hasBetterBadge = [](const BuildingTypeConfigCell& type) {
    const auto tile =
        type.BadgeType != 0 ? DBRefer::CityTileDatabase().GetByBuildingType(type.InternalId) : nullptr;
    if (!tile) {
      return false;
    }
    const auto* worn = tile->level > 0 && tile->i_badge != 0
                           ? ConfigRefer::BuildingBadgeMainConfig().Find(tile->i_badge)
                           : nullptr;
    const double price = worn ? worn->BattleBenefitPrice : 0;
    return std::ranges::any_of(DBRefer::PackageDatabase().GetBadgeListByBuildingType(type.BadgeType),
                               [price](const auto& item) {
                                 return item->GetBuildingBadgeMainConfigCell()->BattleBenefitPrice > price;
                               });
  };
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen("building_badge") &&
         ConfigRefer::BuildingTypeConfig().First(hasBetterBadge) != nullptr;
}

void BuildingBadgeModule::SendBadgeActivate(int32_t drawingInternalId, int64_t diamond, Lockable lockable) {
  SendRequest(BuildingBadgeActivateParameter(drawingInternalId, diamond), lockable, drawingInternalId);
}
