// The shortcuts to shared windows in the running game: blockers, restart dialogs, the shop, links from
// outside.
#include "framework/assets/io_utils.h"
#include "framework/service/service_manager.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/iap/parameters.h"
#include "game/startup/settings/game_settings.h"
#include "game/ui/message_box_utils.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/shop_links.h"
#include "net/requests/player.h"
#include "sdk/pl_internal.h"
#include "support/game_in_city.h"
#include "util/platform/deep_link_util.h"

namespace {

namespace Names = UINameConstant;

using ShortcutsTest = GameInCity;

// The second call comes at 3 s and moves the end from 5 s to 8 s. So the window is still there at
// 7 s and gone at 9 s; had only the first call counted, it would have closed before the first
// check.
TEST_F(ShortcutsTest, ABlockerLastsFromItsLastCall) {
  Utils::ShowBlocker(5);
  Pass(3);
  Utils::ShowBlocker(5);
  Pass(4);
  EXPECT_TRUE(IsOpen(Names::NormalBlockUIMediator));
  Pass(2);
  EXPECT_FALSE(IsOpen(Names::NormalBlockUIMediator));
}

TEST_F(ShortcutsTest, NetworkBlockersOpenOnceAndAlsoAfterARestartHasClosedThem) {
  const std::tuple<void (*)(), void (*)(), const char*> cases[] = {
      {&Utils::ShowWeakNetworkBlock, &Utils::CloseNetworkBlock, Names::NetworkBlockUIMediator},
      {&Utils::ShowSyncNetworkBlock, &Utils::HideSyncNetworkBlock, Names::ReconnectionUIMediator}};
  for (const auto& [show, close, window] : cases) {
    show();
    // The restart takes the window away while it is still shown, without the matching close(). A
    // shortcut that went on taking its window for open would never show it again in the loop
    // below.
    Utils::RestartGame();
    ASSERT_TRUE(LeavesAndArrives());
    // Again and again, since each answer to what the city asks at its start takes a blocker away.
    EXPECT_TRUE(RunUntil([show = show, window = window] {
      // Two calls stand against the single close() below. If each call opened a window of its own,
      // one would be left after it.
      show();
      show();
      return IsOpen(window);
    })) << window;
    close();
    Pass(0.5f);
    EXPECT_FALSE(IsOpen(window)) << window;
  }
}

TEST_F(ShortcutsTest, TheRepairButtonDeletesWhateverCanBeFetchedAgain) {
  const std::vector<std::string> files{"GameAssets/Config/broken.json", "GameAssets/Languages/broken.json",
                                       "GameAssets/AssetBundle/broken.json"};
  // A lone bracket is no valid JSON, so these files stand for damaged downloads, one for each
  // folder that the repair has to empty.
  for (const std::string& file : files) {
    IOUtils::WriteGameAsset(file, "[");
  }
  // Other windows may be open in these layers already, so the test compares with the count from
  // before instead of expecting exactly one.
  const int before = UIManager::Instance().GetAllOpenedUIMediatorCount(UIMediatorType::TopMostHud |
                                                                       UIMediatorType::SystemMsg);
  Utils::RestartForNetErrorThreadUnsafeWithClearCache(120000, "", "", "first");
  // The second request comes while the first is still unanswered. It must not add a dialog, which
  // is why the count below grows by one and not by two.
  Utils::RestartForNetErrorThreadUnsafeWithClearCache(120000, "", "", "second");
  Pass(0.5f);
  EXPECT_TRUE(GameFacade::Instance().GamePause());
  EXPECT_EQ(UIManager::Instance().GetAllOpenedUIMediatorCount(UIMediatorType::TopMostHud |
                                                              UIMediatorType::SystemMsg),
            before + 1);
  // The cancel button is the one that repairs: it restarts the game and deletes the files. The
  // check has to wait for the arrival, since the restart runs over many frames.
  Press(Names::MessageBoxTwoTopmostMediator, "p_btn_cancel_yellow");
  EXPECT_TRUE(LeavesAndArrives());
  for (const std::string& file : files) {
    EXPECT_FALSE(IOUtils::HaveGameAsset(file, false)) << file;
  }
}

TEST_F(ShortcutsTest, OnlyWhatIsSoldLeadsToTheShortageWindow) {
  UseStandIn(Names::ResourceNotEnoughMediator);
  int agreed = 0;
  const Delegate<void()> onAgreed = [&agreed] { ++agreed; };
  Utils::OpenItemNotEnoughMediator("", "", "", {{-1, 5}}, onAgreed);
  EXPECT_EQ(ParameterOf<ResourceNotEnoughParameter>(Names::ResourceNotEnoughMediator), nullptr);
  EXPECT_TRUE(IsOpen("SimpleToastMediator"));

  // An empty list does open the window, unlike the entry with -1 above, which ends in a toast.
  Utils::OpenItemNotEnoughMediator("title", "", "", {}, onAgreed);
  const auto shortage = ParameterOf<ResourceNotEnoughParameter>(Names::ResourceNotEnoughMediator);
  ASSERT_NE(shortage, nullptr);
  EXPECT_EQ(shortage->LocSecondryTitle, "title");
  // The window reports the player's choice through this callback. Only true is passed on to
  // onAgreed, so two calls leave the counter at 1.
  shortage->callback2(false, 10);
  shortage->callback2(true, 10);
  EXPECT_EQ(agreed, 1);
}

TEST_F(ShortcutsTest, MissingDiamondsLeadToTheDiamondPage) {
  UseStandIn(Names::IAPStoreUIMediator);
  Utils::ShowGetMoreDiamond();
  Pass(0.5f);
  // The shop doesn't open at once: a message box asks first, and its confirm button leads to the
  // store.
  Press(Names::MessageBoxOneMediator, "p_btn_confirm");
  const auto store = ParameterOf<IAPStoreParameter>(Names::IAPStoreUIMediator);
  ASSERT_NE(store, nullptr);
  EXPECT_EQ(store->page, IAPPage::Diamond);
}

TEST_F(ShortcutsTest, TheFirstPackageOfTheAllianceGroupIsRecommended) {
  player.Until("the game is connected", &IsConnected).CloseWindows();  // the start shows an offer itself
  UseStandIn(Names::IAPRecommendUIMediator);
  // No list at all is different from an empty one: here nothing is offered, while the empty list
  // below brings the toast that everything is bought.
  ModuleRefer::IAPModule().PackageList.reset();
  Utils::OpenIapPackageAllianceGroup(false);
  EXPECT_EQ(ParameterOf<IAPRecommendParameter>(Names::IAPRecommendUIMediator), nullptr);

  auto& packages = ModuleRefer::IAPModule().PackageList.emplace();
  Utils::OpenIapPackageAllianceGroup(false);
  player.Sees("[toast_alliance_packages_bought]");  // it comes back with the next week
  // The package at index 0 belongs to another group, and those at 1 and 2 to the wanted one.
  // Expecting packages[1] shows both that the group is looked at and that the first match wins.
  for (const char* group : {"other", "iap_package_alliance_group_1", "iap_package_alliance_group_1"}) {
    packages.emplace_back(std::make_shared<IAPPackageData>())->s_iap_package_group = group;
  }
  Utils::OpenIapPackageAllianceGroup(false);
  const auto offer = ParameterOf<IAPRecommendParameter>(Names::IAPRecommendUIMediator);
  ASSERT_NE(offer, nullptr);
  EXPECT_EQ(offer->activePackageData, packages[1]);
  EXPECT_FALSE(offer->backToPrevious);
}

TEST_F(ShortcutsTest, TheGreenButtonOfTheShieldWarningKeepsTheShield) {
  std::string answer;
  // Both callbacks append to one string, so comparing it with "stay" also proves that the other
  // one hasn't run and that none has run twice.
  MessageBoxUtils::ShowPeaceShieldWarning([&answer] { answer += "march"; }, [&answer] { answer += "stay"; });
  Press(Names::MessageBoxTwoMediator, "p_btn_cancel_green");
  EXPECT_EQ(answer, "stay");
}

TEST_F(ShortcutsTest, ACodeIsKeptUntilTheServerHasHeardOfIt) {
  // Reset comes first so that the code must be found where it outlasts a restart, and not just in
  // memory.
  const auto isKept = [] {
    DeepLinkUtil::Reset();
    return DeepLinkUtil::DeepLinkParams().Find(DeepLinkUtil::ACTION_CODE) != nullptr;
  };
  // The exchange is cut off before an answer arrives, which ends in the restart dialog. The code
  // must survive this, as the server may not have redeemed it.
  server.Faults(R"([{"kind": "cut", "match": "Player:ExchangeDeepLink"}])");
  PLInternal::receiveDeepLinkMessage("pellorantav://open?code=a");
  ASSERT_TRUE(RunUntilOpen(Names::MessageBoxOneTopmostMediator));
  EXPECT_TRUE(isKept());
  server.Faults("[]");
  Press(Names::MessageBoxOneTopmostMediator, "p_btn_confirm");
  ASSERT_TRUE(LeavesAndArrives());
  // The code is dropped only some time after the arrival, when the exchange has been answered, so
  // this has to wait.
  EXPECT_TRUE(RunUntil([&] { return !isKept(); }));
}

TEST_F(ShortcutsTest, ALinkThatArrivesIsRedeemedAndFollowed) {
  UseStandIn(Names::JoinAllianceUIMediator);
  std::vector<std::string> codes;
  // The listener has to be there before the link arrives, or the answer could be missed.
  ServiceManager::Instance().AddResponseCallback(
      PlayerExchangeDeepLinkParameter::SERVICE_EVENT_NAME,
      [&codes](bool, const BaseServiceResponse& response) {
        codes.push_back(response.ParamAs<PlayerExchangeDeepLinkParameter>()->code.value_or(""));
      });
  PLInternal::receiveDeepLinkMessage("pellorantav://open?goto=ALLIANCE_UI&code=a&code=b");
  ASSERT_TRUE(RunUntil([&] { return !codes.empty(); }));
  // Two code parameters in one link are joined with a comma and sent in one exchange, hence a
  // single element.
  EXPECT_THAT(codes, testing::ElementsAre("a,b"));
  DeepLinkUtil::Reset();  // as a new start of the game does
  EXPECT_EQ(DeepLinkUtil::DeepLinkParams().Find(DeepLinkUtil::ACTION_CODE), nullptr) << "it is used up";
  EXPECT_FALSE(IsOpen(Names::JoinAllianceUIMediator));

  // Logging is turned off first, so that in a development build only the link's use_log can have
  // turned it on again. In other builds the link must leave it off.
  GameSettings::SetEnableLog(false);
  // Key and values are written in another case than in the first link, and must be understood all
  // the same.
  PLInternal::receiveDeepLinkMessage("pellorantav://open?GOTO=alliance_ui&use_log=TRUE");
  EXPECT_TRUE(RunUntilOpen(Names::JoinAllianceUIMediator));
  EXPECT_FALSE(DeepLinkUtil::ExecuteGoto()) << "each return from the map would open it again";
  EXPECT_EQ(GameSettings::EnableLog(), engine::Application::IsDevelopmentBuild());
}

}  // namespace
