// The hospital of an alliance, which takes the wounded for whom a member's city has no bed.
#pragma once

#include "server/db/alliance_hospital.h"
#include "server/rules/call.h"

namespace server {

/// Takes in troops that are no longer in the city or on a march. They stay part of the player's total. Gives
/// those for whom there was no bed.
Amounts AdmitToAllianceHospital(Call& call, const Amounts& troops);
/// Whether the player has troops there, under treatment or waiting for it.
bool LiesInAllianceHospital(Call& call);
/// The hospital goes: all who lie there are taken to their own cities.
void SendWoundedHome(Call& call, db::AllianceHospital& hospital);

}  // namespace server
