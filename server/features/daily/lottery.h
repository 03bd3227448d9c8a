// The lottery, an event that begins each Monday. Whoever pays money meanwhile gets some of its currency.
#pragma once

#include "server/rules/call.h"

namespace server {

/// The event that goes on, as the client's catalogue of packages names it: its group, start and end. Null
/// while there is none: the packages would promise its currency.
Json LotteryEventInfo(Call& call);
/// The currency that comes with a purchase of that row of iap_platform, if the event went on when it was
/// ordered.
void GiveLotteryRebate(Call& call, int64_t payment, int64_t orderedAt);
/// The same for what was paid with money, which also counts as the diamonds of that price.
void CountLotteryTopUp(Call& call, int64_t payment, int64_t orderedAt);

}  // namespace server
