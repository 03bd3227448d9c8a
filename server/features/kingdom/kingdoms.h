// The kingdoms that players live in.
#pragma once

#include "server/rules/operation.h"

namespace server {

/// Where the call's player lives.
int64_t KingdomOf(Call& call);
/// The player belongs to that kingdom from now on, and to its group.
void JoinKingdom(Call& call, int64_t kid);

}  // namespace server
