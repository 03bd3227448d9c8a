// Gifts that members hand to their alliance.
#pragma once

#include <vector>

#include "server/record/reward.h"
#include "server/rules/call.h"

namespace server {

/// The call's player can send them to his alliance whenever he likes.
void GiveForAlliance(Call& call, const std::vector<Reward>& gifts);

}  // namespace server
