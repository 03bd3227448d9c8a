// Whom neighbours and rebels leave in peace.
#pragma once

#include "server/rules/call.h"

namespace server {

/// Whether a player is new, lies under a peace shield, or would lose all his soldiers again and again to so
/// many attackers. Nobody comes to him unasked.
bool IsSpared(Call& call, int64_t uid, int64_t attackers);

}  // namespace server
