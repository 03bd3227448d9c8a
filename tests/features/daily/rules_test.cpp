// What the daily modules work out from tables and answers, without the game.
#include <gmock/gmock.h>

#include "data/config/daily_reward.h"
#include "framework/core/server_time.h"
#include "game/features/daily/lottery/diy_lottery_module.h"
#include "game/features/daily/packages/daily_package_module.h"
#include "game/features/daily/tasks/daily_activity_module.h"
#include "support/rules_test.h"

// Feeds modules with small tables and server answers and checks what they work out, with no
// windows or taps involved. The constructor hands the tables to RulesTest as JSON rows; a test
// then passes an answer to a module and asks it for the result. The expected numbers depend on
// these shared rows, so a changed row can break several tests.
class DailyRules : public RulesTest {
 protected:
  DailyRules()
      : RulesTest(
            {{"daily_reward", R"([{"InternalId": 1, "Id": "chest", "ReqScore": 20,
        "ItemReward": [{"i_id": 9, "num": 100}, {"i_id": 7, "num": 5}, {"i_id": 9, "num": 3}, {"i_id": 8, "num": 4}]}])"},
             {"daily_reward_level_ratio", R"([{"InternalId": 1, "Id": "ratio", "DailyRewardId": 1,
        "StrongholdLevel": 1, "ItemRatio": [0.29, 0.1, 0.5]}])"},
             {"iap_daily_recharge",
              R"([{"InternalId": 1, "Id": "a", "BuyNum": 3}, {"InternalId": 2, "Id": "b", "BuyNum": 1}])"}}) {
  }
};

TEST_F(DailyRules, AChestsRewardsAreScaledInSinglePrecisionAndAddedUp) {
  const auto& chest = *ConfigRefer::DailyRewardConfig().Find(1);
  // Item 9 gets 100 * 0.29 and 3 * 0.5, each cut to a whole number before they are added: 29 + 1.
  // In double precision the first product is just below 29 and would give 28. Item 8 keeps its 4.
  EXPECT_EQ(ModuleRefer::DailyActivityModule().GetRewardItems(chest), (Amounts{{8, 4}, {9, 29 + 1}}))
      << "0.5 of item 7 is none, and item 8 has no ratio";
}

TEST_F(DailyRules, PackagesThatWereBoughtTooOftenDontCountAgainstTheOthers) {
  DailyPackageModule& packages = ModuleRefer::DailyPackageModule();
  Answer("DailyIap:GetTodayPayment", R"({"iap_info": {"1": 1, "2": 4, "77": 0}, "endtime": 900})");
  // Package 1 has 3 - 1 = 2 left. Package 2 was bought 4 times out of 1 and counts as 0, not as
  // -3, and 77 has no row in the table.
  EXPECT_EQ(packages.LeftPackages(), 2);
  EXPECT_EQ(packages.RefreshTime(), 900);
  Answer("DailyIap:GetTodayPayment", R"({"is_close": 1})", false);
  EXPECT_TRUE(packages.IsClose());
}

TEST_F(DailyRules, ALotteryThatIsPausedHasNoStateAndAnswersAllTheSame) {
  DiyLotteryModule& lottery = ModuleRefer::DiyLotteryModule();
  Answer("DiyLottery:GetInfo",
         R"({"main_list": [1, 2, 3, 4, 5, 6, 7, 8, 9], "open_list": [{"index": 2, "i_main": 5}],
                                  "free_reward": {"buy_diamond": {"amount": 9, "num": 4}}})");
  EXPECT_TRUE(lottery.IsCreateDone());
  EXPECT_FALSE(lottery.IsRafffleDone());
  EXPECT_TRUE(lottery.HasGetMoreNotification());

  Answer("diy_lottery", R"({"status": 3})");
  EXPECT_NE(lottery.Info(), nullptr) << "an unknown status drops nothing";
  Answer("diy_lottery", R"({"status": 2})");
  EXPECT_EQ(lottery.State(), DiyLotteryActivityState::DIY_PAUSE);
  EXPECT_FALSE(lottery.IsCreateDone());
  EXPECT_FALSE(lottery.HasGetMoreNotification());
  EXPECT_EQ(lottery.GetCurrencyValue(), 0);
  // Nothing is checked afterwards: the call only has to return while the lottery is paused.
  lottery.EnterLotteryUI();
}
