// Rewards that come back each day: credited once, and by the rules that the client shows.
#include "server/db/user_month_card.h"
#include "server/features/buildings/buildings.h"
#include "server/features/daily/tasks.h"
#include "server/features/economy/benefits.h"
#include "server/features/shop/orders.h"
#include "server/op/city_random_reward.h"
#include "server/op/daily_iap.h"
#include "server/op/daily_reward.h"
#include "server/op/item.h"
#include "server/op/month_card.h"
#include "server/op/player.h"
#include "server/rules/tables.h"
#include "server/table/benefits.h"
#include "server/table/daily_reward.h"
#include "server/table/iap_daily_recharge.h"
#include "server/table/iap_month_card_main.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

// Daily rewards are claimed, refused and claimed again after Skip has moved the clock past
// midnight or past a waiting time. Purchases take two steps: an operation creates the order, and
// Pay delivers it as a completed payment, which may come late or twice. Most tests note an amount
// first and check the difference, since the seeded player already owns things and has already
// earned points.
class DailyTest : public SeasonedServerTest {
 protected:
  void Pay(const Json& order) {
    // The order is fetched again by its id on each call, so paying twice meets the state which the
    // first delivery left behind.
    With([&](Call& call) { DeliverOrder(call, call.Get<db::GameOrder>(order["order_id"].AsText())); });
  }
  int64_t Points() {
    return Ask([](Call& call) { return DailyPoints(call); });
  }
};

TEST_F(DailyTest, DeedsEarnPointsUpToTheirLimitAndAreForgottenAtMidnight) {
  const int64_t before = Points();
  With([](Call& call) {
    Report(call, deed::Trained, 1, 49);
    // Neither report is a multiple of 50, but together they make 101, which is two full steps.
    // Progress is therefore summed before it is divided.
    Report(call, deed::Trained, 1, 52);
  });
  EXPECT_EQ(Points(), before + 10) << "two steps of 50 soldiers, 5 points each";
  With([](Call& call) { Report(call, deed::Trained, 1, 100000); });
  // 100,000 more soldiers add just 10 points, because this deed stops at 20 a day.
  EXPECT_EQ(Points(), before + 20);
  Skip(Day);
  EXPECT_EQ(Points(), 0);
}

TEST_F(DailyTest, AChestOpensOnceADayAndGrowsWithTheStronghold) {
  const op::DailyRewardOpenChest first{IdOf<table::DailyReward>("daily_chest_1")};
  const int64_t before = Has("item_building_speedup_5m");
  const int64_t level = Ask([](Call& call) { return StrongholdLevel(call); });
  Do(first);
  // The amount is cut down to a whole number. At level 12, for example, (1 + 1.2) * 4 = 8.8 gives
  // 8 pieces.
  EXPECT_EQ(Has("item_building_speedup_5m") - before, static_cast<int64_t>((1 + 0.1 * double(level)) * 4));
  EXPECT_TRUE(IsRefused(first, refusal::AlreadyDone));
  EXPECT_TRUE(IsRefused(op::DailyRewardOpenChest{IdOf<table::DailyReward>("daily_chest_5")},
                        "You need more points for this chest."));
  Skip(Day);
  // The chest is closed again, but now because the points were reset overnight, and no longer
  // because it was opened.
  EXPECT_TRUE(IsRefused(first, "You need more points for this chest."));
}

TEST_F(DailyTest, EachDayOfTheCycleIsSignedOnceAndAnotherCycleFollows) {
  // The seeded player has signed two days already, so this loop completes a cycle of seven. After
  // the last Skip the number is back at 0 and nothing is signed.
  for (int day = 3; day <= 7; ++day) {
    Do(op::PlayerSignIn{});
    EXPECT_TRUE(IsRefused(op::PlayerSignIn{}, refusal::AlreadyDone));
    const Json state = Do(op::PlayerGetSignIn{});
    EXPECT_EQ(state["sign_in_day_num"].AsInt(), day);
    EXPECT_EQ(state["status"].AsInt(), 1);
    Skip(Day);
  }
  const Json state = Do(op::PlayerGetSignIn{});
  EXPECT_EQ(state["sign_in_day_num"].AsInt(), 0);
  EXPECT_EQ(state["status"].AsInt(), 0);
}

