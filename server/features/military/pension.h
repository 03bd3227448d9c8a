// The pension: gold for the enemies that a player's troops have killed, and for the troops that he has lost.
#pragma once

#include "server/record/pension_share.h"
#include "server/rules/call.h"

namespace server {

/// After a fight between players.
PensionShare EarnPension(Call& call, const Amounts& killed, const Amounts& lost);

}  // namespace server
