// The table of levels counts experience from the very beginning.
#include "game/features/player/profile/lord_experience.h"

#include "data/config/lord.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

// Turns the player's total experience into progress within his present level. A missing row or the
// highest level gives the default value, whose zero need counts as maxed.
LordExperience LordExperience::OfPlayer() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const LordLevelConfig& levels = ConfigRefer::LordLevelConfig();
  if (!player.UserInfo() || !player.UserInfoExt() || player.UserInfo()->level >= levels.MaxLevel()) {
    return {};
  }
  const auto* present = levels.FindByLevel(player.UserInfo()->level);
  const auto* next = levels.FindByLevel(player.UserInfo()->level + 1);
  if (present == nullptr || next == nullptr) {
    return {};
  }
  // If the present level begins at 1000 and the next at 1500, an xp of 1200 gives 200 gained of
  // 500 needed.
  return {.gained = player.UserInfoExt()->xp - present->TotalExperience,
          .needed = next->TotalExperience - present->TotalExperience};
}
