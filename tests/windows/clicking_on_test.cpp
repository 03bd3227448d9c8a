// Whoever clicks on at one place until something happens spends nothing that he hasn't looked at.
#include "data/db/user_info_ext.h"
#include "engine/input/input.h"
#include "engine/ui/quick_taps.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/driver/reach.h"
#include "game/features/shop/iap/iap_module.h"
#include "support/log_capture.h"
#include "support/story.h"

namespace {

// Plays somebody who goes on clicking at one place while windows open, change and close beneath
// the pointer. Most tests tap a target through player, repeat the click with ClickOn and then
// count the requests sent or look at which window is left. Game time passes between the clicks, so
// their pace decides which ones take effect. Slow clicks, double clicks and fingers are told apart
// by the pause and the touch handed to ClickOn.
class ClickingOn : public Story {
 protected:
  // Touch numbers for the input queue.
  static constexpr int Mouse = 0, Finger = 1;

  /// How many orders ten clicks of a mouse at one place have sent.
  int OrdersOfTenClicks(const char* target) { return OrdersOf(10, target); }
  int OrdersOf(int clicks, const char* target) {
    // Created before the tap, so that the request of the first click is counted too.
    const LogCapture log;
    player.Tap(target);
    // The tap was the first click, so one less is left to do.
    ClickOn(clicks - 1);
    // Gives requests that are sent late the time to show up in the log.
    player.Wait(Driver::Seconds(1));
    return log.Count("HttpRequestor DoRequest: ");
  }
  void PointAt(const char* button) {
    player.Sees(button);
    // Moves the mouse without clicking, for tests in which ClickOn has to make the first click
    // itself.
    engine::InputQueue::MouseMove(Reach::ForTap(*engine::FindActive(button)).point);
  }
  /// Where the last tap was, or the mouse is.
  void ClickOn(int clicks, double pause = 0.25, int touch = Mouse) {
    // Read once before the loop, so the clicks stay at this place whatever opens there.
    const engine::Vector2 place = engine::Input::PointerPosition();
    if (touch == Mouse) {
      engine::InputQueue::MouseMove(place);
    }
    for (int click = 0; click < clicks; ++click) {
      // The pause comes before the click, which also keeps the first one apart from a tap just
      // made. With the 0.05 s of pressing, a click takes 0.3 s by default, and nine of them 2.7 s.
      player.Pass(Driver::Seconds(pause));
      engine::InputQueue::TouchDown(touch, place);
      player.Pass(Driver::Seconds(0.05));
      engine::InputQueue::TouchUp(touch, place);
    }
  }
};

TEST_F(ClickingOn, PaysAndTakesApartOnlyOnce) {
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"lord_gem_exp", 100'000}}));
  const int64_t diamonds = Diamonds();
  player.Open("EQChipUIMediator").Tap("p_item_slot#3");
  EXPECT_EQ(OrdersOfTenClicks("p_btn_enhance_2"), 1);
  player.CloseWindows().Open("EQChipUIMediator");
  EXPECT_EQ(OrdersOfTenClicks("p_btn_decompose"), 0) << "the question is still there";
  player.Sees("ItemDecomposeUIMediator/p_input_count", "1").CloseWindows().Open("CityBuffUIMediator");
  EXPECT_EQ(OrdersOfTenClicks("p_btn_slot[Smoke screen]"), 0) << "BUY & USE came under the pointer";
  player.CloseWindows().Open("NpcStoreMediator");
  EXPECT_EQ(OrdersOfTenClicks("p_btn_buy"), 1) << "another offer came";
  // Nothing up to here may have cost diamonds, the purchase in the store included.
  EXPECT_EQ(Diamonds(), diamonds);
  player.CloseWindows().Open("LordTalentMediator");
  EXPECT_EQ(OrdersOfTenClicks("talent_health/p_talent_button"), 0) << "MAX came under the pointer";
  player.CloseWindows().Open("RuralItemUnlockUIMediator");
  EXPECT_EQ(OrdersOfTenClicks("p_btn_unlock"), 1) << "RECLAIM leads to the next area";
  player.CloseWindows().Open("IAPPackageBuySuccessUIMediator");
  EXPECT_EQ(OrdersOfTenClicks("p_btn_buy_money"), 2) << "AGAIN, which also asks for the new offers";
  player.CloseWindows().Open("SavingPotUIMediator");
  EXPECT_EQ(OrdersOfTenClicks("p_btn_buy_money"), 2) << "the window stays open";
}

TEST_F(ClickingOn, PaysNoMoneyForWhatNobodyHasRead) {
  const auto buysAtOnce = [this] {
    engine::QuickTaps::Forget();  // as switches do
    player.Hurry().Tap("IAPRecommendUIMediator/p_btn_buy_money").Calm().Wait(1s);
    // The window that reports a purchase is the sign that money was paid.
    return player.Count("IAPPackageBuySuccessUIMediator") > 0;
  };
  player.Open("IAPRecommendUIMediator");
  EXPECT_FALSE(buysAtOnce()) << "the offer has come under the finger";
  IAPModule& catalogue = ModuleRefer::IAPModule();
  // Removes the package on offer and forgets the choice, so that the event makes the open window
  // show another one.
  std::erase(*catalogue.PackageList, catalogue.GetRecommondPackageData());
  catalogue.ClearRecommendPackageData();
  RaiseEvent(EventConstant::IAP_LIST_UPDATE);
  EXPECT_FALSE(buysAtOnce()) << "another one has taken its place";
  // The offer is the same as at the last try and has been there for a while, so now the tap may
  // pay.
  EXPECT_TRUE(buysAtOnce());
}

TEST_F(ClickingOn, LeavesTheNewsOfAPurchaseOpen) {
  player.Open("IAPRecommendUIMediator").Tap("p_btn_buy_money");
  // Twelve clicks go on for 3.6 s, and the news still has to be open afterwards.
  ClickOn(12);
  player.Sees("IAPPackageBuySuccessUIMediator").Wait(1s);
  // After a second without clicks, one click is a new decision and closes the window.
  ClickOn(1);
  player.SeesNo("IAPPackageBuySuccessUIMediator");
}

TEST_F(ClickingOn, ReachesNothingElseOnceItHasPaid) {
  player.TapBuilding("barracks").Tap("city_building_training");
  EXPECT_EQ(OrdersOfTenClicks("p_btn_train"), 1) << "the main screen's buttons lay below";
  // A click that had gone through to the main screen would have opened something.
  EXPECT_FALSE(UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup));
  // The count of the question comes under the pointer.
  for (const engine::Vector2 place : {engine::Vector2(690, 416), {630, 422}}) {
    player.CloseWindows().Open("CommonStoreMediator").TapAt(place);
    // With the tap these are ten clicks in a row, and none of them may change the count of the
    // question that has opened.
    ClickOn(9);
    player.Sees("StoreBuyMediator/p_input_count", "1").Wait(1s);
    // After the rest the clicks are meant for the question: four of them raise the count from 1 to
    // 5, although they are only 0.15 s apart.
    ClickOn(4, 0.1);
    player.Sees("StoreBuyMediator/p_input_count", "5");
  }
}

