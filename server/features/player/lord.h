// The lord's level and power.
#pragma once

#include "server/db/user_info_ext.h"
#include "server/rules/call.h"

namespace server {

/// Raises the level as far as the experience reaches, with each level's talent points and rewards.
void GainExperience(Call& call, int64_t amount);

/// Sets one part of the player's power, and the totals with it: SetPower(call,
/// &db::UserInfoExt::troops_power, 900).
void SetPower(Call& call, int64_t db::UserInfoExt::*part, int64_t power);

}  // namespace server
