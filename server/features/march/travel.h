// How long a way over the map takes, by the same formula as the client's, and where on it a march is.
#pragma once

#include <vector>

#include "server/db/march.h"
#include "server/features/kingdom/map.h"

namespace server {

/// That of the slowest of the player's troops behind a beast, or without one (0); 1 without any troops.
double SpeedOf(Call& call, const Amounts& troops, int64_t beastId, bool isAgainstMonsters);
/// Seconds between the middles of what stands on two tiles.
int64_t TravelTime(Call& call, const Tile& from, const Tile& to, double speed);

Tile PlaceOf(const db::March& march, int64_t time);
/// Lets a march go on so many percent faster from where it is.
void Hurry(Call& call, db::March& march, int64_t percent);

/// Whoever looks at a block that the way crosses.
std::vector<Audience> ViewersAlong(const Tile& from, const Tile& to);

}  // namespace server
