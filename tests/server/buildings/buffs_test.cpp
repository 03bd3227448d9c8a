/*
 * Uses buffs and shields from the bag, one by one or as a preset, and lets time pass with Skip to
 * see them end. An attack buff shows in the benefit's value, and a shield in the city's
 * peace_shield_job_id, which is 0 when there is none. The seasoned account serves for the items;
 * the shield of a beginner needs a new account, whose stronghold is still small.
 */
#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/db/march.h"
#include "server/db/user_month_card.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/features/march/peace_shield.h"
#include "server/op/city_buff.h"
#include "server/op/item.h"
#include "server/table/benefits.h"
#include "server/table/buildings.h"
#include "server/table/shop_link.h"
#include "tests/server/server_test.h"

namespace server {

class BuffTest : public SeasonedServerTest {
 protected:
  void Use(std::string_view item) { Do(op::ItemUseItem{.i_item = GoodsId(item), .amount = 1}); }
  double Benefit(std::string_view name) {
    return Ask([&](Call& call) { return BenefitValue(call, IdOf<table::Benefits>(name)); });
  }
};

TEST_F(BuffTest, ABuffWorksUntilItsTimeIsOverAndAnotherOfItsKindReplacesIt) {
  const double before = Benefit("troop_attack");
  Give("item_buff_attack_10_24h", 1);
  Use("item_buff_attack_10_4h");
  Use("item_buff_attack_10_24h");
  // The second buff takes the place of the first, so it is 0.1 and not 0.2.
  EXPECT_NEAR(Benefit("troop_attack"), before + 0.1, 1e-9);
  // The buff of 4 hours would be over by now; the one of 24 hours has to hold on. The next skip
  // makes it 25 hours, past the end of both.
  Skip(5 * Hour);
  EXPECT_NEAR(Benefit("troop_attack"), before + 0.1, 1e-9);
  Skip(20 * Hour);
  EXPECT_NEAR(Benefit("troop_attack"), before, 1e-9);
}

TEST_F(BuffTest, AShieldStandsUntilItIsBrokenAndThenHasToWait) {
  Use("item_peace_shield_8h");
  EXPECT_NE(Own<db::City>().peace_shield_job_id, 0);
  With([](Call& call) { BreakPeaceShield(call); });
  EXPECT_EQ(Own<db::City>().peace_shield_job_id, 0);
  const op::ItemUseItem another{.i_item = GoodsId("item_peace_shield_8h"), .amount = 1};
  EXPECT_TRUE(IsRefused(another, refusal::NotReady));
  // A broken shield bars the next one for a while, and an hour is enough to wait.
  Skip(Hour);
  Do(another);
  // Nobody breaks the second shield: its 8 hours simply run out.
  Skip(9 * Hour);
  EXPECT_EQ(Own<db::City>().peace_shield_job_id, 0);
}

TEST_F(BuffTest, APresetNeedsAMonthCardAndTakesWhatIsOwnedOrBuysIt) {
  const int64_t owned = GoodsId("item_buff_attack_10_4h"), bought = GoodsId("item_buff_gold_24h");
  const op::CityBuffSetBuff preset{.item_list = {owned, bought}};
  EXPECT_TRUE(IsRefused(preset, refusal::Locked));
  // Gives a card that is valid for another day, so that the preset is no longer locked.
  With([](Call& call) { call.Own<db::UserMonthCard>(1).expiration_date = call.Now() + Day; });
  Do(preset);
  // Two attack buffs would replace each other, so a preset can't hold both.
  EXPECT_TRUE(IsRefused(op::CityBuffSetBuff{.item_list = {owned, GoodsId("item_buff_attack_10_24h")}},
                        refusal::BadArgument));
  const int64_t items = Has("item_buff_attack_10_4h"), diamonds = Has("resource_diamond");
  // What is owned comes out of the bag, and the other is bought through its shop link for 200
  // diamonds. Both work afterwards.
  Do(op::CityBuffUseBuff{.item_list = {owned}, .shop_list = {IdOf<table::ShopLink>("shop_buff_gold_24h")}});
  EXPECT_EQ(Has("item_buff_attack_10_4h"), items - 1);
  EXPECT_EQ(Has("resource_diamond"), diamonds - 200);
  EXPECT_EQ(Own<db::CityExt>().city_buff.size(), 2u);
}

class BeginnerTest : public ServerTest {
 protected:
  BeginnerTest() : ServerTest(Account::New) {}
};

TEST_F(BeginnerTest, ABeginnerIsSafeUntilHisStrongholdHasGrown) {
  EXPECT_NE(Own<db::City>().peace_shield_job_id, 0);
  const auto growTo = [&](int64_t level) {
    With([&](Call& call) {
      // Changing the level does nothing for the shield by itself; the reported deed is what makes
      // the server look again. Level 6 still keeps the shield, and level 7 ends it.
      call.Edit(*BestBuilding(call, "stronghold")).level = level;
      Report(call, deed::Built, IdOf<table::Buildings>("stronghold_" + std::to_string(level)));
    });
  };
  growTo(6);
  EXPECT_NE(Own<db::City>().peace_shield_job_id, 0);
  growTo(7);
  EXPECT_EQ(Own<db::City>().peace_shield_job_id, 0);
}

}  // namespace server
