// Counts how often a player has bought something that is on offer for a time.
#pragma once

#include "server/rules/call.h"

namespace server {

/// During the offer that ends at `until`; 0 for one without an end.
int64_t TimesBought(Call& call, const std::string& id, int64_t until);
void CountPurchase(Call& call, const std::string& id, int64_t until);

}  // namespace server
