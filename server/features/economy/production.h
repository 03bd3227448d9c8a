// What the city's houses and plants bring.
#pragma once

#include "server/db/city_tile.h"
#include "server/rules/call.h"

namespace server {

/// What all of them make in some time, whatever lies in them now.
Amounts ProductionIn(Call& call, int64_t seconds);
/// What lies in them and can be collected.
Amounts WaitingInPlants(Call& call);
/// Gives the player what lies in one building, a plant or a workshop, if anything does.
void CollectFrom(Call& call, const db::CityTile& building);

}  // namespace server
