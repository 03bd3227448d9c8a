// Reinforcements: allies' troops that stay in a player's embassy and defend his city.
#pragma once

#include <vector>

#include "server/db/march.h"
#include "server/rules/call.h"

namespace server {

/// Those that have arrived in the city of the call's player.
std::vector<const db::March*> ReinforcementsOf(Call& call);
/// How many troops his embassy holds; 0 without one.
int64_t EmbassyCapacity(Call& call);
/// What is left of it. Room is kept for guests who are on their way.
int64_t RoomInEmbassy(Call& call);

}  // namespace server