TEST_F(ClickingOn, ReachesTheBuildingBehindAClosedWindowAfterASecond) {
  player.Open("MessageBoxTwoMediator").Wait(1s);
  engine::InputQueue::MouseMove({660, 580});  // above it, at the university
  int clicks = 0;
  // Bounded, so that a building that is never reached fails the check below instead of hanging.
  while (clicks < 12 && player.Count("city_building_research") == 0) {
    ClickOn(1);
    ++clicks;
  }
  // At most seven clicks of 0.3 s, about 2.1 s in all.
  EXPECT_LT(clicks, 8);
}

TEST_F(ClickingOn, HasItsWayAfterASecondWithAFinger) {
  // The mouse is parked elsewhere, so the clicks below have to work where the finger is.
  engine::InputQueue::MouseMove({640, 360});  // there is one, too
  player.Open("CommonStoreMediator").TapAt({690, 416});
  ClickOn(9, 0.25, Finger);
  // The same clicks with a mouse leave the count at 1; a finger's get through before they end.
  EXPECT_NE(player.Read("StoreBuyMediator/p_input_count"), "1");
  player.CloseWindows().Open("IAPRecommendUIMediator").Tap("p_btn_buy_money");
  ClickOn(12, 0.25, Finger);
  player.SeesNo("IAPPackageBuySuccessUIMediator");
}

