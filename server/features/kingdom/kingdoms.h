// The kingdoms that players live in.
#pragma once

#include "server/rules/operation.h"

namespace server {

/// The player belongs to that kingdom from now on, and to its group.
void JoinKingdom(Call& call, int64_t kid);

}  // namespace server