TEST_F(DailyTest, AMonthCardGivesARewardADayAndItsBenefitsUntilItEnds) {
  const int64_t card = IdOf<table::IapMonthCardMain>("month_card_1");
  const auto speed = [this] {
    return Ask([](Call& call) { return BenefitValue(call, IdOf<table::Benefits>("construction_speed")); });
  };
  const double before = speed();
  const Json order = Do(op::MonthCardSubmitOrder{.id = "month_card_7"});
  EXPECT_TRUE(IsRefused(op::MonthCardGainDailyReward{card}, refusal::NotFound)) << "it isn't paid yet";
  Pay(order);
  // A payment reported twice must count once: the card ends after 7 days, not 14.
  Pay(order);
  EXPECT_EQ(Own<db::UserMonthCard>(card).expiration_date, Now() + 7 * Day);
  EXPECT_DOUBLE_EQ(speed(), before + 0.1);

  Do(op::MonthCardGainDailyReward{card});
  EXPECT_TRUE(IsRefused(op::MonthCardGainDailyReward{card}, refusal::AlreadyDone));
  // A second order does extend the card. Its 7 days are added to the end of the first, so that it
  // now runs out 14 days from here.
  Pay(Do(op::MonthCardSubmitOrder{.id = "month_card_7"}));
  Skip(14 * Day);
  Do(op::MonthCardGainDailyReward{card});  // the last second counts
  Skip(1);
  EXPECT_DOUBLE_EQ(speed(), before);
  EXPECT_TRUE(IsRefused(op::MonthCardGainDailyReward{card}, "Your monthly card has run out."));
}

TEST_F(DailyTest, FourPackagesADayAreSoldUpToTheirLimit) {
  const Json offer = Do(op::DailyIapGetTodayPayment{});
  ASSERT_EQ(offer["iap_info"].Size(), 4);
  // The offer ends at a midnight, counted in whole days of server time.
  EXPECT_EQ(offer["endtime"].AsLong() % Day, 0);
  const int64_t first = std::stoll(std::string(offer["iap_info"].Members().begin()->Key()));
  const auto& package = Row<table::IapDailyRecharge>(first);

  const int64_t before = Has("item_diamond_100");
  for (int64_t count = 0; count < package.BuyNum; ++count) {
    // Every purchase needs an order of its own, and each adds one item_diamond_100. Once BuyNum is
    // reached, the package is sold out for the day.
    Pay(Do(op::DailyIapSubmitOrder{.id = package.Id}));
  }
  EXPECT_EQ(Has("item_diamond_100"), before + package.BuyNum);
  EXPECT_TRUE(IsRefused(op::DailyIapSubmitOrder{.id = package.Id}, refusal::AlreadyDone));
  Skip(Day);
  EXPECT_TRUE(IsRefused(op::DailyIapSubmitOrder{.id = package.Id}, "This package is no longer on offer."));
}

TEST_F(DailyTest, APaymentThatIsDaysLateTakesNothingFromTodaysPackages) {
  const op::DailyIapSubmitOrder ordering{.id = "daily_package_army_1"};
  while (IsRefused(ordering, "This package is no longer on offer.")) Skip(Day);
  const Json order = Do(ordering);
  // Two days later the package is on offer again. If the old order were booked on the day of its
  // payment, it would use up today's limit, and the next order would be refused.
  Skip(2 * Day);
  Pay(order);
  Pay(Do(ordering));
  EXPECT_TRUE(IsRefused(ordering, refusal::AlreadyDone));
}

TEST_F(DailyTest, AChoiceChestGivesOnlyWhatWasPicked) {
  const int64_t chest = GoodsId("item_chest_wishes");
  const std::vector<int64_t> wishes{GoodsId("item_training_speedup_1h"), GoodsId("item_energy_50k"),
                                    GoodsId("item_gold_50k")};
  const int64_t chests = Has("item_chest_wishes");
  // A choice must name three different rewards from the chest's own list. Two picks, a repeated
  // pick and a reward from elsewhere are each refused, and none of them costs a chest.
  EXPECT_TRUE(IsRefused(op::ItemUseItem{.i_item = chest, .amount = 1, .rewards = {wishes[0], wishes[1]}},
                        refusal::BadArgument));
  EXPECT_TRUE(
      IsRefused(op::ItemUseItem{.i_item = chest, .amount = 1, .rewards = {wishes[0], wishes[0], wishes[1]}},
                refusal::BadArgument));
  EXPECT_TRUE(IsRefused(
      op::ItemUseItem{
          .i_item = chest, .amount = 1, .rewards = {wishes[0], wishes[1], GoodsId("item_diamond_2000")}},
      refusal::BadArgument));
  EXPECT_EQ(Has("item_chest_wishes"), chests);

  const Json found = Do(op::ItemUseItem{.i_item = chest, .amount = 5, .rewards = wishes})["reward"];
  EXPECT_EQ(Has("item_chest_wishes"), chests - 5);
  // Five chests needn't bring all three wishes, so the test just asks that nothing else is found.
  for (const Json::Member& member : found.Members()) {
    EXPECT_EQ(std::ranges::count(wishes, std::stoll(std::string(member.Key()))), 1);
  }
}

TEST_F(DailyTest, TheFlyingRewardComesBackAfterItsTime) {
  // Energy and gold are added up because either of them may be the reward.
  const int64_t before = Has("resource_energy") + Has("resource_gold");
  Do(op::CityRandomRewardClaimReward{});
  EXPECT_GT(Has("resource_energy") + Has("resource_gold"), before);
  EXPECT_TRUE(IsRefused(op::CityRandomRewardClaimReward{}, refusal::NotReady));
  Skip(Hour);
  Do(op::CityRandomRewardClaimReward{});
}

}  // namespace
}  // namespace server
