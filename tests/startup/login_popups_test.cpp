// The windows that greet the player, the offers behind them, and coming back from the background.
#include "game/startup/login_popups.h"

#include "data/db/city.h"
#include "data/db/city_tile.h"
#include "data/db/user_info.h"
#include "engine/platform/app_events.h"
#include "framework/core/server_time.h"
#include "game/base/activity_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/preference_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/activity/center/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/startup/login_popup_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "sdk/device/pl_editor_impl.h"
#include "sdk/pl_internal.h"
#include "support/game_fixture.h"
#include "util/format/player_prefs_ex.h"
#include "util/platform/deep_link_util.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Starts the game, brings the player into the city and checks which windows greet him. Some tests
// ask LoginPopups::Evaluate what is due, others let LoginPopupModule open the windows and watch
// their order. State comes in as delivered server answers, as player records changed in place and
// as stored preferences, so a test first clears what the arrival left behind and then sets its own
// reason for a window. The last tests leave the foreground and check what a long absence or a lost
// connection does.
class LoginPopupsTest : public GameTest {
 protected:
  LoginPopupsTest() {
    // Times is the purchase limit that the shop tests count against: "once" is sold out at
    // pay_times 1, while -1 sets no limit. The groups' InternalIds 11 and 12 are the numbers by
    // which a package is later looked up.
    Pack("GameAssets/Config/iap_package.json",
         R"([{"InternalId": 1, "Id": "once", "Times": 1}, {"InternalId": 2, "Id": "always", "Times": -1}])");
    Pack("GameAssets/Config/iap_package_group.json",
         R"([{"InternalId": 11, "Id": "g1"}, {"InternalId": 12, "Id": "g2"}])");
  }

  /// The first greeting of the day is the sign-in.
  bool ArriveAndCloseGreeting() {
    // The order matters: the sign-in can be closed only after it has opened, and a failure at any
    // step ends the chain and reaches the caller's ASSERT_TRUE.
    return StartAndArrive() && RunUntilOpen(UINameConstant::DailySigninUIMediator) &&
           UIManager::Instance().Close(UINameConstant::DailySigninUIMediator);
  }

  bool ArriveWithNothingDue() {
    // Each line below takes away one reason for a window; the final check makes sure that none is
    // left, so that whatever a test finds due later comes from its own changes.
    if (!ArriveAndCloseGreeting()) {
      return false;
    }
    // A test that wants the account binding guide deletes this key again and raises the wall to
    // level 5.
    PlayerPrefsEx::SetIntByUid("binding_guide", 1);
    SignIn(1);
    Deliver("Activity:GetList", "[]");
    PlayerPrefsEx::SetLongByUid(ActivityConstant::LAST_SHOW_GOLD_EVENT, 0);
    return Due().empty();
  }

  // Evaluating has an effect of its own: a gold event that was returned once is not returned
  // again. A test that needs a popup's parameter must therefore keep the result instead of calling
  // this first.
  static std::vector<std::string> Due() {
    std::vector<std::string> names;
    for (const auto& popup : LoginPopups::Evaluate()) {
      names.push_back(popup.uiName);
    }
    return names;
  }

  static int64_t Now() { return ServerTime::Now(); }
  // With status 1 the sign-in is not due; with 0 or 2 it is. The doubled braces are literal ones
  // for Format, and {0} takes the status.
  static void SignIn(int status) {
    Deliver("Player:GetSignIn",
            Format(R"({{"day_1": 1, "day_2": 2, "day_3": 3, "day_4": 4, "day_5": 5, "day_6": 6,
                                            "day_7": 7, "sign_in_day_num": 2, "status": {0}}})",
                   status));
  }
  // Takes one or more Package texts, already joined by commas. The answer holds nothing but the
  // package list, which matters because the shop treats a missing list and a missing lottery
  // differently.
  static void Offer(const std::string& packages) {
    Deliver("Player:GetIapPackages", R"({"package": [)" + packages + "]}");
  }
  // An endTime of 0 means that the package does not end, whereas 1000 is a moment long past.
  static std::string Package(const char* package, const char* group, int priority, int payTimes = 0,
                             int endTime = 0) {
    return Json::Object({{"s_iap_package", package},
                         {"s_iap_package_group", group},
                         {"display_priority", priority},
                         {"pay_times", payTimes},
                         {"end_time", endTime}})
        .Write();
  }
};

