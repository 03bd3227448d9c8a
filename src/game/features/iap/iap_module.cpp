// The catalogue of purchases.
#include "game/features/iap/iap_module.h"

#include "framework/core/server_time.h"
#include "game/base/module_catalogue.h"

// Registers the module of purchases and tells by the server's clock whether the custom lottery is
// running.
REGISTER_MODULE(IAPModule);

bool IAPDiyLottery::IsInDiyLotteryEvt() const {
  const int64_t now = ServerTime::Instance().ServerTimestampInSeconds();
  // Both ends are excluded: from 100 to 200 it runs in seconds 101 to 199. With both times at
  // their default of 0 it never runs.
  return start_time < now && now < end_time;
}
