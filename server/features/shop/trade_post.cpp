// The trade post, whose building asks for news whenever the city is shown.
#include "server/op/trade.h"
#include "server/rules/operation.h"

namespace server {

// Nothing is traded, so there is never any news.
OPERATION(Trade, GetBubbleStatus) {
  call.payload.Set("trade_status", 0);
}

}  // namespace server
