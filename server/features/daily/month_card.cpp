// The month card: bought for some days, it gives benefits all along and a reward on each day.
#include "server/features/daily/month_card.h"

#include <algorithm>

#include "server/db/month_card_end.h"
#include "server/db/user_month_card.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/military/formations.h"
#include "server/features/shop/orders.h"
#include "server/op/month_card.h"
#include "server/rules/operation.h"
#include "server/table/iap_month_card_main.h"
#include "server/table/iap_month_card_purchase.h"

namespace server {
namespace {

// The card's benefits are set and cleared under this one name; with two different names EndCard
// would leave them in force.
constexpr const char* BenefitSource = "month_card";

/// Days that are left are kept.
void ExtendCard(Call& call, const db::GameOrder& order) {
  const auto& purchase = Row<table::IapMonthCardPurchase>(order.id);
  auto& card = call.Own<db::UserMonthCard>(purchase.MonthCardId);
  // Counts from the later of the old end and now: with 3 days left, a purchase of 30 gives 33, and
  // a card that ran out long ago gives 30 from today.
  card.expiration_date = std::max(card.expiration_date, call.Now()) + purchase.Days * Day;
  call.Own<db::MonthCardEnd>().end_time = card.expiration_date + 1;  // it is still valid at its last second
  SetBenefits(call, BenefitSource, Row<table::IapMonthCardMain>(purchase.MonthCardId).Benefit);
  UpdateFormations(call);
}

// Takes away the benefits and the timer. The card's own row stays, and is told from a valid one by
// its date.
void EndCard(Call& call, db::MonthCardEnd& end) {
  SetBenefits(call, BenefitSource, {});
  UpdateFormations(call);
  call.Remove(end);
}

const OrderKind cardOrders(
    pay_type::MonthCard,
    [](Call&, const db::GameOrder& order) { return Row<table::IapMonthCardPurchase>(order.id).PayId; },
    &ExtendCard);
const OnDue<db::MonthCardEnd> endCard(&db::MonthCardEnd::end_time, &EndCard);

}  // namespace

bool HasMonthCard(Call& call) {
  return std::ranges::any_of(call.All<db::UserMonthCard>(call.uid), [&](const db::UserMonthCard* card) {
    // The last second counts as valid, which agrees with the timer set one second after it.
    return card->expiration_date >= call.Now();
  });
}

OPERATION(MonthCard, SubmitOrder) {
  PlaceOrder(call, pay_type::MonthCard, in.id);
}

OPERATION(MonthCard, GainDailyReward) {
  const auto& card = call.Get<db::UserMonthCard>(call.uid, in.i_iap_month_card);
  Require(card.expiration_date >= call.Now(), "Your monthly card has run out.");
  // The stored value is the moment of the last reward, compared with the start of today: one taken
  // yesterday at 23:50 allows another at midnight, one taken today at 00:05 does not.
  Require(card.last_award_time < call.Today(), refusal::AlreadyDone);
  call.Edit(card).last_award_time = call.Now();
  Grant(call, Row<table::IapMonthCardMain>(in.i_iap_month_card).BaseRewardId);
}

}  // namespace server
