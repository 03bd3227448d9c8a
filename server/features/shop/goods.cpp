// Buying in the shops, each of which has its own currency.
#include "server/features/economy/goods.h"
#include "server/features/inventory/items.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/shop_group.h"
#include "server/table/shop_link.h"

namespace server {
namespace {

/// Gives the id of the item that was paid for.
int64_t Buy(Call& call, int64_t offerId, int64_t amount) {
  const auto& offer = Row<table::ShopLink>(offerId);
  RequireCount(amount);
  Pay(call, {{Row<table::ShopGroup>(offer.Group).Currency, Times(offer.Price, amount)}});
  Report(call, deed::Bought, offer.Itemid, amount);
  return offer.Itemid;
}

const OnLoader listPackages(Loader::Main, "Player:GetIapPackages");

}  // namespace

OPERATION(Item, BuyGoods) {
  Grant(call, Buy(call, in.i_shop, in.amount), in.amount);
}

OPERATION(Item, BuyAndUseGoods) {
  auto use = FromJson<op::ItemUseItem>(ToJson(in));  // both name an item's target alike
  use.i_item = Buy(call, in.i_shop, in.amount);
  ApplyItem(call, use);
}

// No packages are on sale.
OPERATION(Player, GetIapPackages) {
  call.payload = Json::Object({{"package", Json::Array()}, {"gold", Json::Array()}});
}

}  // namespace server
