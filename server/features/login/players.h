// Finding players, and what a client must have to show one.
#pragma once

#include <string_view>

#include "server/rules/operation.h"

namespace server {

/// 0 when nobody has that name.
int64_t PlayerNamed(Call& call, std::string_view name);
/// The same for a name that somebody has typed: capitals and blanks around it don't matter.
int64_t PlayerMeant(Call& call, std::string_view typed);
/// 0 when this account of the publisher has never logged in.
int64_t PlayerOfAccount(Call& call, int64_t kvid);

/// Sends the call's player the rows of another one's profile. Refuses an unknown uid.
void ShowPlayer(Call& call, int64_t uid);
/// The same rows, for whoever sees the shared row.
void BringPlayer(Sharing& sharing, int64_t uid);

}  // namespace server
