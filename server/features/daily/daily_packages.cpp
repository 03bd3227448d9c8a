// Daily packages: each day one of every type is on offer, for real money and a limited number of times.
#include "server/db/daily_shop.h"
#include "server/features/economy/goods.h"
#include "server/features/shop/orders.h"
#include "server/features/shop/purchases.h"
#include "server/op/daily_iap.h"
#include "server/rules/operation.h"
#include "server/rules/weeks.h"
#include "server/table/iap_daily_recharge.h"

namespace server {
namespace {

using DailyPackage = table::IapDailyRecharge;

int64_t EndOfToday(Call& call) {
  return call.Today() + Day;
}

/// The client learns it from the refusal and says nothing of it.
void RequireOpenShop(Call& call) {
  constexpr int64_t Closed = 2101;
  const auto* shop = call.Find<db::DailyShop>(call.uid);
  if (shop != nullptr && shop->is_close == 1) {
    throw Refused(Closed, "The daily deals are closed.", Json::Object({{"is_close", 1}}));
  }
}

/// The packages of a type take turns.
bool IsOnOfferToday(Call& call, const DailyPackage& package) {
  int64_t place = 0;
  int64_t count = 0;
  for (const auto& other : Rows<DailyPackage>()) {
    if (other.Type == package.Type) {
      place = other.InternalId == package.InternalId ? count : place;
      ++count;
    }
  }
  return call.Today() / Day % count == place;
}

int64_t QuoteDailyPackage(Call& call, const db::GameOrder& order) {
  const auto& package = Row<DailyPackage>(order.id);
  Require(IsOnOfferToday(call, package), "This package is no longer on offer.");
  Require(TimesBought(call, package.Id, EndOfToday(call)) < package.BuyNum, refusal::AlreadyDone);
  return package.PayId;
}

void DeliverDailyPackage(Call& call, const db::GameOrder& order) {
  CountPurchase(call, order.id, StartOfPeriod(order.ordered_at, Day) + Day);  // the payment may be late
  Grant(call, Row<DailyPackage>(order.id).Rewards);
}

const OrderKind dailyPackageOrders(pay_type::DailyPackage, &QuoteDailyPackage, &DeliverDailyPackage);
const OnLoader tellDailyPackages(Loader::Main, "DailyIap:GetTodayPayment");

}  // namespace

OPERATION(DailyIap, GetTodayPayment) {
  RequireOpenShop(call);
  Amounts bought;
  for (const auto& package : Rows<DailyPackage>()) {
    if (IsOnOfferToday(call, package)) {
      bought[package.InternalId] = TimesBought(call, package.Id, EndOfToday(call));
    }
  }
  call.payload = Json::Object({{"iap_info", ToJson(bought)}, {"endtime", EndOfToday(call)}});
}

OPERATION(DailyIap, SubmitOrder) {
  RequireOpenShop(call);
  PlaceOrder(call, pay_type::DailyPackage, in.id);
}

}  // namespace server
