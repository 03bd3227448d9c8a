// The kingdoms that players live in.
#pragma once

#include "server/rules/operation.h"

namespace server {

namespace deed {
/// His city stands there from now on, also if it has only moved within it.
inline constexpr DeedKind SettledInKingdom{"settled_in_kingdom"};  // the kingdom; 1
}  // namespace deed

/// Where the call's player lives.
int64_t KingdomOf(Call& call);
/// The player belongs to that kingdom from now on, and to its group.
void JoinKingdom(Call& call, int64_t kid);

}  // namespace server
