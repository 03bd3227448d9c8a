// When a player's offer expires.
#include "data/db/trade.h"

#include "data/db/row_time.h"
#include "data/db/user_info.h"

int64_t TradeSellSlotDatabaseCell::ExpiredCountdown() const {
  return expires - ServerTime::Now();
}
