// The daily rewards as the player takes them, and each of them once.
#include "data/config/items.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "data/db/rewards.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/overlays/city_bubble_view.h"
#include "game/features/city/views/city_tile_view.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"
#include "sdk/pl_payment.h"
#include "support/story.h"

using namespace std::chrono_literals;

class DailyStory : public Story {
 protected:
  // Goes from the boat's row to its slot, its tile and the view of that tile. It is fetched anew
  // for each tap, because a reference kept from before could outlive the view.
  static BaseCityBubbleView& BubbleOfBoat() {
    const auto boat = DBRefer::CityTileDatabase().GetBoat(ModuleRefer::PlayerModule().Uid());
    return *SceneRefer::CityScene()->CityTilesDict.at(boat->i_slot)->GetView()->GetBubbleView();
  }
  // The tap goes to the parent of the bubble's own transform.
  Driver& TapBubbleOfBoat() { return player.Tap(BubbleOfBoat().Transform()->Parent()->Object()); }
  // Windows are closed first, since one that is still open could catch the tap meant for the boat.
  Driver& OpenBoat(const char* button) { return player.CloseWindows().TapBuilding("boat").Tap(button); }
};

TEST_F(DailyStory, EachDayIsSignedOnceAndAParcelCanBeLookedInto) {
  OpenBoat("city_building_daily_login").Sees("p_text_sign_in_record", "Days signed in: 2");
  player.Tap("p_btn_slot").Tap("DailySigninBagUIMediator/p_comp_btn_close");
  // The window is closed before the signing is answered, and it must stay closed. Opened again, it
  // still says 2 days and changes to 3 only when the answer arrives, so nothing is counted in
  // advance.
  player.Hurry("Player:SignIn").Tap("p_btn_cliam").Back().SeesNo("DailySigninUIMediator");
  OpenBoat("city_building_daily_login").Sees("p_text_sign_in_record", "Days signed in: 2").Calm();
  player.Sees("p_text_sign_in_record", "Days signed in: 3");
  player.Skip(24h).Tap("p_btn_cliam").SeesNo("DailySigninUIMediator");  // midnight passes while it is open
}

TEST_F(DailyStory, WhoeverPlaysOnPastMidnightIsGreetedByTheNewDay) {
  // 18 hours lead past midnight. The greeting waits while the mail is open, appears once the
  // player goes back, and doesn't return after he has claimed.
  player.Tap("[Mail]").Skip(18h).Wait(4s).SeesNo("DailySigninUIMediator").Back().Tap("p_btn_cliam").Wait(4s);
  player.SeesNo("DailySigninUIMediator").Open("VipUIMediator").Sees("_signInHint", "*220 points*");
  // The hint in the open window has to follow the new day by itself, from 220 to 240 points.
  player.Skip(24h).Sees("_signInHint", "*240 points*").Open("DailySigninUIMediator").Wait(2s);
  player.Back().Back().Wait(4s).SeesNo("DailySigninUIMediator");  // he has seen it
}

TEST_F(DailyStory, APackageThatIsPaidForAcrossMidnightFliesIn) {
  // Loses a single payment call. The purchase is reported as late, and a later attempt has to
  // deliver the package although the day has changed meanwhile.
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment", "times": 1}])");
  player.Tap("p_btn_daily_package").Tap("DailyPackageUIMediator/p_btn_purchase#1");
  player.Sees("[toast_payment_late]").Skip(18h).Wait(7s).Sees("HudItemCollectionMediator");
}