TEST_F(ClickingOn, DeclinesAQuestionSoonerThanItConfirms) {
  for (const auto& [answer, isOpen] : {std::pair("p_btn_cancel_red", false), {"p_btn_confirm_green", true}}) {
    player.Open("MessageBoxTwoMediator").Tap(answer);
    // The same question comes again right under the pointer, as if it were the next one.
    WindowCatalogue::OpenSample("MessageBoxTwoMediator");
    ClickOn(9);
    // Clicking on declines the second question as well, but it must not confirm it.
    EXPECT_EQ(player.Count("MessageBoxTwoMediator") > 0, isOpen) << answer;
    player.CloseWindows();
  }
}

TEST_F(ClickingOn, LeadsThroughWhatOnlyTells) {
  player.Open("HeroUpgradeUIMediator");
  // Sixteen clicks last long enough to get through the windows that follow, and each order on the
  // way is sent once.
  EXPECT_EQ(OrdersOf(16, "p_btn_level_up"), 2) << "LEVEL UP and CONFIRM";
  player.CloseWindows().Open("AllianceTechSpeedupUIMediator");
  EXPECT_EQ(OrdersOf(16, "p_btn_use"), 2) << "USE and OK";
  player.CloseWindows().Open("BeastDungeonSummaryUIMediator");
  EXPECT_EQ(OrdersOf(16, "p_btn_next"), 1) << "CONTINUE and TAKE HOME";
}

TEST_F(ClickingOn, ChangesNothingBackForTwoSeconds) {
  const auto clickSixTimes = [this](const char* button) {
    PointAt(button);
    // Six clicks, 0.35 s apart: the last comes 1.75 s after the first, so all but the first have
    // to be ignored where they would undo it.
    ClickOn(6, 0.3);
    player.Wait(1s);
  };
  player.TapBuilding("stronghold").Tap("city_building_banners").Tap("p_btn_slot[Shooting range]");
  player.Tap("p_item_slot#1");
  clickSixTimes("p_btn_equip");
  // The button to remove shows that the item is still equipped after the further clicks.
  player.Sees("p_btn_remove").CloseWindows().Tap("p_btn_mail").Tap("p_btn_slot[Message from Merlin]");
  clickSixTimes("p_btn_mail_delete");
  // The question about deleting is still open, so the clicks have neither confirmed nor cancelled
  // it.
  player.Sees("MessageBoxTwoMediator").CloseWindows();
  player.Tap("citybuilding_expedition").Arrive().TapAt({512, 250});
  clickSixTimes("p_btn_attack");
  player.Tap("PVESoldierSelectUIMediator/p_btn_march").SeesNo("PVESoldierSelectUIMediator");
}

TEST_F(ClickingOn, TurnsASwitchAtEachClick) {
  player.Open("SettingGameUIMediator").Sees("p_switch_music/p_switch_on");
  PointAt("p_switch_music");
  for (const char* state : {"p_switch_off", "p_switch_on", "p_switch_off"}) {
    // A switch isn't held back like the buttons above: each click turns it, from on to off, on and
    // off again.
    ClickOn(1, 0.35);
    player.Pass(0.05s);
    EXPECT_EQ(player.Count(std::string("p_switch_music/") + state), 1);
  }
}

