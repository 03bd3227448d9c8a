// The offer to compensate heavy losses.
#pragma once

#include "server/rules/call.h"

namespace server {

/// The player's connection is lost, or there again. The offer may have gone with it, and his client looks for one
/// only at the login.
void FollowConnection(Call& call, bool isThere);

}  // namespace server
