// The caravans between a city and a trade post. One that is turned back leaves everything as it was.
#include <cmath>

#include "server/db/trade.h"
#include "server/db/user_trade_warehouse.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/march/marches.h"
#include "server/features/shop/trade.h"
#include "server/op/trade.h"
#include "server/rules/operation.h"
#include "server/table/trading_post_config.h"
#include "server/table/trading_price_group.h"

namespace server {
namespace {

// The values of the request's `type`. Each errand has its own march subtype, whose handlers are
// registered below.
enum Errand { ListGoods = 1, FetchStall = 2, FetchWarehouse = 3 };

// Shared by the three errands. The callers keep the returned march_id in a stall or as a batch
// number, and the handlers later find the goods by it.
db::March& SendCaravan(Call& call, const op::TradeStartTradeMarch& in, MarchSubType subType) {
  const int64_t kid = HomeOf(call).kid;
  const auto* site = FindRow<table::TradingPostConfig>(
      [&](const auto& post) { return post.CoordinateX == in.x && post.CoordinateY == in.y; });
  // The post must stand at the given place and be unlocked in the player's home kingdom; an
  // unknown place leaves `post` null and is refused in the same way.
  const auto* post = site ? call.Find<db::Trade>(kid, site->InternalId) : nullptr;
  Require(post && post->unlock == 1, "No trading hub is open there.");
  db::March& march = Dispatch(call, {.type = MarchType::trade,
                                     .subType = subType,
                                     .goal = {kid, in.x, in.y},
                                     .speed = Constant("trading_post_transport_speed")});
  // The march carries its slot in battle_log, where SlotOfCaravan reads it again.
  march.battle_log = Json::Array({Json::Object({{"slot_id", in.slot_id}})});
  return march;
}

int64_t SlotOfCaravan(const db::March& march) {
  return march.battle_log[0]["slot_id"].AsLong();
}

/// The stall that has sent a caravan, as long as that has not reached it; else null.
db::TradeSellSlot* StallAwaiting(Call& call, const db::March& march) {
  const auto* stall = call.Find<db::TradeSellSlot>(march.kid, march.uid, SlotOfCaravan(march));
  return stall && stall->recycle_job_id == march.march_id ? &call.Edit(*stall) : nullptr;
}

/// In single precision, as the client has it.
bool IsAllowedPrice(Call& call, const Ware& ware, int64_t price) {
  if (!ware.isItem) {
    return price == ware.standardPrice;
  }
  const double benefit = Boosted(call, "calc_trading_price");
  return FindRow<table::TradingPriceGroup>([&](const table::TradingPriceGroup& step) {
    // The float product is rounded down before it is compared; computing in double could differ by
    // one and refuse a price that the client shows. The price has to match a step exactly, so one
    // between two steps is refused.
    const float stepPrice =
        static_cast<float>(ware.standardPrice) * static_cast<float>(step.PriceCoefficient);
    return static_cast<double>(step.BenefitRequire) <= benefit &&
           std::llround(std::floor(stepPrice)) == price;
  });
}

void SendGoods(Call& call, const op::TradeStartTradeMarch& in) {
  const Ware& ware = OpenWare(call, in.item_id);
  const int64_t kid = HomeOf(call).kid;
  RequireCount(in.slot_id, StallCount(call));
  // An expired or sold out stall counts as in use too, until a caravan has fetched what is in it.
  Require(call.Find<db::TradeSellSlot>(kid, call.uid, in.slot_id) == nullptr, "This stall is in use.");
  RequireCount(in.number);
  // Weight, like `number`, goes by batches, while the payment goes by units: 3 batches of 1000
  // with a weight of 20 weigh 60 and cost 3000 units.
  Require(in.number * ware.weight <= BoostedDown(call, "calc_trading_capacity"),
          "The caravan can't carry that much.");
  Require(IsAllowedPrice(call, ware, in.price), "You can't ask this price.");
  Pay(call, {{ware.goodsId, in.number * ware.batchSize}});
  // The tax is fixed here, so a later change of the player's benefits doesn't touch this sale. As
  // "Arriving" the stall is kept out of the market until DeliverGoods puts it on sale.
  call.Add(db::TradeSellSlot{.kid = kid,
                             .uid = call.uid,
                             .slot_id = in.slot_id,
                             .item_id = ware.goodsId,
                             .batch_size = ware.batchSize,
                             .price = in.price,
                             .total = in.number,
                             .tax = Boosted(call, "calc_trading_tax"),
                             .status = stall_status::Arriving,
                             .recycle_job_id = SendCaravan(call, in, MarchSubType::trade_sell).march_id});
}

void DeliverGoods(Call& call, db::March& march) {
  db::TradeSellSlot& stall = *StallAwaiting(call, march);
  // Clearing the id marks the goods as delivered. Otherwise TakeBackGoods would find the stall
  // still waiting when the caravan is home, and give the goods back as well.
  stall.recycle_job_id = 0;
  Shelve(call, stall);
  TellSeller(call, stall);
}

void TakeBackGoods(Call& call, db::March& march) {
  if (const db::TradeSellSlot* stall = StallAwaiting(call, march)) {
    // Removing the row ends the use of `stall`, so the grant and the message work from a copy.
    const db::TradeSellSlot gone = *stall;
    call.Remove(gone);
    Grant(call, gone.item_id, gone.total * gone.batch_size);
    TellSeller(call, gone);
  }
}

void SendForStall(Call& call, const op::TradeStartTradeMarch& in) {
  db::TradeSellSlot& stall = OwnStall(call, in.slot_id);
  Require(stall.status != stall_status::Arriving && stall.status != stall_status::Leaving, refusal::Busy);
  // "Leaving" takes the stall off the market, so what is sold and what is left no longer change
  // while the caravan is on its way.
  stall.status = stall_status::Leaving;
  stall.recycle_job_id = SendCaravan(call, in, MarchSubType::trade_get).march_id;
}

void LoadStall(Call& call, db::March& march) {
  db::TradeSellSlot& stall = *StallAwaiting(call, march);
  const int64_t earned = stall.sold * stall.price;
  // The fee is rounded up: 150 earned at a tax of 0.05 makes 7.5, so 8 are kept and 142 go home.
  // The goods that found no buyer come along in units.
  const int64_t fee = std::llround(std::ceil(static_cast<float>(earned) * static_cast<float>(stall.tax)));
  if (stall.sold < stall.total) {
    march.rewards[stall.item_id] = (stall.total - stall.sold) * stall.batch_size;
  }
  if (earned > fee) {
    march.rewards[DiamondId()] = earned - fee;
  }
  stall.recycle_job_id = 0;
}

void FreeStall(Call& call, db::March& march) {
  db::TradeSellSlot& stall = call.Edit<db::TradeSellSlot>(march.kid, march.uid, SlotOfCaravan(march));
  // "Leaving" has overwritten the former status, so it is worked out again from sales and time. It
  // matters just for a caravan that was turned back.
  stall.status = stall.sold == stall.total    ? stall_status::SoldOut
                 : stall.expires > call.Now() ? stall_status::OnSale
                                              : stall_status::Unshelved;
  const db::TradeSellSlot before = stall;
  // LoadStall has set the id to 0 if the caravan got there, and then the stall is freed. An id
  // that is still set means it was turned back: the stall stays, and clearing the id releases it
  // from this march.
  if (std::exchange(stall.recycle_job_id, 0) == 0) {
    call.Remove(stall);  // the caravan has been there
  }
  TellSeller(call, before);
}

/// Goods that a caravan has been sent for lie in the batch of its id; the warehouse itself is batch 0.
Amounts TakeBatch(Call& call, int64_t batch) {
  Amounts goods;
  for (const auto* row : call.All<db::UserTradeWarehouse>(call.uid, batch)) {
    goods[row->item_id] = row->quantity;
    call.Remove(*row);
  }
  return goods;
}

void StoreBatch(Call& call, int64_t batch, const Amounts& goods) {
  for (const auto& [id, quantity] : goods) {
    // Adds instead of setting, because the player may have bought more of the same goods while the
    // caravan was out.
    call.Own<db::UserTradeWarehouse>(batch, id).quantity += quantity;
  }
}

void SendForWarehouse(Call& call, const op::TradeStartTradeMarch& in) {
  const Amounts goods = TakeBatch(call, 0);
  Require(!goods.empty(), "Your warehouse is empty.");
  // The goods wait under the id of the march, apart from batch 0, so purchases made meanwhile are
  // not taken along.
  StoreBatch(call, SendCaravan(call, in, MarchSubType::trade_claim).march_id, goods);
}

const MarchKind listing({.type = MarchType::trade,
                         .subType = MarchSubType::trade_sell,
                         .arrive = &DeliverGoods,
                         .comeHome = &TakeBackGoods,
                         .hasTroops = false});
const MarchKind fetchingStall({.type = MarchType::trade,
                               .subType = MarchSubType::trade_get,
                               .arrive = &LoadStall,
                               .comeHome = &FreeStall,
                               .hasTroops = false});
// On arrival the batch moves into the rewards, so on the way home there is nothing left to store.
// If the caravan is turned back, the batch is still there and returns to the warehouse.
const MarchKind fetchingWarehouse(
    {.type = MarchType::trade,
     .subType = MarchSubType::trade_claim,
     .arrive = [](Call& call, db::March& march) { march.rewards = TakeBatch(call, march.march_id); },
     .comeHome = [](Call& call, db::March& march) { StoreBatch(call, 0, TakeBatch(call, march.march_id)); },
     .hasTroops = false});

}  // namespace

OPERATION(Trade, StartTradeMarch) {
  switch (in.type) {
    case ListGoods:
      return SendGoods(call, in);
    case FetchStall:
      return SendForStall(call, in);
    case FetchWarehouse:
      return SendForWarehouse(call, in);
    default:
      Refuse(refusal::BadArgument);
  }
}

}  // namespace server
