// Composing, and the random teleport.
#include "server/db/city.h"
#include "server/features/kingdom/map.h"
#include "server/op/item.h"
#include "server/table/item_compose.h"
#include "server/table/shop_link.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using Bag = ServerTest;

// Sends the player's item orders to a test server and compares his stock before and after. The
// refused orders come first, so a single unchanged diamond count shows that none of them charged
// him; the accepted one then proves price and goods. The teleport test compares two copies of the
// city's row with what stands on the map.
TEST_F(Bag, AQuickComposeThatStillLacksSomethingBuysNothing) {
  const int64_t recipe = IdOf<table::ItemCompose>("compose_teleport");
  const int64_t offer = IdOf<table::ShopLink>("shop_teleport_shard");
  const int64_t diamonds = Has("resource_diamond");
  TakeAll("item_teleport_shard");
  Give("item_teleport_shard", 9);
  EXPECT_TRUE(IsRefused(op::ItemCompose{recipe, 1}, refusal::LackOfItems));
  EXPECT_TRUE(IsRefused(op::ItemCompose{recipe, 0}, refusal::BadArgument));
  // The offer fills the gap that nine shards leave for one teleport, but not for two.
  EXPECT_TRUE(IsRefused(op::ItemBuyAndCompose{recipe, 2, {{offer, 1}}}, refusal::LackOfItems));
  EXPECT_EQ(Has("resource_diamond"), diamonds);

  const int64_t teleports = Has("item_targettele");
  Do(op::ItemBuyAndCompose{recipe, 1, {{offer, 1}}});
  EXPECT_EQ(Has("resource_diamond"), diamonds - Row<table::ShopLink>(offer).Price);
  EXPECT_EQ(Has("item_targettele"), teleports + 1);
}

TEST_F(Bag, ARandomTeleportLeavesNoCityBehind) {
  const auto before = Own<db::City>();
  Do(op::ItemUseItem{.i_item = GoodsId("item_randomtele"), .amount = 1});
  const auto after = Own<db::City>();
  // The old tile has to be empty, not merely someone else's.
  EXPECT_FALSE(Find<db::KingdomMap>(before.kid, before.map_x, before.map_y));
  EXPECT_EQ(Find<db::KingdomMap>(after.kid, after.map_x, after.map_y).value().owner_id, uid);
}

}  // namespace
}  // namespace server