TEST_F(LoginPopupsTest, OnlyTheFirstPieceOfNewsIsDue) {
  ASSERT_TRUE(ArriveWithNothingDue());
  Offer(Package("always", "g1", 1));
  EXPECT_THAT(Due(), ElementsAre(UINameConstant::IAPRecommendUIMediator));

  // With {0} 100 seconds ago, {1} in 10000 and {2} in 20000 seconds, the Knight event runs but is
  // no gold event, the first GoldEvent has yet to start, and only the one with group 5 is running.
  // It goes before the shop offer, which is still there.
  Deliver("Activity:GetList", Format(R"([{{"event_name": "Knight", "start_time": {0}, "end_time": {1}}},
                                         {{"event_name": "GoldEvent", "start_time": {1}, "end_time": {2}}},
                                         {{"event_name": "GoldEvent", "start_time": {0}, "end_time": {1}, "i_activity_group": 5}}])",
                                     Now() - 100, Now() + 10000, Now() + 20000));
  const auto gold = LoginPopups::Evaluate();
  ASSERT_EQ(gold.size(), 1u);
  EXPECT_EQ(dynamic_cast<ActivityGuideParameter&>(*gold[0].uiParam).activityData->i_activity_group, 5);
  EXPECT_THAT(Due(), ElementsAre(UINameConstant::IAPRecommendUIMediator))
      << "each gold event is introduced once";

  // From here on the earlier reasons stay in place, so each expectation also shows the rank: the
  // sign-in goes before the offer, and the compensation before the sign-in.
  SignIn(2);
  EXPECT_THAT(Due(), ElementsAre(UINameConstant::DailySigninUIMediator));
  Deliver("need_start_wounded_task", "null");
  EXPECT_THAT(Due(), ElementsAre(UINameConstant::WoundedCompensationUIMediator));
  ModuleRefer::PlayerModule().City()->clear_away = 1;
  PlayerPrefsEx::DeleteKeyByUid("binding_guide");
  ModuleRefer::PlayerModule().Wall()->level = 5;
  // The message box does not use up the place for news: the binding guide stands beside it, while
  // the sign-in and the offer still wait.
  EXPECT_THAT(Due(),
              ElementsAre(UINameConstant::MessageBoxOneMediator, UINameConstant::AccountBindGuideUIMediator));
}

TEST_F(LoginPopupsTest, ABeginnerGetsNoOfferAndANewPlaceUnasked) {
  ASSERT_TRUE(ArriveWithNothingDue());
  Offer(Package("always", "g1", 1));
  // At this stronghold level the offer is held back, and clear_away leads to a City:Replace
  // request instead of the message box seen in the test before.
  ModuleRefer::PlayerModule().Stronghold()->level = 1;
  ModuleRefer::PlayerModule().City()->clear_away = 1;
  EXPECT_THAT(Due(), IsEmpty());
  EXPECT_TRUE(RunUntil([this] { return Carried("City:Replace") == 1; }));
}

TEST_F(LoginPopupsTest, TheRecommendationStaysWhileItCanBeBought) {
  ASSERT_TRUE(ArriveWithNothingDue());
  IAPModule& shop = ModuleRefer::IAPModule();
  // The first package is sold out, with 1 purchase of 1, and the second has no entry in the
  // configuration. Of the two that stay, g2 with priority 1 is recommended before g1 with priority
  // 3, so the lower number wins. Nine purchases don't matter to a package without a limit.
  Offer(Package("once", "g1", 0, 1) + "," + Package("unknown", "g1", 0) + "," +
        Package("always", "g1", 3, 9) + "," + Package("once", "g2", 1));
  ASSERT_EQ(shop.PackageList->size(), 2u) << "without what is sold out or unknown";
  EXPECT_EQ(shop.GetRecommondPackageData()->s_iap_package_group, "g2");
  EXPECT_EQ(shop.GetIapPackageForBuy(11)->pay_times, 9);

  // By priority alone g1 would win now, with 0 against 1, but a group already recommended is kept
  // as long as it can be bought.
  Offer(Package("always", "g1", 0) + "," + Package("always", "g2", 1));
  EXPECT_EQ(shop.GetRecommondPackageData()->s_iap_package_group, "g2") << "it follows its group";
  // This answer has no "package" entry, so the two packages from before remain. The choice is made
  // afresh all the same, and now priority 0 puts g1 first.
  Deliver("Player:GetIapPackages",
          R"({"gold": [{"s_iap_gold_package": "pile"}], "diy_lottery": {"i_group": 4}})");
  EXPECT_EQ(shop.GetRecommondPackageData()->s_iap_package_group, "g1")
      << "drawn anew from the list that stays";
  EXPECT_EQ(shop.DiyLotteryInfo->i_group, 4);

  Offer(Package("always", "g1", 0, 0, 1000));
  EXPECT_EQ(shop.GetRecommondPackageData(), nullptr) << "it has ended";
  // The last answer named neither gold nor lottery: the gold list survives that, the lottery is
  // cleared.
  EXPECT_EQ(shop.DiamondList->size(), 1u);
  EXPECT_EQ(shop.DiyLotteryInfo, nullptr);
}

