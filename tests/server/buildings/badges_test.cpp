/*
 * Puts badges on buildings, raises them, breaks them up and forges new ones through the players'
 * requests. The outcome is read in up to three places: the tile that wears the badge, the bag, and
 * the benefits or the strength of the wall. The expected counts build on the stock of the seasoned
 * account, so a change to that account shifts them. Where no request leads to a state, such as a
 * damaged wall or a badge on the wrong building, the test writes it to the database itself.
 */
#include "server/db/city_ext.h"
#include "server/db/city_tile.h"
#include "server/db/user_info_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/buildings/walls.h"
#include "server/features/economy/benefits.h"
#include "server/op/building_badge.h"
#include "server/table/benefits.h"
#include "server/table/building_badge_main.h"
#include "server/table/item_drawing.h"
#include "tests/server/server_test.h"

namespace server {

class BadgeTest : public SeasonedServerTest {
 protected:
  // Gives 0 for a building without a badge.
  int64_t Worn(std::string_view building) { return Own<db::CityTile>(SlotOf(building)).i_badge; }
  static int64_t Badge(std::string_view item) {
    // The table's rows are named by the number of the item, written as text. The tile stores the
    // row's own id, not the item's.
    return Row<table::BuildingBadgeMain>(std::to_string(GoodsId(item))).InternalId;
  }
  double Benefit(std::string_view name) {
    return Ask([&](Call& call) { return BenefitValue(call, IdOf<table::Benefits>(name)); });
  }
};

TEST_F(BadgeTest, ABadgeIsWornReplacedAndTakenOff) {
  const int64_t range = SlotOf("range");
  const double attack = Benefit("troop_attack");
  Do(op::BuildingBadgeInlay{.i_item = GoodsId("item_war_badge_1"), .i_slot = range});
  EXPECT_EQ(Worn("range"), Badge("item_war_badge_1"));
  EXPECT_NEAR(Benefit("troop_attack"), attack + 0.01, 1e-9);
  EXPECT_EQ(Has("item_war_badge_1"), 2);
  EXPECT_TRUE(IsRefused(op::BuildingBadgeInlay{.i_item = GoodsId("item_war_badge_1"), .i_slot = range},
                        refusal::AlreadyDone));
  // The old badge goes back to the bag, which brings the count from 2 to 3 again.
  Do(op::BuildingBadgeReplace{.i_item = GoodsId("item_noble_war_badge_1"), .i_slot = range});
  EXPECT_EQ(Has("item_war_badge_1"), 3);
  Do(op::BuildingBadgeDisassemble{.i_slot = range});
  EXPECT_NEAR(Benefit("troop_attack"), attack, 1e-9);
  // The range is bare by now, so the refusal can only be about the kind of badge.
  EXPECT_TRUE(IsRefused(op::BuildingBadgeInlay{.i_item = GoodsId("item_watch_badge_1"), .i_slot = range},
                        "This badge is for another kind of building."));
}

TEST_F(BadgeTest, RaisingCostsTheDifferenceAndDismantlingGivesBackAll) {
  Do(op::BuildingBadgeUpgradeByBuilding{.i_slot = SlotOf("barracks"), .times = 1});
  EXPECT_EQ(Worn("barracks"), Badge("item_war_badge_2"));
  EXPECT_EQ(Has("resource_building_badge_exp"), 2200);
  // The second level is the last one for this badge.
  EXPECT_TRUE(IsRefused(op::BuildingBadgeUpgradeByBuilding{.i_slot = SlotOf("barracks"), .times = 1},
                        "This badge is at its highest level."));
  Do(op::BuildingBadgeDecomposeOnBuilding{.i_slot = SlotOf("barracks")});
  EXPECT_EQ(Worn("barracks"), 0);
  Do(op::BuildingBadgeDecompose{
      .items = {{GoodsId("item_war_badge_1"), 2}, {GoodsId("item_trade_badge_2"), 1}}});
  // A badge of level 1 gives 100 and one of level 2 gives 400, whether it is worn or in the bag:
  // 2200 + 400 + 200 + 400 = 3200.
  EXPECT_EQ(Has("resource_building_badge_exp"), 2200 + 400 + 2 * 100 + 400);
}

TEST_F(BadgeTest, AWholeWallStaysWholeWhenItsBadgeIsRaised) {
  Give("item_watch_badge_1", 1);
  Do(op::BuildingBadgeInlay{.i_item = GoodsId("item_watch_badge_1"), .i_slot = SlotOf("walls")});
  // Measured with the first badge already on, so the 400 are what the raise alone adds. The wall
  // was whole, so its strength has to rise along with its maximum.
  const int64_t strength = Ask([](Call& call) { return WallStrength(call); });
  Do(op::BuildingBadgeUpgradeByBuilding{.i_slot = SlotOf("walls"), .times = 1});
  EXPECT_EQ(Ask([](Call& call) { return WallStrength(call); }), strength + 400);
}

TEST_F(BadgeTest, ChangingItsBadgeDoesNotMendTheWall) {
  // Two are needed: one to wear and one to replace it with.
  Give("item_watch_badge_1", 2);
  const int64_t wall = SlotOf("walls");
  Do(op::BuildingBadgeInlay{.i_item = GoodsId("item_watch_badge_1"), .i_slot = wall});
  // Damages the wall. Each change of badge below moves its maximum, and none of them may fill it
  // up.
  With([](Call& call) { call.Own<db::CityExt>().city_defense_value = 100; });
  Do(op::BuildingBadgeReplace{.i_item = GoodsId("item_watch_badge_1"), .i_slot = wall});
  Do(op::BuildingBadgeDisassemble{.i_slot = wall});
  Do(op::BuildingBadgeInlay{.i_item = GoodsId("item_watch_badge_1"), .i_slot = wall});
  // A few points may get lost on the way, but none may be gained.
  EXPECT_THAT(Ask([](Call& call) { return WallStrength(call); }),
              testing::AllOf(testing::Gt(90), testing::Le(100)));
}

TEST_F(BadgeTest, ADrawingIsActivatedOnceAndThenForgedFrom) {
  const int64_t drawing = IdOf<table::ItemDrawing>("drawing_watch_badge");
  // The same request is sent twice: it is refused while the drawing is locked, and goes through
  // once the drawing is activated.
  const op::BuildingBadgeCompose forge{.i_badge = Badge("item_watch_badge_1"), .diamond = 10000};
  EXPECT_TRUE(IsRefused(forge, refusal::Locked));
  Give("item_map_scrap", 3);
  Do(op::BuildingBadgeActivate{.i_material = drawing});
  EXPECT_TRUE(IsRefused(op::BuildingBadgeActivate{.i_material = drawing}, refusal::AlreadyDone));
  Do(forge);
  EXPECT_EQ(Has("item_watch_badge_1"), 3);
}

TEST_F(BadgeTest, OneThatABuildingNoLongerTakesComesBackAtTheNextLogin) {
  With([](Call& call) {
    const auto* forge = BestBuilding(call, "forge");
    // Written straight to the tile, since the request would refuse this badge on a forge, as the
    // end of the test shows.
    call.Edit(*forge).i_badge = Badge("item_lore_badge_1");
  });
  const int64_t badges = Has("item_lore_badge_1");
  // The login takes the badge off and returns it, so the player loses nothing.
  With(&RunLoginHooks);
  EXPECT_EQ(Worn("forge"), 0);
  EXPECT_EQ(Has("item_lore_badge_1"), badges + 1);
  EXPECT_TRUE(
      IsRefused(op::BuildingBadgeInlay{.i_item = GoodsId("item_lore_badge_1"), .i_slot = SlotOf("forge")},
                "This badge is for another kind of building."));
}

}  // namespace server
