// The wounded in the city's hospitals.
#pragma once

#include "server/rules/call.h"

namespace server {

/// Takes in troops that are no longer in the city or on a march. They stay part of the player's total. Gives
/// those for whom there was no bed.
Amounts AdmitWounded(Call& call, const Amounts& troops);

}  // namespace server
