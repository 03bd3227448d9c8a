// What the daily modules work out from tables and answers, without the game.
#include <gmock/gmock.h>

#include "data/config/config_refer.h"
#include "data/config/daily_reward.h"
#include "data/db/db_refer.h"
#include "framework/core/server_time.h"
#include "framework/service/config_manager.h"
#include "framework/service/database_manager.h"
#include "framework/service/service_manager.h"
#include "game/base/module_refer.h"
#include "game/features/daily/lottery/diy_lottery_module.h"
#include "game/features/daily/packages/daily_package_module.h"
#include "game/features/daily/tasks/daily_activity_module.h"
#include "game/features/player/player_module.h"
#include "support/tables_folder.h"

class DailyRules : public testing::Test {
 protected:
  DailyRules() {
    tables.WriteAllEmpty();
    tables.Write("daily_reward", R"([{"InternalId": 1, "Id": "chest", "ReqScore": 20,
        "ItemReward": [{"i_id": 9, "num": 100}, {"i_id": 7, "num": 5}, {"i_id": 9, "num": 3}, {"i_id": 8, "num": 4}]}])");
    tables.Write("daily_reward_level_ratio", R"([{"InternalId": 1, "Id": "ratio", "DailyRewardId": 1,
        "StrongholdLevel": 1, "ItemRatio": [0.29, 0.1, 0.5]}])");
    tables.Write("iap_daily_recharge",
                 R"([{"InternalId": 1, "Id": "a", "BuyNum": 3}, {"InternalId": 2, "Id": "b", "BuyNum": 1}])");
    ConfigManager::Instance().Initialize(nullptr);
    DatabaseManager::Instance().Initialize(nullptr);
    DatabaseRegister::RegisterAllDatabase();
    ModuleManager::Instance().Initialize(nullptr);
    ModuleRefer::PlayerModule().SetUid(5001);
  }
  ~DailyRules() override {
    ModuleManager::Instance().Release();
    EventManager::Instance().Reset();
    DBRefer::Reset();
    DatabaseManager::Instance().Release();
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
  }

  static void Answer(const char* name, const char* payload, bool result = true) {
    ServiceManager::Instance().DispatchCallback(name, result, ServiceResponse(nullptr, Json::Parse(payload)));
  }

  TablesFolder tables;
};

TEST_F(DailyRules, AChestsRewardsAreScaledInSinglePrecisionAndAddedUp) {
  const auto& chest = *ConfigRefer::DailyRewardConfig().Find(1);
  EXPECT_EQ(ModuleRefer::DailyActivityModule().GetRewardItems(chest), (Amounts{{8, 4}, {9, 29 + 1}}))
      << "0.5 of item 7 is none, and item 8 has no ratio";
}

TEST_F(DailyRules, PackagesThatWereBoughtTooOftenDontCountAgainstTheOthers) {
  DailyPackageModule& packages = ModuleRefer::DailyPackageModule();
  Answer("DailyIap:GetTodayPayment", R"({"iap_info": {"1": 1, "2": 4, "77": 0}, "endtime": 900})");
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
  lottery.EnterLotteryUI();
}
