// What the player owns of badges.
#include "game/features/building_badge/building_badge_module.h"

#include <algorithm>

#include "data/config/building_badge.h"
#include "data/db/user_info_ext.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

// Answers what the local player owns of badges from the extended user row; without that row the
// amount is 0 and no drawing is unlocked.
REGISTER_MODULE(BuildingBadgeModule);

int64_t BuildingBadgeModule::GetBadgeExpAmount() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  return user ? user->building_badge_exp : 0;
}

bool BuildingBadgeModule::IsBadgeDrawingUnlock(const BuildingBadgeMainConfigCell& badge) const {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  // The activated drawings are stored as JSON numbers, so each is converted before it is compared
  // with the badge's drawing id.
  return user && std::ranges::any_of(user->activated_badge_items.Items(),
                                     [&](const Json& drawing) { return drawing.AsInt() == badge.Drawing; });
}
