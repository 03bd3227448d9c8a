// The points that a player has earned today with daily tasks.
#pragma once

#include "server/rules/call.h"

namespace server {

int64_t DailyPoints(Call& call);

}  // namespace server
