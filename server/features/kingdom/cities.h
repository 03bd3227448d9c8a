// The players' cities on the map.
#pragma once

#include "server/features/kingdom/map.h"

namespace server {

/// Where a new player of that kingdom settles: near its first cities, and where the monsters are weak.
Tile SiteForNewCity(Call& call, int64_t kid);
/// With a tile of bare ground all round.
bool HasRoomForCity(Call& call, const Tile& site);
/// Puts the player's city on a site that has room, and takes it from where it stood. He belongs to the
/// kingdom in which it stands.
void MoveCity(Call& call, const Tile& site);

}  // namespace server
