// Composing items from other items.
#include "server/features/economy/goods.h"
#include "server/op/item.h"
#include "server/rules/operation.h"
#include "server/table/item_compose.h"

namespace server {
namespace {

void Compose(Call& call, int64_t recipeId, int64_t times) {
  const auto& recipe = Row<table::ItemCompose>(recipeId);
  RequireCount(times);
  Pay(call, recipe.CostItem * times);
  Grant(call, recipe.ResultItem * times);
}

}  // namespace

OPERATION(Item, Compose) {
  Compose(call, in.i_item_compose, in.amount);
}

// The client says what to buy: the whole cost of a material, or only what is lacking of it.
OPERATION(Item, BuyAndCompose) {
  for (const auto& [offer, count] : in.buy_shop_items) {
    call.Run(op::ItemBuyGoods{.i_shop = offer, .amount = count});
  }
  Compose(call, in.i_item_compose, in.compose_amount);
}

}  // namespace server
