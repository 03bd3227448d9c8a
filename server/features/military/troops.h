// A player's troops, by the InternalIds of unit_stats: all that he has, and those in his city.
#pragma once

#include "server/rules/call.h"
#include "server/table/unit_stats.h"
#include "server/table/unit_type.h"

namespace server {

bool IsTroop(int64_t id);
/// The best soldiers of a type that the player's buildings train; null without such a building.
const table::UnitStats* BestUnit(Call& call, const table::UnitType& type);

/// New troops, who stand in the city.
void AddTroops(Call& call, const Amounts& troops);
/// Troops leave the city and stay the player's. Refuses none at all, and more than are there.
void SendOutTroops(Call& call, const Amounts& troops);
/// The same for troops that march together, behind a beast or without one (0). Refuses too many for a march.
void SendOutMarch(Call& call, const Amounts& troops, int64_t beastId);
int64_t MarchCapacity(Call& call, int64_t beastId = 0);
void BringHomeTroops(Call& call, const Amounts& troops);
/// Troops that are not in the city are the player's no longer.
void LoseTroops(Call& call, const Amounts& troops);

}  // namespace server
