// Moving a player's city over the map.
#pragma once

#include "server/features/kingdom/map.h"

namespace server {

/// Refuses while marches are out or on their way to the city. Tells all who see either place.
void RelocateCity(Call& call, const Tile& site);

}  // namespace server
