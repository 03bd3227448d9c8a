// Military orders, which the expedition's battles cost. They grow back by themselves.
#pragma once

#include "server/rules/call.h"

namespace server {

int64_t MilitaryOrders(Call& call);
/// Adds orders, also beyond their usual maximum, or takes them. Refuses to take more than there are.
void ChangeMilitaryOrders(Call& call, int64_t change);

}  // namespace server
