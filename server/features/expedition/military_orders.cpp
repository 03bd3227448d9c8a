// The client works the present number out from the time at which the orders will be full.
#include "server/features/expedition/military_orders.h"

#include "server/db/user_info_ext.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/stamina.h"
#include "server/features/inventory/items.h"
#include "server/rules/operation.h"

namespace server {
namespace {

int64_t SecondsPerOrder() {
  // At least 1, because MilitaryOrders divides by it.
  return std::max<int64_t>(1, WholeConstant("resource_military_orders_recover_speed"));
}

// Without a recovery time ahead nothing is missing, so MilitaryOrders gives the limit, and a
// change of 0 writes it down.
const OnNewPlayer fullOrders([](Call& call, Account) { ChangeMilitaryOrders(call, 0); });
const OnItemUse useOrders("military_order",
                          [](Call& call, const ItemUse& use) { ChangeMilitaryOrders(call, use.Value()); });

}  // namespace

int64_t MilitaryOrders(Call& call) {
  const auto& user = call.Get<db::UserInfoExt>(call.uid);
  const int64_t wait = std::max<int64_t>(0, user.military_orders_recover_time - call.Now());
  // Rounded up, as an order counts only once its time is over. At 300 seconds each, a wait of 650
  // means 3 missing, so a limit of 100 gives 97. The maximum with the stored number keeps orders
  // beyond the limit.
  const int64_t missing = (wait + SecondsPerOrder() - 1) / SecondsPerOrder();
  return std::max(user.military_orders, BoostedDown(call, "calc_military_orders_limit") - missing);
}

void ChangeMilitaryOrders(Call& call, int64_t change) {
  // The present number has to be worked out before the two fields are overwritten, since it
  // depends on both. Beyond the limit, the number of missing orders passed on below is negative.
  const int64_t orders = MilitaryOrders(call) + change;
  Require(orders >= 0, "You don't have enough military orders.");
  auto& user = call.Own<db::UserInfoExt>();
  user.military_orders = orders;
  user.military_orders_recover_time =
      RecoverTime(call, user.military_orders_recover_time,
                  BoostedDown(call, "calc_military_orders_limit") - orders, SecondsPerOrder());
}

}  // namespace server