TEST_F(DailyStory, TasksFillTheBarAndEachChestOpensOnce) {
  // Noted before anything is opened, so that the chest alone explains the differences below.
  const int64_t diamonds = Diamonds(), speedUps = Owned("item_building_speedup_5m");
  OpenBoat("city_building_daily_reward").Sees("p_value_current_points", "40");
  player.Tap("[Gather]").Sees("DailyActivityDetailUIMediator/[*Gather 5,000 resources*]").Back();
  player.Tap("DailyActivityUIMediator/p_btn_slot#1")
      .Tap("p_btn_claim")
      .SeesNo("DailyActivityRewardsUIMediator");
  EXPECT_EQ(Diamonds(), diamonds + 10);
  EXPECT_EQ(Owned("item_building_speedup_5m"), speedUps + 12) << "three times as many at level 20";
  // A chest that has been emptied only shows a hint when it is tapped again.
  player.Wait(4s).Tap("DailyActivityUIMediator/p_btn_slot#1").Sees("p_text_claimed_hint").Back();

  player.Tap("[Train troops]").Tap("p_btn_go_to").Tap("city_building_training");
  player.Type("p_input_count", "100").Tap("p_btn_train");
  // Twelve hours finish the training but stay within the same day, so the task still counts and
  // lifts the bar from 40 to 50. The 7 hours further down then cross midnight.
  player.CloseWindows().Skip(12h).Wait(2s);
  OpenBoat("city_building_daily_reward").Sees("p_value_current_points", "50");
  player.Tap("DailyActivityUIMediator/p_btn_slot#2").SeesNo("p_text_requirement");
  // The chest that could be opened a moment ago asks for its points again, without the window
  // being reopened.
  player.Skip(7h).Sees("p_text_requirement");  // midnight passes while it is open
}

TEST_F(DailyStory, AMonthCardIsBoughtGivesItsRewardOnceADayAndIsRenewed) {
  OpenBoat("city_building_month_card").Tap("p_btn_activate").Tap("[USD 9.99]");
  player.Sees("p_value_remaing_days", "30");
  // Taken after the purchase, so that diamonds which come with the card itself aren't mistaken for
  // the daily 80.
  const int64_t diamonds = Diamonds();
  player.Tap("p_btn_claim[COLLECT]").Sees("p_text_claim", "COLLECTED").Wait(4s);
  EXPECT_EQ(Diamonds(), diamonds + 80);
  // The second payment adds its days to those that are left: 30 + 7 = 37.
  player.Tap("p_btn_expand").Tap("[USD 4.99]").Sees("p_value_remaing_days", "37");
  player.Skip(18h).Sees("p_text_claim", "COLLECT");
}

TEST_F(DailyStory, TheBoatsBubbleLeadsFromOneOfferToTheNext) {
  // Buying the card first gives the boat a card reward to offer. Each bubble is then dealt with
  // before the next tap: the free chest, the card and at last the daily tasks.
  OpenBoat("city_building_month_card").Tap("p_btn_activate").Tap("[USD 9.99]").CloseWindows();
  TapBubbleOfBoat().Tap("LimitedTimeChestCollectUIMediator/[id_uppercase_collect]").Wait(3s);
  TapBubbleOfBoat().Tap("p_btn_claim[COLLECT]").Sees("p_text_claim", "COLLECTED").Wait(4s).CloseWindows();
  TapBubbleOfBoat().Sees("DailyActivityUIMediator");
}

TEST_F(DailyStory, PackagesAndHotGoodsAreSoldAsLongAsTheyLast) {
  const int64_t chests = Owned("item_chest_wishes");
  player.Tap("p_btn_daily_package")
      .Tap("DailyPackageUIMediator/p_btn_purchase#2")
      .Sees("[id_uppercase_bought]");
  // Nine are asked for but three are in stock. The amount is cut to what is there, so the player
  // gets 3 and the stock falls to 0 until the next day.
  player.Wait(4s).Tap("[HOT SALE]").Tap("p_btn_price[Wishing chest]").Type("p_input_count", "9");
  player.Tap("StoreBuyMediator/p_btn_buy").Sees("p_text_stock", "0/3 left");
  EXPECT_EQ(Owned("item_chest_wishes"), chests + 3);
  player.Skip(24h).Sees("p_text_stock", "3/3 left");
}

using YoungDailyStory = YoungStory;

TEST_F(YoungDailyStory, TheHotSaleSaysWhatOpensItsLockedGoods) {
  // Locked goods show the condition in place of a price. The second item proves that the lock
  // concerns this one alone.
  player.Tap("p_btn_daily_package").Tap("[HOT SALE]").Sees("p_text_lock[Lucky token]", "*12*");
  player.SeesNo("p_btn_price[Lucky token]").Sees("p_btn_price[Wishing chest]");
}