TEST_F(LoginPopupsTest, EachPopupWaitsForTheOneBefore) {
  ASSERT_TRUE(ArriveAndCloseGreeting());
  UseStandIn(UINameConstant::DailySigninUIMediator);
  UseStandIn(UINameConstant::AccountBindGuideUIMediator);
  PlayerPrefsEx::DeleteKeyByUid("binding_guide");
  int ends = 0;
  EventManager::Instance().AddListener("tutologinend", [&ends](const IEvent&) { ++ends; });
  SignIn(0);
  ModuleRefer::PlayerModule().Wall()->level = 5;
  // The arrival has already used up the one greeting, so this call opens nothing although two
  // windows are due. ShowAgain below is what gets past that.
  ModuleRefer::LoginPopupModule().StartLoginPopup();
  Pass(1);
  EXPECT_FALSE(IsOpen(UINameConstant::DailySigninUIMediator)) << "only the first entry into the city greets";

  ModuleRefer::LoginPopupModule().ShowAgain();
  ASSERT_TRUE(RunUntilOpen(UINameConstant::DailySigninUIMediator));
  Pass(1);
  EXPECT_FALSE(IsOpen(UINameConstant::AccountBindGuideUIMediator));
  UIManager::Instance().Close(UINameConstant::DailySigninUIMediator);
  ASSERT_TRUE(RunUntilOpen(UINameConstant::AccountBindGuideUIMediator));
  // The end is announced after the last window has closed, not between two of them.
  EXPECT_EQ(ends, 0);
  UIManager::Instance().Close(UINameConstant::AccountBindGuideUIMediator);
  Pass(1);
  EXPECT_EQ(ends, 1);
}

TEST_F(LoginPopupsTest, AnOfferThatComesBehindTheLoadingScreenFollowsTheFirstGreeting) {
  constexpr const char* Cover = UINameConstant::AccountBindGuideUIMediator;
  constexpr const char* Greeting = UINameConstant::DailySigninUIMediator;
  // Within this test the name hides the fixture's Offer method.
  constexpr const char* Offer = UINameConstant::RecommendLevelGiftIapUIMediator;
  ASSERT_TRUE(ArriveAndCloseGreeting());
  for (const char* window : {Cover, Greeting, Offer}) {
    UseStandIn(window);
  }
  SignIn(0);
  // Both requests have to be made while this window is open. It stands in for the loading screen,
  // and closing it lets the greeting through first.
  UIManager::Instance().Open(Cover);
  ModuleRefer::LoginPopupModule().ShowAgain();
  ModuleRefer::GamePopupModule().ShowGamePopup(Offer);
  UIManager::Instance().Close(Cover);
  ASSERT_TRUE(RunUntilOpen(Greeting));
  EXPECT_FALSE(IsOpen(Offer));
  UIManager::Instance().Close(Greeting);
  EXPECT_TRUE(RunUntilOpen(Offer));
}

TEST_F(LoginPopupsTest, WhoHasNotificationsOffIsRemindedOnceAWeek) {
  struct SilentDevice : PLEditorImpl {
    bool isNotificationEnable() override { return false; }
  };
  ASSERT_TRUE(ArriveWithNothingDue());
  PLInternal::Use(std::make_shared<SilentDevice>());
  ModuleRefer::PlayerModule().UserInfo()->level = 30;
  const auto dueAfter = [](int64_t days) {
    // The time of the last reminder is set back by whole days. Six days, 518400 seconds, are too
    // few; exactly seven, 604800 seconds, are enough.
    PlayerPrefsEx::SetLong(AccountConstant::SYSTEM_NOTIFICATION_SETTING, Now() - days * 86400);
    return Due();
  };
  EXPECT_THAT(dueAfter(6), IsEmpty());
  EXPECT_THAT(dueAfter(7), ElementsAre(UINameConstant::MessageBoxTwoMediator));
}

