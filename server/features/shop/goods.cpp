// Buying in the shops. Each has its own currency and its own value that unlocks goods; some goods are
// limited.
#include "server/features/economy/goods.h"

#include "server/db/beast_altar.h"
#include "server/db/beast_dungeon.h"
#include "server/db/shop_purchase.h"
#include "server/db/user_info_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/features/inventory/items.h"
#include "server/rules/operation.h"
#include "server/rules/weeks.h"
#include "server/table/itemlist.h"
#include "server/table/shop_group.h"
#include "server/table/shop_link.h"
#include "server/table/shop_main.h"

namespace server {
namespace {

int64_t LimitProperty(Call& call, const table::ShopGroup& shop) {
  if (shop.Id == "dungeon_shop") {
    const auto* progress = call.Find<db::BeastDungeon>(call.uid, 0);
    return progress ? progress->max_difficult : 1;
  }
  if (shop.Id == "beast_mine_shop") {
    const auto* altar = call.Find<db::BeastAltar>(call.uid);
    return altar ? altar->military : 0;
  }
  return shop.Id == "achievement_shop" ? call.Get<db::UserInfoExt>(call.uid).achievement_level
                                       : StrongholdLevel(call);
}

/// The highest tier that the player has reached; null below the first.
const table::ShopMain* ReachedTier(Call& call, const table::ShopLink& offer) {
  const int64_t level = LimitProperty(call, Row<table::ShopGroup>(offer.Group));
  const table::ShopMain* reached = nullptr;
  for (const auto& tier : Rows<table::ShopMain>()) {
    if (tier.Group == offer.InternalId && tier.MinBuyLevel <= level &&
        (reached == nullptr || tier.MinBuyLevel > reached->MinBuyLevel)) {
      reached = &tier;
    }
  }
  return reached;
}

bool IsLimited(const table::ShopLink& offer) {
  return offer.IsLimitNum || offer.IsLimitTime;
}

/// The present or latest time of sale of limited goods.
struct Sale {
  int64_t start;
  int64_t end;
  int64_t period;
  int64_t remainder;
};

/// Goods return daily, weekly or every four weeks. EndTime cuts a sale short after that many hours.
Sale SaleOf(Call& call, const table::ShopLink& offer) {
  const bool isDaily = offer.SaleType == "normal" || offer.SaleType == "day";
  const int64_t period = isDaily ? Day : offer.SaleType == "month" ? 4 * Week : Week;
  const int64_t start = StartOfPeriod(call.Now(), period);
  const auto* purchase = call.Find<db::ShopPurchase>(call.uid, offer.InternalId);
  const int64_t bought = purchase && purchase->since == start ? purchase->amount : 0;
  const table::ShopMain* tier = ReachedTier(call, offer);
  // Goods that are still locked keep a stock, or the shop would not show them at all.
  return {.start = start,
          .end = start + (offer.EndTime.empty() ? period : std::stoll(offer.EndTime) * Hour),
          .period = period,
          .remainder = tier ? std::max<int64_t>(0, tier->Value - bought) : 1};
}

/// Whoever taps at the last moment pays what his button has said.
constexpr int64_t DiscountGrace = 5;  // seconds

/// Takes limited goods from the player's stock, and gives the price of one.
int64_t TakeFromStock(Call& call, const table::ShopLink& offer, int64_t amount) {
  const Sale sale = SaleOf(call, offer);
  const bool isDiscount = offer.SaleType == "limitdiscount";
  const bool isOnSale = call.Now() < sale.end + (isDiscount ? DiscountGrace : 0) && sale.remainder > 0;
  if (!isOnSale && isDiscount) {
    return offer.InitPrice;
  }
  Require(isOnSale, "These goods are not on sale at present.");
  Require(amount <= sale.remainder, "There are not that many left.");
  db::ShopPurchase& purchase = call.Own<db::ShopPurchase>(offer.InternalId);
  purchase.amount = (purchase.since == sale.start ? purchase.amount : 0) + amount;
  purchase.since = sale.start;
  return offer.Price;
}

/// Gives the id of the item that was paid for. Goods without tiers are open to all: other windows sell them.
/// One costs no more than `most`; 0 is any price.
int64_t Buy(Call& call, int64_t offerId, int64_t amount, int64_t most = 0) {
  const auto& offer = Row<table::ShopLink>(offerId);
  RequireCount(amount);
  const bool hasTiers = FindRow<table::ShopMain>([&](const auto& tier) { return tier.Group == offerId; });
  Require(!hasTiers || ReachedTier(call, offer), refusal::Locked);
  Require(Row<table::Itemlist>(offer.Itemid).Type != "allianceteleport" || AllianceOf(call) != 0,
          "Join an alliance first.");  // it leads to allies
  const int64_t price = IsLimited(offer) ? TakeFromStock(call, offer, amount) : offer.Price;
  Require(most == 0 || price <= most, refusal::OfferTooLow);
  Pay(call, {{Row<table::ShopGroup>(offer.Group).Currency, Times(price, amount)}});
  Report(call, deed::Bought, offer.Itemid, amount);
  return offer.Itemid;
}

}  // namespace

OPERATION(Item, GetShopInfo) {
  const int64_t shop = IdOf<table::ShopGroup>(in.shop_group);
  call.payload = Json::Array();
  for (const auto& offer : Rows<table::ShopLink>()) {
    if (offer.Group == shop && IsLimited(offer)) {
      const Sale sale = SaleOf(call, offer);
      call.payload.Add(Json::Object({{"i_shop", offer.InternalId},
                                     {"remainder", sale.remainder},
                                     {"start_time", sale.start},
                                     {"end_time", sale.end},
                                     {"next_start_time", sale.start + sale.period},
                                     {"next_end_time", sale.end + sale.period}}));
    }
  }
}

OPERATION(Item, BuyGoods) {
  Grant(call, Buy(call, in.i_shop, in.amount, in.price), in.amount);
}

OPERATION(Item, BuyAndUseGoods) {
  auto use = FromJson<op::ItemUseItem>(ToJson(in));  // both name an item's target alike
  use.amount = CountToUse(call, Row<table::ShopLink>(in.i_shop).Itemid, in.amount);
  use.i_item = Buy(call, in.i_shop, use.amount);
  ApplyItem(call, use);
}

}  // namespace server
