// A player's own stalls at the trade post: how many he has, and taking goods off sale and back.
#include "server/db/user_info_ext.h"
#include "server/db/user_trade_warehouse.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/march/marches.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/shop/trade.h"
#include "server/op/neighbour.h"
#include "server/op/trade.h"
#include "server/rules/operation.h"
#include "server/table/trading_post_slot_price.h"

namespace server {
namespace {

/// The stalls that wait for their owner, and the goods in his warehouse.
Json TradeNews(Call& call) {
  // Warehouse rows and finished stalls add up to one number: two rows, one sold-out stall and one
  // still on sale give 3.
  int64_t waiting = std::ssize(call.All<db::UserTradeWarehouse>(call.uid, 0));
  for (const auto* stall : call.All<db::TradeSellSlot>(HomeOf(call).kid, call.uid)) {
    waiting += stall->status == stall_status::Expired || stall->status == stall_status::SoldOut ? 1 : 0;
  }
  return Json::Object({{"trade_status", waiting}});
}

// The sold and total counts stay as they are, so a later Resell goes on with the batches that are
// left.
void Expire(Call& call, db::TradeSellSlot& stall) {
  stall.status = stall_status::Expired;
  TellSeller(call, stall);
}

/// While anything is left, one neighbour after the other comes.
void SendBuyer(Call& call, const db::TradeSellSlot& stall) {
  constexpr int64_t BetweenBuyers = 30 * Minute;
  const auto ware = std::ranges::find(Wares(), stall.item_id, &Ware::goodsId);
  // Goods priced above the ware's standard price get no buyer from here and stay until they expire
  // or are taken off. Neighbours' own stalls get none either.
  if (!IsNeighbour(call, stall.uid) && ware != Wares().end() && stall.price <= ware->standardPrice) {
    // The order carries the stall's present expires, which BuyFromStall compares on arrival to
    // tell this shelving from a later one. A stall that has sold nothing waits a minute, any other
    // half an hour.
    Intend(
        call, Neighbours(call, stall.kid).front(), stall.sold == 0 ? Minute : BetweenBuyers,
        op::NeighbourBuyFromStall{.seller = stall.uid, .slot_id = stall.slot_id, .expires = stall.expires});
  }
}

/// The seasoned player has sold a part of what lies in his first stall.
void GiveFirstStall(Call& call, Account account) {
  // With 3 of 8 batches already sold, Shelve books the first buyer in half an hour and not in a
  // minute.
  if (account == Account::Seasoned && !IsNeighbour(call, call.uid)) {
    const Ware& ware = Wares().back();
    Shelve(call, call.Add(db::TradeSellSlot{.kid = HomeOf(call).kid,
                                            .uid = call.uid,
                                            .slot_id = 1,
                                            .item_id = ware.goodsId,
                                            .batch_size = ware.batchSize,
                                            .price = ware.standardPrice,
                                            .total = 8,
                                            .sold = 3,
                                            .tax = Boosted(call, "calc_trading_tax")}));
  }
}

// Goods that are sold out, unshelved or waiting for a caravan give 0 instead of their expires,
// which Sell leaves in place.
const OnDue<db::TradeSellSlot> expireStall(
    [](const db::TradeSellSlot& stall) { return stall.status == stall_status::OnSale ? stall.expires : 0; },
    &Expire);
const OnNewPlayer firstStall(&GiveFirstStall, OnNewPlayer::Stage::Last);

}  // namespace

int64_t StallCount(Call& call) {
  return WholeConstant("trading_post_free_slots") + call.Get<db::UserInfoExt>(call.uid).trade_diamond_slot;
}

// The key is made from the caller's own home and uid, so the slot number from a request can't
// reach another player's stall.
db::TradeSellSlot& OwnStall(Call& call, int64_t slot) {
  return call.Edit<db::TradeSellSlot>(HomeOf(call).kid, call.uid, slot);
}

// Serves new and returning goods alike, so it leaves sold alone. The new expires has to be set
// before SendBuyer, which copies it into the buyer's order.
void Shelve(Call& call, db::TradeSellSlot& stall) {
  stall.status = stall_status::OnSale;
  stall.expires = call.Now() + WholeConstant("trading_post_product_overdue");
  SendBuyer(call, stall);
}

// Callers must not pass more batches than are left: the sale ends only when sold equals total
// exactly.
void Sell(Call& call, db::TradeSellSlot& stall, int64_t batches) {
  stall.sold += batches;
  // A partial sale also sets the status back to OnSale if it was something else, such as Leaving.
  stall.status = stall.sold == stall.total ? stall_status::SoldOut : stall_status::OnSale;
  TellSeller(call, stall);
}

// Call it after the status has changed, since the news is counted afresh from the stalls. The
// caller may be a buyer, so the messages go out through a call made for the seller.
void TellSeller(Call& call, const db::TradeSellSlot& stall) {
  if (!IsNeighbour(call, stall.uid)) {
    Call seller = call.As(stall.uid);
    seller.Push("trade_shelve", Json::Object());
    seller.Push("trade_sell", TradeNews(seller));
  }
}

/// Half of what is left. The buyers' purses are no concern of the world's. While a caravan is on its way to fetch
/// the goods they wait, as it may turn back.
OPERATION(Neighbour, BuyFromStall) {
  Require(IsNeighbour(call, call.uid), refusal::NotAllowed);
  db::TradeSellSlot& stall = call.Edit<db::TradeSellSlot>(HomeOf(call).kid, in.seller, in.slot_id);
  // An order booked before the goods were taken off and shelved again carries the old expires and
  // is refused, so two chains of buyers don't run side by side.
  Require((stall.status == stall_status::OnSale || stall.status == stall_status::Leaving) &&
              stall.expires == in.expires,
          "These goods are not on sale.");
  if (stall.status == stall_status::OnSale) {
    // Rounding up lets the last batch go: 5 left are sold as 3, then 1, then 1.
    Sell(call, stall, (stall.total - stall.sold + 1) / 2);
  }
  // This also holds after a visit in which nothing was sold because of a caravan, so the next
  // buyer is booked all the same.
  if (stall.status != stall_status::SoldOut) {
    SendBuyer(call, stall);
  }
}

OPERATION(Trade, GetBubbleStatus) {
  call.payload = TradeNews(call);
}

OPERATION(Trade, InSell) {
  call.payload.Set("max_slot", StallCount(call));
}

OPERATION(Trade, UnlockTradeSlotByDiamond) {
  // The raised count is also the number of the price row: whoever has bought two stalls pays the
  // price of row 3.
  const int64_t number = ++call.Own<db::UserInfoExt>().trade_diamond_slot;
  const auto* next =
      FindRow<table::TradingPostSlotPrice>([number](const auto& row) { return row.Number == number; });
  Require(next != nullptr, "You have all the stalls that there are.");
  PayDiamonds(call, next->Price);
  call.payload.Set("max_slot", StallCount(call));
}

OPERATION(Trade, Delist) {
  db::TradeSellSlot& stall = OwnStall(call, in.slot_id);
  // Goods in the Leaving state can't be taken off, since a caravan is coming for them.
  Require(stall.status == stall_status::OnSale, "These goods are not on sale.");
  stall.status = stall_status::Unshelved;
  stall.expires = 0;
}

OPERATION(Trade, Resell) {
  db::TradeSellSlot& stall = OwnStall(call, in.slot_id);
  // Sold-out stalls are refused, as they have no batches left to offer.
  Require(stall.status == stall_status::Unshelved || stall.status == stall_status::Expired,
          refusal::NotAllowed);
  Shelve(call, stall);
}

}  // namespace server
