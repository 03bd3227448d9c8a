// The hospital.
#include "server/features/buildings/healing.h"
#include "server/features/alliance/alliances.h"

#include "server/db/city_ext.h"
#include "server/op/city.h"
#include "server/table/building_type.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// These tests send wounded soldiers and damaged resources through the city's repair buildings and
// read the result from the stored city. Each test starts from the fixture's seeded state, sends
// operations for the current player, and lets Skip move the clock so that timed work can finish.
// The rule behind most refusals is that units under treatment stay in the total but can't be
// dismissed. Paying with diamonds does the same work at once, and the price passed along is an
// upper limit.
class Healing : public SeasonedServerTest {
 protected:
  const int64_t hospital = SlotOf("hospital");
  const int64_t spearman = GoodsId("infantry_t2");
  // A copy taken before the test body runs, so later changes to the city can be measured against
  // it.
  const db::CityExt before = Own<db::CityExt>();

  int64_t Wounded() { return Own<db::CityExt>().hospital_troop.Get(spearman).total; }
};

// Of the 120 wounded, 100 go into treatment, which leaves 20 free to dismiss. That is why 21 is
// refused as Busy and 5 is accepted. After the hour, 120 - 100 - 5 = 15 still lie there, and the
// total army has shrunk by the 5 dismissed alone.
TEST_F(Healing, TheHealedReturnAndTheOthersWait) {
  ASSERT_EQ(Wounded(), 120);
  EXPECT_TRUE(IsRefused(op::CityHealTroop{hospital, {{spearman, 121}}}, refusal::TooMany));
  Do(op::CityHealTroop{hospital, {{spearman, 100}}});
  EXPECT_TRUE(IsRefused(op::CityDismissHospitalTroop{{{spearman, 21}}}, refusal::Busy));
  Do(op::CityDismissHospitalTroop{{{spearman, 5}}});
  Skip(Hour);
  EXPECT_EQ(Wounded(), 15);
  EXPECT_EQ(Own<db::CityExt>().city_troop.Get(spearman), before.city_troop.Get(spearman) + 100);
  EXPECT_EQ(Own<db::CityExt>().total_troop.Get(spearman), before.total_troop.Get(spearman) - 5);
}

TEST_F(Healing, AfterCancellingAllCanBeHealedAtOnceForDiamonds) {
  Do(op::CityHealTroop{hospital, {{spearman, 100}}});
  Do(op::CityCancelHealing{hospital});
  EXPECT_TRUE(IsRefused(op::CityCancelHealing{hospital}, "This work is over already."));
  const int64_t diamonds = Has("resource_diamond");
  // 120 soldiers at 12 seconds are 1440 seconds, so 24 diamonds come to one for each minute.
  constexpr int64_t Price = 24;  // 12 seconds each
  EXPECT_TRUE(
      IsRefused(op::CityHealTroopInstant{hospital, {{spearman, 120}}, Price - 1}, refusal::OfferTooLow));
  Do(op::CityHealTroopInstant{hospital, {{spearman, 120}}, Price});
  EXPECT_EQ(Wounded(), 0);
  EXPECT_EQ(Has("resource_diamond"), diamonds - Price);
}

TEST_F(Healing, TheLastHospitalStaysWhileSomebodyLiesInIt) {
  const op::CityTransformBuild change{hospital, IdOf<table::BuildingType>("house")};
  EXPECT_TRUE(IsRefused(change, "Your last hospital is needed: heal or dismiss the wounded first."));
  // Both kinds must be healed, since one soldier left in bed would keep the building from being
  // changed. The 1000 is far above the price.
  Do(op::CityHealTroopInstant{hospital, {{spearman, 120}, {GoodsId("ranged_t1"), 80}}, 1000});
  Do(change);
}

TEST_F(Healing, ThoseWithoutABedAreNotAdmitted) {
  With([](Call& call) { Dismiss(call); });  // whose alliance may have a hospital, too
  const Amounts left = Ask([&](Call& call) { return AdmitWounded(call, {{spearman, 1'000'000}}); });
  EXPECT_GT(left.Get(spearman), 0);
  // Nobody may vanish: the 120 who lay there before and the million newcomers are either in bed or
  // handed back.
  EXPECT_EQ(Wounded() + left.Get(spearman), 1'000'120);
}

TEST_F(Healing, TheBestSoldiersAreTheFirstToFindABed) {
  With([](Call& call) { Dismiss(call); });
  const int64_t veteran = GoodsId("infantry_t5");
  const Amounts left = Ask([&](Call& call) {
    // The spearmen alone exceed the free beds, so the veterans find room just because they are
    // served first.
    return AdmitWounded(call, {{spearman, 1'000'000}, {veteran, 100}});
  });
  EXPECT_EQ(left.Get(veteran), 0);
  EXPECT_EQ(Own<db::CityExt>().hospital_troop.Get(veteran).total, 100);
}

TEST_F(Healing, DamagedResourcesAreRepairedForTimeOrDiamondsOrGivenUp) {
  const int64_t centre = SlotOf("recycling_centre");
  const int64_t material = GoodsId("resource_material");
  const int64_t owned = Has("resource_material");
  const auto damaged = [&] { return Own<db::CityExt>().recycle_resource.Get(material); };

  // 4000 are damaged at first. With 3000 under repair, 1000 may still be discarded and 1001 may
  // not. Cancelling gives no material and leaves the 3000 damaged, which the diamonds then repair.
  Do(op::CityRepairResource{centre, {{material, 3000}}});
  EXPECT_TRUE(IsRefused(op::CityRepairResource{centre, {{material, 500}}}, refusal::Busy));
  EXPECT_TRUE(IsRefused(op::CityDiscardRecycleResource{{{material, 1001}}}, refusal::Busy));
  Do(op::CityDiscardRecycleResource{{{material, 1000}}});
  Do(op::CityCancelRepairing{centre});
  EXPECT_EQ(damaged().total, 3000);
  EXPECT_EQ(damaged().repairing, 0);
  EXPECT_EQ(Has("resource_material"), owned);

  const int64_t diamonds = Has("resource_diamond");
  Do(op::CityRepairResourceByDiamond{centre, {{material, 3000}}, 50});
  EXPECT_EQ(Has("resource_material"), owned + 3000);
  EXPECT_EQ(Has("resource_diamond"), diamonds - 2);  // a second each
  EXPECT_EQ(damaged().total, 0);
}

}  // namespace
}  // namespace server
