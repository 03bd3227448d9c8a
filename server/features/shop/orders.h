// Orders for real money: the one way from a payment to the player's rows. A feature adds what it sells with
//
//   const OrderKind monthCards(PayTypeOfCards, &PaymentOfCard, &DeliverCard);
//
// and its own "SubmitOrder", if it has one, answers with PlaceOrder.
#pragma once

#include "server/db/game_order.h"
#include "server/rules/call.h"
#include "server/rules/deeds.h"

namespace server {

namespace deed {
inline constexpr DeedKind PaidMoney{"paid_money"};  // the row of iap_platform; cents
}

namespace pay_type {
constexpr int64_t Package = 0, Diamonds = 1, DailyPackage = 2, MonthCard = 3, SavingPot = 4;
}

struct OrderKind {
  /// Gives the row of iap_platform that pays for the order, or refuses what is not on offer.
  using Quote = int64_t (*)(Call&, const db::GameOrder&);
  /// The money is taken by then, so it must not refuse, even if the offer has ended meanwhile.
  using Deliver = void (*)(Call&, const db::GameOrder&);

  OrderKind(int64_t payType, Quote quote, Deliver deliver);
};

/// Notes an order, and puts "order_id" and "product_id" into the answer.
void PlaceOrder(Call& call, int64_t payType, const std::string& id, const std::string& group = {});
/// For the payment server, as often as it likes: an order is credited once.
void DeliverOrder(Call& call, const db::GameOrder& order);

}  // namespace server
