// The lottery, an event that begins each Monday. Whoever pays money meanwhile gets some of its currency.
#pragma once

#include "server/rules/call.h"

namespace server {

/// The present or latest event, as the client's catalogue of packages names it: its group, start and end.
Json LotteryEventInfo(Call& call);
/// The currency that comes with a purchase of that row of iap_platform while the event goes on.
void GiveLotteryRebate(Call& call, int64_t payment);

}  // namespace server
