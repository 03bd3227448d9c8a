// Using and buying items.
#include "server/db/package.h"
#include "server/op/item.h"
#include "server/table/shop_link.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using Items = ServerTest;

// Uses, opens and buys items, then checks the bag and the resources that they turn into. Counts
// are read at the start of a test, so the sums hold whatever the player begins with.
TEST_F(Items, TheLastOfAKindLeavesTheBag) {
  const int64_t item = GoodsId("item_gold_10k");
  const int64_t count = Has("item_gold_10k");
  const int64_t gold = Has("resource_gold");
  EXPECT_TRUE(IsRefused(op::ItemUseItem{item, count + 1}, refusal::LackOfItems));
  Do(op::ItemUseItem{item, count});
  EXPECT_EQ(Has("resource_gold"), gold + count * 10'000);
  // The row itself is gone; it doesn't stay behind with an amount of zero.
  EXPECT_FALSE(Find<db::Package>(uid, item));
}

TEST_F(Items, OneThatDoesNothingIsKept) {
  Give("item_guard_sword_scroll", 1);
  EXPECT_TRUE(IsRefused(op::ItemUseItem{GoodsId("item_guard_sword_scroll"), 1}, "This item can't be used."));
}

TEST_F(Items, AChestTellsWhatItHeld) {
  const int64_t before = Has("item_ammo_10k");
  const Json found = Do(op::ItemUseItem{GoodsId("item_chest_supplies"), 3});
  // The answer is keyed by goods id as text. Three chests with one ammo pack each make 3.
  EXPECT_EQ(found[std::to_string(GoodsId("item_ammo_10k"))].AsLong(), 3);
  EXPECT_EQ(found["consume_item_amount"].AsLong(), 3);
  EXPECT_EQ(Has("item_ammo_10k"), before + 3);
}

TEST_F(Items, TheShopTakesItsPrice) {
  const auto& offer = Row<table::ShopLink>("shop_energy_10k");
  const int64_t diamonds = Has("resource_diamond");
  const int64_t energy = Has("resource_energy");
  // This amount costs diamonds times the price, which is too much once the price is above 1.
  EXPECT_TRUE(IsRefused(op::ItemBuyGoods{offer.InternalId, diamonds}, refusal::LackOfDiamonds));
  Do(op::ItemBuyAndUseGoods{offer.InternalId, 2});
  EXPECT_EQ(Has("resource_diamond"), diamonds - 2 * offer.Price);
  // The goods are used at once: 2 * 10'000 energy.
  EXPECT_EQ(Has("resource_energy"), energy + 20'000);
}

}  // namespace
}  // namespace server
