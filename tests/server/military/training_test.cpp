// Training, collecting and dismissing troops.
#include "server/db/city_ext.h"
#include "server/db/user_info_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/benefits.h"
#include "server/op/city.h"
#include "server/table/benefits.h"
#include "server/table/unit_stats.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Gives a city's barracks their orders and checks what each costs and brings: training,
// collecting, cancelling and dismissing troops. An order that isn't instant is paid for at once
// and keeps its slot busy; its troops join the city only when they are collected, after the clock
// has been skipped to the end. Members are initialised in the order of their declaration, so the
// recruit and the barracks must stay above the order for a hundred, which is built from them.
class Training : public ServerTest {
 protected:
  const table::UnitStats& recruit = Row<table::UnitStats>("infantry_t1");
  const int64_t barracks = SlotOf("barracks");
  const op::CityTrainTroop hundred{.i_troop = recruit.InternalId, .count = 100, .i_slot = barracks};
  const int64_t energyEach = recruit.TrainingResource.Get(GoodsId("resource_energy"));

  int64_t Recruits() { return Own<db::CityExt>().city_troop.Get(recruit.InternalId); }
};

TEST_F(Training, ABatchIsPaidForTakesItsTimeAndWaitsToBeCollected) {
  const int64_t energy = Has("resource_energy");
  const int64_t reservists = Has("resource_reservist");
  const int64_t recruits = Recruits();
  const int64_t power = Own<db::UserInfoExt>().battle_power;
  Do(hundred);
  EXPECT_EQ(Has("resource_energy"), energy - 100 * energyEach);
  EXPECT_EQ(Has("resource_reservist"), reservists - 100);
  EXPECT_TRUE(IsRefused(hundred, refusal::Busy));

  // The two skips meet the end exactly: one tick before it there is nothing to collect, and at it
  // the batch is ready but not yet counted among the troops.
  Skip(100 * recruit.TrainingTime - 1);
  EXPECT_TRUE(IsRefused(op::CityCollectTroop{barracks}, "There is nothing to collect."));
  Skip(1);
  EXPECT_EQ(Recruits(), recruits);
  Do(op::CityCollectTroop{barracks});
  EXPECT_EQ(Recruits(), recruits + 100);
  EXPECT_EQ(Own<db::UserInfoExt>().battle_power, power + 100 * recruit.BattlePower);
  EXPECT_TRUE(IsRefused(op::CityCollectTroop{barracks}, "There is nothing to collect."));
}

TEST_F(Training, WhatCannotBeTrainedIsRefused) {
  const int64_t id = recruit.InternalId;
  // Each order breaks one rule and must get the refusal of that rule. The third is instant but
  // offers no diamonds; the last two name a slot of the wrong building and a troop not yet
  // unlocked.
  const std::pair<op::CityTrainTroop, Refusal> cases[] = {
      {{.i_troop = id, .count = 10'000'000, .i_slot = barracks, .instant = true}, refusal::TooMany},
      {{.i_troop = id, .count = 0, .i_slot = barracks}, refusal::BadArgument},
      {{.i_troop = id, .count = 100, .i_slot = barracks, .instant = true}, refusal::OfferTooLow},
      {{.i_troop = 424242, .count = 1, .i_slot = barracks}, refusal::NotFound},
      {{.i_troop = id, .count = 1, .i_slot = SlotOf("stables")}, refusal::NotAllowed},
      {{.i_troop = GoodsId("infantry_t6"), .count = 1, .i_slot = barracks}, refusal::Locked},
  };
  for (const auto& [order, refusal] : cases) {
    EXPECT_TRUE(IsRefused(order, refusal));
  }
}

TEST_F(Training, DiamondsPayForTheWaitAndWhatIsLackingAndNoMore) {
  TakeAll("resource_energy");
  EXPECT_TRUE(IsRefused(hundred, refusal::LackOfResources));
  const int64_t diamonds = Has("resource_diamond");
  const int64_t recruits = Recruits();
  const int64_t price = 20 + 3;  // 20 minutes, and 3 000 energy
  // It offers 50 more than the price, and only the price may be taken.
  Do(op::CityTrainTroop{.i_troop = recruit.InternalId,
                        .count = 100,
                        .i_slot = barracks,
                        .diamond = price + 50,
                        .instant = true});
  EXPECT_EQ(Has("resource_diamond"), diamonds - price);
  EXPECT_EQ(Has("resource_energy"), 0);
  EXPECT_EQ(Recruits(), recruits + 100);
}

TEST_F(Training, BenefitsShortenIt) {
  With([](Call& call) { SetBenefits(call, "talent", {{IdOf<table::Benefits>("training_speed"), 0.25}}); });
  Do(hundred);
  const auto job = Own<db::UserJob>(Own<db::CityTile>(barracks).task_job_id);
  // The benefit raises the speed and doesn't cut the time by a quarter: 100 / 1.25 = 80 training
  // times, not 75.
  EXPECT_EQ(job.time_end - Now(), 80 * recruit.TrainingTime);
}

TEST_F(Training, CancellingGivesHalfBackAndNoTroops) {
  const int64_t energy = Has("resource_energy");
  Do(hundred);
  Do(op::CityCancelTrain{barracks});
  EXPECT_EQ(Has("resource_energy"), energy - 50 * energyEach);
  // An hour is longer than the 20 minutes of the batch, so a job that had outlived its cancelling
  // would be ready by now.
  Skip(Hour);
  EXPECT_TRUE(IsRefused(op::CityCollectTroop{barracks}, "There is nothing to collect."));
  Do(hundred);
}

TEST_F(Training, OnlyThoseInTheCityCanBeDismissed) {
  EXPECT_TRUE(IsRefused(op::CityDismissTroop{{{recruit.InternalId, Recruits() + 1}}}, refusal::LackOfTroops));
  // An unknown troop is refused even with a count of 0.
  EXPECT_TRUE(IsRefused(op::CityDismissTroop{{{recruit.InternalId, 1}, {424242, 0}}}, refusal::NotFound));
  Do(op::CityDismissTroop{{{recruit.InternalId, Recruits() - 1}}});
  EXPECT_EQ(Recruits(), 1);
  EXPECT_EQ(Own<db::CityExt>().total_troop.Get(recruit.InternalId), 1);
}

}  // namespace
}  // namespace server
