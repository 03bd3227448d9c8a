/*
 * Runs equipment and chip operations on a seasoned player and checks the goods, rows and benefits
 * they leave behind. The fixture's helpers turn readable names into the ids that operations, rows
 * and benefits are addressed by. Tests send an operation with Do or expect a given refusal from
 * IsRefused, then read the state back through Has, Line, Benefit or Own. Steps within a test
 * depend on each other, because later expectations build on what earlier operations spent, wore or
 * left in a slot.
 */
#include "server/features/equipment/equipment.h"
#include "server/db/city_tile.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/features/economy/benefits.h"
#include "server/op/gem.h"
#include "server/op/player.h"
#include "server/table/benefits.h"
#include "server/table/equipment_group.h"
#include "server/table/item_drawing.h"
#include "server/table/lord_gem_main.h"
#include "tests/server/server_test.h"

namespace server {

class EquipmentTest : public SeasonedServerTest {
 protected:
  // The EquipmentMain row is found by the goods id written as text, but operations and the record
  // of worn pieces use the row's InternalId, so the two ids can't be swapped.
  static int64_t Piece(std::string_view item) {
    return Row<table::EquipmentMain>(std::to_string(GoodsId(item))).InternalId;
  }
  // Looks a piece up by its group, such as "guard_boots", not by the piece itself. Empty when the
  // player has nothing of that group.
  std::optional<db::UserEquipment> Line(std::string_view line) {
    return Find<db::UserEquipment>(uid, IdOf<table::EquipmentGroup>(line));
  }
  // Tests compare two readings instead of expecting a fixed value, so they don't depend on what
  // else the lord draws the same benefit from.
  double Benefit(std::string_view name) {
    return Ask([&](Call& call) { return BenefitValue(call, IdOf<table::Benefits>(name)); });
  }
  // Without the last two arguments a piece is paid for in materials and takes its time. An instant
  // one needs an offer in diamonds.
  op::PlayerForgeEquipment Forge(std::string_view item, int64_t diamond = 0, bool instant = false) {
    return {.i_slot = SlotOf("forge"), .i_equipment = Piece(item), .diamond = diamond, .instant = instant};
  }
};

TEST_F(EquipmentTest, APieceIsForgedWaitsAndIsCollectedOnce) {
  const op::PlayerCollectEquipment collect{.i_slot = SlotOf("forge")};
  const int64_t threads = Has("item_forge_thread");
  Do(Forge("item_guard_boots"));
  EXPECT_EQ(Has("item_forge_thread"), threads - 2);
  // The slot holds one piece at a time, and one that is still being made can't be collected
  // either.
  EXPECT_TRUE(IsRefused(Forge("item_guard_sword"), refusal::Busy));
  EXPECT_TRUE(IsRefused(collect, "There is nothing to collect."));
  // Cancelling gives back both threads that the boots had taken, so the second attempt starts from
  // the same stock.
  Do(op::PlayerCancelForget{.i_slot = SlotOf("forge")});
  EXPECT_EQ(Has("item_forge_thread"), threads);

  Do(Forge("item_guard_boots"));
  Skip(Hour);
  // The time is up, but the piece isn't owned until it is collected. Until then it blocks the
  // slot, with another refusal than the Busy of a piece still in work.
  EXPECT_FALSE(Line("guard_boots"));
  EXPECT_TRUE(IsRefused(Forge("item_guard_sword"), "Collect the finished piece first."));
  Do(collect);
  EXPECT_TRUE(Line("guard_boots"));
  EXPECT_TRUE(IsRefused(collect, "There is nothing to collect."));
  // The slot is free again here, so these refusals come from the pieces: the boots are owned
  // already, and the coat isn't one that can be forged.
  EXPECT_TRUE(IsRefused(Forge("item_guard_boots"), refusal::AlreadyDone));
  EXPECT_TRUE(IsRefused(Forge("item_royal_coat"), "This piece can't be forged."));
}

TEST_F(EquipmentTest, DiamondsPayForTimeAndLackingMaterials) {
  TakeAll("item_forge_ingot");
  EXPECT_TRUE(IsRefused(Forge("item_guard_boots"), refusal::LackOfItems));
  // An instant order may go without the materials, but one diamond doesn't cover the price.
  EXPECT_TRUE(IsRefused(Forge("item_guard_boots", 1, true), refusal::OfferTooLow));
  const int64_t diamonds = Has("resource_diamond");
  // The 1000 is an upper limit and not the price: the bounds below allow a cost from 37 (2 * 18 +
  // 1) to 99 diamonds.
  Do(Forge("item_guard_boots", 1000, true));
  EXPECT_TRUE(Line("guard_boots"));
  EXPECT_LE(Has("resource_diamond"), diamonds - 2 * 18 - 1);
  EXPECT_GT(Has("resource_diamond"), diamonds - 100);
}

TEST_F(EquipmentTest, WornPiecesTheirChipsAndTheirSuitGiveBenefits) {
  const double slow = Benefit("march_speed");
  const double defense = Benefit("troop_defense");
  Do(op::PlayerEquipEquipment{.i_equipment = Piece("item_guard_trousers")});
  const double speed = Benefit("march_speed");
  EXPECT_NEAR(speed, slow + 0.05, 1e-9);  // of the suit's fourth piece
  // The defense was read before the trousers went on, so this also shows that they add none.
  // Without the helmet three pieces of the suit remain, and the 0.05 of march speed that came with
  // the fourth is lost again.
  Do(op::PlayerUnEquipEquipment{.i_equipment = Piece("item_guard_helmet")});
  EXPECT_NEAR(Benefit("troop_defense"), defense - 0.03,
              1e-9);  // of the piece; three of the suit are still worn
  EXPECT_NEAR(Benefit("march_speed"), speed - 0.05, 1e-9);
  EXPECT_TRUE(
      IsRefused(op::PlayerUnEquipEquipment{.i_equipment = Piece("item_guard_helmet")}, refusal::AlreadyDone));
  // The sword isn't owned, which is another refusal than that of the coat below, which is owned
  // but still can't be worn.
  EXPECT_TRUE(
      IsRefused(op::PlayerEquipEquipment{.i_equipment = Piece("item_guard_sword")}, refusal::NotFound));
  With([](Call& call) {
    GainEquipment(call, Row<table::EquipmentMain>(std::to_string(GoodsId("item_hunter_coat"))));
  });
  EXPECT_TRUE(IsRefused(op::PlayerEquipEquipment{.i_equipment = Piece("item_hunter_coat")}, refusal::Locked));
}

TEST_F(EquipmentTest, AnEnhancedPieceIsWornInPlaceOfTheFormerAndKeepsItsChips) {
  const op::PlayerUpgradeEquipment enhance{.i_equipment = Piece("item_guard_helmet"), .diamond = 100};
  const int64_t level = Own<db::UserInfo>().level;
  // The level is lowered by hand to have the enhancement refused, and restored afterwards, as the
  // same operation must succeed further down.
  With([](Call& call) { call.Own<db::UserInfo>().level = 15; });
  EXPECT_TRUE(IsRefused(enhance, refusal::Locked)) << "he couldn't wear it";
  With([=](Call& call) { call.Own<db::UserInfo>().level = level; });
  Do(op::GemInlay{.i_item = GoodsId("item_chip_armour_standard_1"),
                  .i_equipment = Piece("item_guard_helmet"),
                  .slot = 2});
  Do(enhance);
  EXPECT_FALSE(Line("guard_helmet"));
  EXPECT_EQ(Line("royal_helmet")->inlaid_gem.Get(1), GoodsId("item_chip_assault_standard_0"));
  // The armour chip was put into slot 2 of the old helmet and turns up in slot 3 of the new one,
  // so chips aren't carried over by slot number.
  EXPECT_EQ(Line("royal_helmet")->inlaid_gem.Get(3), GoodsId("item_chip_armour_standard_1"));
  // The record of worn pieces must follow too, or it would name a piece whose row is gone.
  EXPECT_EQ(Own<db::UserInfo>().equipment["1"].AsLong(), Piece("item_royal_helmet"));
  EXPECT_TRUE(IsRefused(op::PlayerUpgradeEquipment{.i_equipment = Piece("item_royal_helmet")},
                        "This piece can't be enhanced any further."));
}

TEST_F(EquipmentTest, OnlySparePiecesAreTakenApartAndASecondOneIsAtOnce) {
  EXPECT_TRUE(IsRefused(op::PlayerDecomposeEquipment{.i_equipment = Piece("item_guard_helmet")},
                        "Take the piece off first."));
  const int64_t gears = Has("resource_lord_equipment");
  // The trousers are owned already, so a second pair becomes 60 gears on arrival, and the player
  // is told with a single command.
  Give("item_guard_trousers", 1);
  EXPECT_EQ(Has("resource_lord_equipment"), gears + 60);
  EXPECT_EQ(Received()["cmds"].Items().size(), 1u);
  // This takes apart the first pair, which is owned but not worn: another 60 gears, 120 in all.
  Do(op::PlayerDecomposeEquipment{.i_equipment = Piece("item_guard_trousers")});
  EXPECT_FALSE(Line("guard_trousers"));
  EXPECT_EQ(Has("resource_lord_equipment"), gears + 120);
}

TEST_F(EquipmentTest, AGroupThatOnlyVipsCanOpenKeepsNoPiece) {
  const int64_t trousers = Piece("item_guard_trousers");
  const auto& line = Row<table::EquipmentGroup>("guard_trousers");
  const Json worn = Json::Object({{std::to_string(line.Position), trousers}});
  // The stored outfit is written straight into the row. Being part of it doesn't keep the trousers
  // from being taken apart, unlike being worn.
  With([&](Call& call) { call.Own<db::UserInfo>().equipment_group[2] = worn; });
  Do(op::PlayerDecomposeEquipment{.i_equipment = trousers});
  EXPECT_FALSE(Line("guard_trousers"));
  // They were the one piece in this outfit, so the whole entry goes, and no id of a lost piece
  // stays behind.
  EXPECT_TRUE(Own<db::UserInfo>().equipment_group.Get(2).IsNull());
}

TEST_F(EquipmentTest, ChipsGoIntoSlotsOfTheirTypeAndBackIntoTheBag) {
  const int64_t coat = Piece("item_guard_coat");
  const int64_t assault = GoodsId("item_chip_assault_standard_0");
  const int64_t better = GoodsId("item_chip_assault_superior_1");
  const double attack = Benefit("troop_attack");
  EXPECT_TRUE(IsRefused(op::GemInlay{.i_item = assault, .i_equipment = coat, .slot = 2},
                        "This chip belongs in another kind of slot."));
  Do(op::GemInlay{.i_item = assault, .i_equipment = coat, .slot = 1});
  EXPECT_NEAR(Benefit("troop_attack"), attack + 0.01, 1e-9);
  // A filled slot takes no second chip by inlaying; exchanging them is the work of GemReplace.
  EXPECT_TRUE(
      IsRefused(op::GemInlay{.i_item = better, .i_equipment = coat, .slot = 1}, refusal::AlreadyDone));
  Do(op::GemReplace{.i_item_unload = assault, .i_item_load = better, .i_equipment = coat, .slot = 1});
  EXPECT_EQ(Has("item_chip_assault_standard_0"), 3);
  EXPECT_EQ(Has("item_chip_assault_superior_1"), 0);
  // The operation must name the chip that is in the slot now, and the assault chip went back to
  // the bag with the exchange.
  EXPECT_TRUE(
      IsRefused(op::GemDisassemble{.i_item = assault, .i_equipment = coat, .slot = 1}, refusal::NotFound));
  Do(op::GemDisassemble{.i_item = better, .i_equipment = coat, .slot = 1});
  EXPECT_NEAR(Benefit("troop_attack"), attack, 1e-9);
}

TEST_F(EquipmentTest, ChipsAreRaisedWithDustAndGiveItBack) {
  const int64_t boots = Piece("item_royal_boots");
  Do(op::GemUpgradeByEquipment{.i_equipment = boots, .slot = 2});
  // Slot 1 is checked as well, to see that raising the chip in slot 2 leaves its neighbour alone.
  EXPECT_EQ(Line("royal_boots")->inlaid_gem.Get(1), GoodsId("item_chip_assault_standard_1"));
  EXPECT_EQ(Line("royal_boots")->inlaid_gem.Get(2), GoodsId("item_chip_assault_standard_2"));
  EXPECT_EQ(Has("resource_lord_gem_exp"), 500 - 180);
  EXPECT_TRUE(IsRefused(op::GemUpgradeByEquipment{.i_equipment = boots, .slot = 2},
                        "This chip is at its highest level."));
  Do(op::GemSellOnEquipment{
      .i_item = GoodsId("item_chip_assault_standard_2"), .i_equipment = boots, .slot = 2});
  Do(op::GemSell{.i_item = GoodsId("item_chip_assault_standard_0"), .amount = 2});
  // Of 500 dust 320 were left. The chip sold from the boots brings 300 and the two from the bag 40
  // each, which makes 700.
  EXPECT_EQ(Has("resource_lord_gem_exp"), 320 + 300 + 2 * 40);
}

TEST_F(EquipmentTest, NoDustIsForNothing) {
  const int64_t chip = GoodsId("item_chip_assault_standard_0");
  TakeAll("resource_lord_gem_exp");
  Give("resource_lord_gem_exp", 79);  // one is lacking
  EXPECT_TRUE(IsRefused(op::GemUpgrade{.i_item = chip}, refusal::LackOfResources));
  const int64_t diamonds = Has("resource_diamond");
  // Five diamonds are offered and one is taken: even a single missing dust costs a whole diamond
  // and isn't rounded down to nothing.
  Do(op::GemUpgrade{.i_item = chip, .diamond = 5});
  EXPECT_EQ(Has("resource_diamond"), diamonds - 1);
}

TEST_F(EquipmentTest, AChipIsComposedFromAnActivatedDrawing) {
  const auto& chip = Row<table::LordGemMain>(std::to_string(GoodsId("item_chip_armour_superior_0")));
  // Two ids are in play: composing names the chip by its InternalId, while activating names the
  // drawing that the chip's row points to.
  const op::GemCompose compose{.i_chip = chip.InternalId};
  EXPECT_TRUE(IsRefused(compose, refusal::Locked));
  Do(op::GemActivate{.i_material = chip.Drawing});
  EXPECT_TRUE(IsRefused(op::GemActivate{.i_material = chip.Drawing}, refusal::AlreadyDone));
  Do(compose);
  EXPECT_EQ(Has("item_chip_armour_superior_0"), 1);
}

}  // namespace server