TEST_F(ClickingOn, SendsNoLetterThatIsStillWritten) {
  player.Open("MailComposeUIMediator").Type("p_comp_text_input_field_content", "See you at");
  player.Tap("p_btn_select_recipient").Tap("p_btn_select[R4 - Merlin]").Tap("p_btn_confirm");
  // The clicks go on where the confirm button was and now meet the window below, where the text
  // has to survive.
  ClickOn(12);
  player.Wait(1s).Sees("MailComposeUIMediator/[See you at]");
}

/// Each has been chosen by a finger before.
TEST_F(ClickingOn, LetsGoOnceByADoubleClick) {
  const auto doubleClick = [this](const char* target) {
    // The wait sets the choice apart from the double click that follows.
    player.Tap(target).Wait(1s);
    // Both clicks together have to count as one. If each counted, the second would choose again
    // what the first let go.
    ClickOn(2, 0.1);
  };
  player.Open("BuildingBadgeUIMediator").Tap("p_tab_dismantle");
  doubleClick("p_btn_select[Watch badge]");
  player.Sees("p_value_gain", "0").CloseWindows().Tap("p_btn_diy_lottery");
  doubleClick("p_item_table_right/p_btn_item#1");
  player.Sees("p_text_choose_hint", "0/2").CloseWindows();
  player.TapBuilding("marketplace").Tap("city_building_trading").Sees("p_btn_tab#2");
  doubleClick("p_btn_tab#1");
  player.Sees("p_btn_tab#2").CloseWindows();
}

TEST_F(ClickingOn, SharesOnceByADoubleClick) {
  player.Tap("p_btn_mail").Tap("[id_war]").Tap("p_btn_slot[A raid was beaten off]");
  // Pointed at and not tapped, so that the double click is the first thing the button gets.
  PointAt("p_btn_mail_share");
  ClickOn(2, 0.1);
  player.Wait(1s).Sees("[toast_chat_share_success]");
}

TEST_F(ClickingOn, SoundsOnceAtEachKindOfButton) {
  int heard = 0;
  // Kept in a variable, because the same listener has to be handed over again to be removed.
  const EventListener click = [&heard](const IEvent&) { ++heard; };
  EventManager::Instance().AddListener(UIButtonClickEvent::NAME, click);
  const auto clicksOf = [&](const char* target) {
    // Starts from zero for each target, so clicks made while opening windows don't count.
    heard = 0;
    player.Tap(target);
    return heard;
  };
  player.Open("HeroMainUIMediator");
  EXPECT_EQ(clicksOf("p_comp_btn_help"), 1);
  player.CloseWindows().Open("InventoryMediator");
  EXPECT_EQ(clicksOf("_toggleListInventory/[Speed-ups]"), 1);
  player.CloseWindows().Open("TrainingUIMediator");
  EXPECT_EQ(clicksOf("p_resource_item#2"), 1);
  player.CloseWindows().Open("HeadquarterRenameUIMediator").Type("p_comp_text_input_field", "Green hills");
  EXPECT_EQ(clicksOf("HeadquarterRenameUIMediator/p_btn_confirm"), 1);
  // The listener refers to a local counter and must not stay registered after the test.
  EventManager::Instance().RemoveListener(UIButtonClickEvent::NAME, click);
}

TEST_F(ClickingOn, CompletesALineOfADialogByADoubleClick) {
  player.Open("TalkDialogUIMediator").Wait(3s).TapAt({300, 350});  // on the speaker
  // The double click shows the whole line but doesn't close the dialog; a tap at another place
  // does that below.
  ClickOn(2, 0.1);
  player.Sees("p_text_talk", "A larger stronghold*");
  player.TapAt({980, 350}).SeesNo("TalkDialogUIMediator");
}

}  // namespace