TEST_F(DailyStory, WhenTheServerClosesThePackagesOnlyHotGoodsAreLeft) {
  player.Tap("p_btn_daily_package");
  // The shop closes while its window is open, so the purchase button is still there to be pressed.
  // The press has to close the window, and the entry on the main screen then leads to the hot
  // goods.
  player.Put("daily_shop", Json::Object({{"uid", Uid()}, {"is_close", 1}}));
  player.Tap("DailyPackageUIMediator/p_btn_purchase#2").SeesNo("DailyPackageUIMediator");
  player.Tap("p_btn_daily_package").Sees("p_btn_price[Wishing chest]");
}

TEST_F(DailyStory, APaidPackageArrivesOnceThoughTheGameRestartsBefore) {
  const int64_t diamonds = Owned("item_diamond_100");
  // Without `times` the fault lasts until it is cleared, so that no payment call gets through
  // before the restart.
  server.Faults(R"([{"kind": "lose", "match": "/publisher/payment"}])");
  player.Tap("p_btn_daily_package")
      .Tap("DailyPackageUIMediator/p_btn_purchase#1")
      .Sees("[toast_payment_late]");
  // The payment object would keep its state through a restart of the game alone. Resetting it
  // makes sure that the purchase is found again from what was stored elsewhere.
  PLPayment::GetInstance().Reset();  // as the end of the process would
  server.Faults("[]");
  Utils::RestartGame();
  ASSERT_TRUE(LeavesAndArrives());
  player.Until(
      "the package has come", [=] { return Owned("item_diamond_100") > diamonds; }, 30s);
  // Leaves time for a second delivery to show itself; the exact `+ 1` below would then fail.
  player.Wait(16s);
  EXPECT_EQ(Owned("item_diamond_100"), diamonds + 1);
  player.CloseWindows().Tap("p_btn_daily_package").Sees("DailyPackageUIMediator/p_text_value", "Only 1 left");
}

TEST_F(DailyStory, ChoiceChestsBecomeWhatWasPicked) {
  const int64_t chests = Owned("item_chest_wishes");
  // Nothing is converted before a target has been picked; the toast says so.
  player.Open("ChooseChestUIMediator").Tap("p_btn_convert").Sees("[toast_convert_target_not_selected]");
  player.Tap("ChooseChestUIMediator/p_btn_slot");
  // Two picks are too few to confirm. The third completes the choice, and one conversion then uses
  // up one chest.
  player.Tap("p_btn_item#1")
      .Tap("p_btn_item#2")
      .Tap("p_btn_confirm")
      .Sees("[toast_convert_insufficient_items]");
  player.Tap("p_btn_item#3").Tap("p_btn_confirm").Tap("p_btn_convert").Tap("p_btn_continue");
  EXPECT_EQ(Owned("item_chest_wishes"), chests - 1);
  player.Tap("p_btn_batch_convert").Type("p_input_count", "4").Tap("p_btn_use").Tap("p_btn_exit");
  // Four more in one go, which makes five since the start.
  EXPECT_EQ(Owned("item_chest_wishes"), chests - 5);
  player.SeesNo("ChooseChestUIMediator")
      .Open("ChooseChestUIMediator")
      .Tap("ChooseChestUIMediator/p_btn_slot");
  player.Tap("p_btn_item#1").Tap("p_btn_item#2").Tap("p_btn_item#3").Tap("p_btn_confirm");
  // The player leaves before the conversion is answered. The window must stay closed, yet the
  // reward still has to be shown, and the sixth chest is gone.
  player.Hurry("Item:UseItem").Tap("p_btn_convert").Back().SeesNo("ChooseChestUIMediator").Calm();
  player.Sees("HudItemCollectionMediator");
  EXPECT_EQ(Owned("item_chest_wishes"), chests - 6);
}

TEST_F(DailyStory, TheFlyingRewardIsCaughtAndComesBack) {
  const int64_t energy = ModuleRefer::ResourceModule().GetResourceAmount("resource_energy");
  const int64_t gold = ModuleRefer::ResourceModule().Gold();
  player.Tap("city_random_reward/gift").SeesNo("city_random_reward/gift");
  // The two amounts are added up, so the check holds whichever of them the gift raises.
  EXPECT_GT(ModuleRefer::ResourceModule().GetResourceAmount("resource_energy") +
                ModuleRefer::ResourceModule().Gold(),
            energy + gold + 10000);
  player.Skip(1h).Sees("city_random_reward/gift");
}
