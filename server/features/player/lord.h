// The lord's level and power.
#pragma once

#include "server/db/user_info_ext.h"
#include "server/rules/call.h"
#include "server/rules/deeds.h"

namespace server {

namespace deed {
inline constexpr DeedKind LoggedIn{"logged_in"};  // the days in a row so far; 1, at the day's first login
}  // namespace deed

/// Today is one of the days on which the player was there.
void CountLoginDay(Call& call);

/// Raises the level as far as the experience reaches, with each level's talent points and rewards.
void GainExperience(Call& call, int64_t amount);

/// Sets one part of the player's power, and the totals with it: SetPower(call,
/// &db::UserInfoExt::troops_power, 900).
void SetPower(Call& call, int64_t db::UserInfoExt::*part, int64_t power);

}  // namespace server
