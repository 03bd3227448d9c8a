// What nearly every window of this feature is written with.
#pragma once

#include "data/config/game_configs.h"
#include "data/db/alliance.h"
#include "data/db/user_info_ext.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_economy/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

// Gathers the small reads that the feature's windows repeat: two text colours, a whole number from
// the game config, the player's honor and the alliance's fund. The functions look the value up at
// the time of the call and keep no copy. They give 0 when the row is absent, so a caller cannot
// tell a missing row from a real zero.
inline constexpr std::string_view GoodColor = ColorConstant::TEXT_GREEN;
inline constexpr std::string_view BadColor = ColorConstant::TEXT_RED;

/// 0 when the table lacks it.
inline int32_t EconomyConstant(const char* name) {
  return ConfigRefer::GameConfigsConfig().GetIntValue(name, 0);
}

inline int64_t OwnHonor() {
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  return player ? player->honor : 0;
}

/// The alliance's; 0 without one.
inline int64_t OwnFund() {
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  return alliance ? alliance->fund : 0;
}
