// Places orders, and credits those that the payment server reports as paid.
#include "server/features/shop/orders.h"

#include <cmath>

#include "server/db/user_info.h"
#include "server/features/daily/lottery.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/iap_platform.h"

namespace server {
namespace {

// What a kind of order supplies: quote names the row of iap_platform when the order is placed, and
// deliver hands out the goods once it is paid.
struct OrderRules {
  int64_t payType;
  OrderKind::Quote quote;
  OrderKind::Deliver deliver;
};

const OrderRules& RulesOfOrder(const db::GameOrder& order) {
  const auto& kinds = Registry<OrderKind, OrderRules>::All();
  // Two kinds with the same pay type would both be registered, but the first one found is used.
  const auto rules = std::ranges::find(kinds, order.pay_type, &OrderRules::payType);
  Require(rules != kinds.end(), refusal::BadArgument);
  return *rules;
}

}  // namespace

OrderKind::OrderKind(int64_t payType, Quote quote, Deliver deliver) {
  Registry<OrderKind, OrderRules>::All().push_back({payType, quote, deliver});
}

void PlaceOrder(Call& call, int64_t payType, const std::string& id, const std::string& group) {
  db::GameOrder order{
      .order_id = "order-" + std::to_string(call.uid) + "-" + std::to_string(call.NextId("order")),
      .buyer = call.uid,
      .pay_type = payType,
      .id = id,
      .group = group,
      .ordered_at = call.Now()};
  // The quote sees an order whose platform and product aren't filled in yet; both follow from the
  // row it names.
  const auto& payment = Row<table::IapPlatform>(RulesOfOrder(order).quote(call, order));
  // Must come before begin() is read below, which an empty map doesn't allow.
  Require(payment.ProductId.size() > 0, "The store doesn't sell this.");
  order.i_iap_platform = payment.InternalId;
  order.product_id = payment.ProductId.begin()->second;  // the sample has one store
  call.payload.Set("order_id", order.order_id);
  call.payload.Set("product_id", order.product_id);
  // The order is moved away here, so the payload has to be filled before.
  call.Add(std::move(order));
}

void DeliverOrder(Call& call, const db::GameOrder& order) {
  // A payment may be reported more than once; the flag makes the second report do nothing.
  if (order.is_delivered) {
    return;
  }
  db::GameOrder& paid = call.Edit(order);
  paid.is_delivered = true;
  if (paid.ordered_at == 0) {
    paid.ordered_at = call.Now();  // it is from before orders knew their time
  }
  // The caller need not be the buyer, so the goods, the deed and the lottery's count all go
  // through a call in the buyer's name.
  Call buyer = call.As(order.buyer);
  RulesOfOrder(order).deliver(buyer, order);
  buyer.Edit<db::UserInfo>(order.buyer).is_pay = 1;
  const double price = Row<table::IapPlatform>(order.i_iap_platform).DefaultPrice;
  // The price is reported in hundredths. Rounding matters: 19.99 * 100 is slightly below 1999 in
  // floating point, and cutting it off would give 1998.
  Report(buyer, deed::PaidMoney, order.i_iap_platform, std::llround(price * 100));
  CountLotteryTopUp(buyer, order.i_iap_platform, order.ordered_at);
}

// Nothing is credited here; that waits for DeliverOrder.
OPERATION(Player, SubmitOrder) {
  PlaceOrder(call, in.pay_type, in.id, in.s_iap_package_group);
}

}  // namespace server
