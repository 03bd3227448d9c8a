// The month card: bought for some days.
#pragma once

#include "server/rules/call.h"

namespace server {

/// Some card of the player is valid, also in its last second.
bool HasMonthCard(Call& call);

}  // namespace server
