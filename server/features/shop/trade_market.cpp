// The trade post's market: all stalls of a kingdom that are on sale. The first neighbours keep it stocked.
#include "server/db/city_tile.h"
#include "server/db/trade.h"
#include "server/db/trade_visit.h"
#include "server/db/user_trade_warehouse.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/march/marches.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/shop/trade.h"
#include "server/op/trade.h"
#include "server/rules/operation.h"
#include "server/table/trading_post_item.h"
#include "server/table/trading_post_resource.h"

namespace server {
namespace {

/// What others offer the player, the cheapest first.
std::vector<const db::TradeSellSlot*> OffersOf(Call& call, int64_t goodsId) {
  auto stalls = call.All<db::TradeSellSlot>(HomeOf(call).kid);
  // Keeps stalls that are on sale and not the player's own, so he neither sees nor buys his own
  // goods here.
  std::erase_if(stalls, [&](const auto* stall) {
    return stall->item_id != goodsId || stall->status != stall_status::OnSale || stall->uid == call.uid;
  });
  // FillOrder relies on this order to stop at the first price that is too high.
  std::ranges::stable_sort(stalls, {}, &db::TradeSellSlot::price);
  return stalls;
}

/// Each ware has one neighbour's stall at its standard price; an item has a small, cheaper one besides. What it
/// saves is the fee, so that nobody gains by selling its goods again.
void StockMarket(Call& call) {
  constexpr size_t MostSellers = 5;
  const int64_t kid = HomeOf(call).kid;
  const std::vector<int64_t> neighbours = Neighbours(call, kid);
  const size_t sellers = std::min(MostSellers, neighbours.size());
  // Without neighbours there is nobody to sell, and the remainder below would divide by zero.
  if (sellers == 0) {
    return;
  }
  const double tax = Boosted(call, "calc_trading_tax");
  int64_t number = 0;
  const auto stock = [&](const Ware& ware, int64_t price, int64_t batches) {
    // The number is both the slot and the choice of the seller, so the stalls go round the
    // neighbours: with five of them, number 4 goes to the last and number 5 to the first. It
    // starts anew at each call, so with the same wares and neighbours a ware gets the same seller
    // and slot again.
    ++number;
    Shelve(call, call.Add(db::TradeSellSlot{.kid = kid,
                                            .uid = neighbours[static_cast<size_t>(number) % sellers],
                                            .slot_id = number,
                                            .item_id = ware.goodsId,
                                            .batch_size = ware.batchSize,
                                            .price = price,
                                            .total = batches}));
  };
  for (const Ware& ware : Wares()) {
    stock(ware, ware.standardPrice, 10 + call.Random(30));
    if (ware.isItem) {
      // The saving is rounded down, while the fee on a sale is rounded up. At a standard price of
      // 55 and a tax of 0.1 a batch costs 50 here, and selling it again at 55 brings 49.
      stock(ware, ware.standardPrice - static_cast<int64_t>(tax * static_cast<double>(ware.standardPrice)),
            3);
    }
  }
}

Json GoodsEntry(Call& call, const Ware& ware) {
  // Stalls with the same price become one line, and the map keeps the lines in order of price. A
  // ware without offers is still listed, with a total of 0.
  std::map<int64_t, int64_t> batchesByPrice;
  for (const auto* stall : OffersOf(call, ware.goodsId)) {
    batchesByPrice[stall->price] += stall->total - stall->sold;
  }
  Json offers = Json::Array();
  int64_t total = 0;
  for (const auto& [price, batches] : batchesByPrice) {
    offers.Add(Json::Object({{"batch_size", ware.batchSize}, {"quantity", batches}, {"price", price}}));
    total += batches;
  }
  return Json::Object(
      {{"config_id", ware.configId}, {"item_id", ware.goodsId}, {"total", total}, {"list", offers}});
}

void AnswerWithMarket(Call& call) {
  Json goods = Json::Array();
  for (const Ware& ware : Wares()) {
    goods.Add(GoodsEntry(call, ware));
  }
  const db::TradeVisit& visit = call.Own<db::TradeVisit>();
  call.payload.Set("trade_switch", 1);
  call.payload.Set("auto_refresh_time", visit.auto_refresh_time);
  call.payload.Set("last_refresh_time", visit.last_refresh_time);
  call.payload.Set("good_list", std::move(goods));
  call.payload.Set("item_switch", Json::Object());
}

/// Takes up to the ordered batches from the stalls that ask no more than the order's price. Batches by price.
Amounts FillOrder(Call& call, const op::TradeBuy& order) {
  Amounts fills;
  for (const auto* offer : OffersOf(call, order.item_id)) {
    // Takes what the order still lacks or what the stall still has, whichever is less. For 10
    // batches at up to 55, with 3 on sale at 50 and 20 at 55, the fills are 3 at 50 and 7 at 55.
    // At the next offer nothing is lacking, and the loop ends.
    const int64_t batches = std::min(order.quantity - Sum(fills), offer->total - offer->sold);
    if (batches == 0 || offer->price > order.price) {
      break;
    }
    fills[offer->price] += batches;
    Sell(call, call.Edit(*offer), batches);
  }
  return fills;
}

}  // namespace

const std::vector<Ware>& Wares() {
  // Built at the first call and not changed afterwards, so the references that OpenWare gives out
  // stay valid.
  static const auto wares = [] {
    std::vector<Ware> all;
    const auto add = [&all](const auto& row, int64_t goodsId, bool isItem) {
      // A negative level marks a row that is not traded.
      if (row.TradingReq >= 0) {
        all.push_back({row.InternalId, goodsId, row.GroupQuantity, row.PriceStandard, row.TransportWeight,
                       row.TradingReq, isItem});
      }
    };
    for (const auto& row : Rows<table::TradingPostItem>()) {
      add(row, row.ItemId, true);
    }
    for (const auto& row : Rows<table::TradingPostResource>()) {
      add(row, row.ResourceId, false);
    }
    return all;
  }();
  return wares;
}

const Ware& OpenWare(Call& call, int64_t goodsId) {
  const auto ware = std::ranges::find(Wares(), goodsId, &Ware::goodsId);
  Require(ware != Wares().end(), "These goods are not traded.");
  const db::CityTile* building = BestBuilding(call, "marketplace");
  // Neighbours pass whatever they have built; a player without a trading post is refused like one
  // whose post is too low.
  Require(IsNeighbour(call, call.uid) || (building && building->level >= ware->level), refusal::Locked);
  return *ware;
}

OPERATION(Trade, GetTradeList) {
  for (const auto* post : call.All<db::Trade>(HomeOf(call).kid)) {
    call.Show(*post);
  }
}

/// Whoever has just moved to another kingdom finds its market stocked, too.
OPERATION(Trade, GetGoods) {
  db::TradeVisit& visit = call.Own<db::TradeVisit>();
  const auto stalls = call.All<db::TradeSellSlot>(HomeOf(call).kid);
  const bool isStocked = std::ranges::any_of(stalls, [&](const db::TradeSellSlot* stall) {
    return stall->status == stall_status::OnSale && IsNeighbour(call, stall->uid);
  });
  // One stall of a neighbour on sale is enough to count as stocked; otherwise the waiting time is
  // passed over. This time is kept apart from the one for RefreshGoods, so neither delays the
  // other.
  if (!isStocked || call.Now() >= visit.auto_refresh_time + WholeConstant("trading_post_system_refresh_cd")) {
    visit.auto_refresh_time = call.Now();
    StockMarket(call);
  }
  AnswerWithMarket(call);
}

OPERATION(Trade, RefreshGoods) {
  db::TradeVisit& visit = call.Own<db::TradeVisit>();
  Require(call.Now() >= visit.last_refresh_time + WholeConstant("trading_post_refresh_cd"),
          refusal::NotReady);
  visit.last_refresh_time = call.Now();
  StockMarket(call);
  AnswerWithMarket(call);
}

OPERATION(Trade, Buy) {
  const Ware& ware = OpenWare(call, in.item_id);
  RequireCount(in.quantity);
  // The quantity is in batches, so a client with another batch size in mind would get a different
  // amount than it shows.
  Require(in.batch_size == ware.batchSize, refusal::BadArgument);
  const Amounts fills = FillOrder(call, in);
  const int64_t bought = Sum(fills);
  int64_t cost = 0;
  Json list = Json::Array();
  // Each part is paid at its stall's price, not at the price offered. 3 at 50 and 7 at 55 cost
  // 535; at an offered 55 the ten would have been 550, so "save" is 15.
  for (const auto& [price, batches] : fills) {
    cost += price * batches;
    list.Add(Json::Object({{"price", price}, {"quantity", batches}}));
  }
  // Finding nothing at this price is not an error: the status is 0, and the market sent below
  // shows the present prices.
  call.payload.Set("status", bought > 0 ? 1 : 0);
  if (bought > 0) {
    PayDiamonds(call, cost);
    Report(call, deed::Bought, ware.goodsId, bought);
    // The goods go into the warehouse at the trade post, in units. The player has them at home
    // after a caravan has fetched them.
    call.Own<db::UserTradeWarehouse>(0, ware.goodsId).quantity += bought * ware.batchSize;
    call.payload.Set("cheaper_data", Json::Object({{"total", bought},
                                                   {"order_amount", in.quantity},
                                                   {"diamond", cost},
                                                   {"save", Times(in.price, bought) - cost},
                                                   {"list", list}}));
  }
  AnswerWithMarket(call);
}

}  // namespace server