TEST_F(LoginPopupsTest, ADeepLinkTakesTheGreetingsPlace) {
  StartGame();
  UseStandIn(UINameConstant::ActivityCenterTableUIMediator);
  UseStandIn(UINameConstant::AccountBindGuideUIMediator);
  // The link arrives before the city does, so it has to be kept until then. Its goto part picks
  // the window, and its code is sent to the server for exchange.
  PLInternal::receiveDeepLinkMessage("pellorantav://open?goto=event_center&code=A1");
  const auto exchanges = CountAnswers("Player:ExchangeDeepLink");
  ASSERT_TRUE(RunUntil(&HasArrived));
  EXPECT_TRUE(IsOpen(UINameConstant::ActivityCenterTableUIMediator));
  EXPECT_FALSE(IsOpen(UINameConstant::AccountBindGuideUIMediator));
  Pass(1);
  EXPECT_GE(*exchanges, 1);
}

TEST_F(LoginPopupsTest, ALongTimeInTheBackgroundRestartsTheGame) {
  ASSERT_TRUE(StartAndArrive());
  const auto stayAway = [](int64_t seconds) {
    engine::AppEvents::Focus()(false);
    // Now counts in seconds and SetServerTime takes milliseconds. The clock moves between losing
    // and regaining focus, so the whole span counts as absence: 1700 seconds are tolerated, 1801
    // are not.
    ServerTime::Instance().SetServerTime((Now() + seconds) * 1000);
    engine::AppEvents::Focus()(true);
    engine::Step(0);
  };
  stayAway(1700);
  EXPECT_TRUE(IsIn<CityState>());
  stayAway(1801);
  EXPECT_FALSE(IsIn<CityState>());
}

TEST_F(LoginPopupsTest, AConnectionLostInTheBackgroundBlocksUntilItIsBack) {
  ASSERT_TRUE(ArriveWithNothingDue());
  ASSERT_TRUE(RunUntil([] { return ModuleRefer::LoginPopupModule().IsReady(); }));
  UseStandIn(UINameConstant::DailySigninUIMediator);
  SignIn(0);
  // The assertions in here end just this lambda, not the test that calls it, so the expectations
  // after each call still run.
  const auto loseConnection = [this] {
    engine::AppEvents::Focus()(false);
    server.Ask("/control/gate", R"({"action": "drop", "uid": 5001})");
    ASSERT_TRUE(RunUntilOpen(UINameConstant::ReconnectionUIMediator));
    ASSERT_TRUE(RunUntil([] { return !IsOpen(UINameConstant::ReconnectionUIMediator); }));
    Pass(1);
  };
  UIManager::Instance().Open("MailComposeUIMediator");
  loseConnection();
  EXPECT_FALSE(IsOpen("MailComposeUIMediator"));
  EXPECT_TRUE(IsOpen(UINameConstant::DailySigninUIMediator));

  UIManager::Instance().Close(UINameConstant::DailySigninUIMediator);
  UIManager::Instance().Open("MailComposeUIMediator");
  // Typed text makes the difference to the first round, where the empty letter was closed and the
  // greeting took its place.
  player.Type("MailComposeUIMediator/p_comp_text_input_field_content", "Dear Merlin");
  loseConnection();
  EXPECT_TRUE(IsOpen("MailComposeUIMediator")) << "the letter would be gone";
  EXPECT_FALSE(IsOpen(UINameConstant::DailySigninUIMediator)) << "it would cover the letter";
  player.TapAt({8, 360});
  EXPECT_TRUE(IsOpen("MailComposeUIMediator")) << "that puts a phone's keyboard away";
  // The greeting was put off, not dropped: it opens once the letter is gone.
  UIManager::Instance().Close("MailComposeUIMediator");
  Pass(1);
  EXPECT_TRUE(IsOpen(UINameConstant::DailySigninUIMediator));
}

}  // namespace
