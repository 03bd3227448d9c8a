// The wounded in the city's hospitals, and damaged resources in its recycling centres.
#pragma once

#include "server/db/city_tile.h"
#include "server/rules/call.h"

namespace server {

/// Takes in troops that are no longer in the city or on a march, the highest tiers first. They stay part of the
/// player's total. The alliance's hospital takes those for whom the city has no bed; gives those whom nobody
/// has taken.
Amounts AdmitWounded(Call& call, const Amounts& fallen);
/// Takes in the wounded of a hospital that no longer has them, also beyond the city's beds.
void TakeInPatients(Call& call, const Amounts& troops);
/// Keeps them for repair as far as there is room. Without a recycling centre they are lost.
void AdmitDamaged(Call& call, const Amounts& resources);
/// Refuses for the last hospital or recycling centre while somebody or something lies in it.
void RequireNoPatients(Call& call, const db::CityTile& building);

}  // namespace server
