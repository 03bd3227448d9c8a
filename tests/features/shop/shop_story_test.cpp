// Buying, claiming and trading as the player does it, against the local server.
#include "data/config/items.h"
#include "data/config/npc.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/driver/inspection.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/gifts/level_gift_module.h"
#include "game/features/shop/gifts/limited_time_chest_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/startup/settings/setting_module.h"
#include "support/story.h"

using namespace std::chrono_literals;

// Most amounts are compared with a balance read at the start of the test, so the stories don't
// depend on what the player begins with.
class ShopStory : public Story {
 protected:
  Driver& OpenTradePost() { return player.TapBuilding("marketplace").Tap("city_building_trading"); }
};

TEST_F(ShopStory, LimitedGoodsAreBoughtAndAnotherShopTakesItsOwnCurrency) {
  const int64_t diamonds = Diamonds(), speedUps = Owned("item_research_speedup_1h");
  player.Tap("p_btn_store").Tap("[Offers]").Tap("p_btn_buy[5 left]");
  // The label is checked as well as the bag: with 3 of 5 bought, the shelf must no longer offer 5.
  player.Type("StoreBuyMediator/p_input_count", "3").Tap("StoreBuyMediator/p_btn_buy").SeesNo("[5 left]");
  player.Sees("p_toast_content", "*Research: 1 h x 3");
  EXPECT_EQ(Diamonds(), diamonds - 3 * 20);
  EXPECT_EQ(Owned("item_research_speedup_1h"), speedUps + 3);

  player.Tap("id_uppercase_other_shops").Tap("[Cave shop]").Tap("p_btn_buy[10 left]");
  // No diamonds are involved here: the balance shown in the window is that of the cave shop's own
  // currency.
  player.Tap("StoreBuyMediator/p_btn_buy").Sees("CommonStoreMediator/p_text_currency", "2,900");
}

TEST_F(ShopStory, APurchaseBehindAnotherCommandFollowsItOnce) {
  player.Tap("p_btn_store").Tap("[Offers]").Tap("p_btn_buy[5 left]");
  player.Type("StoreBuyMediator/p_input_count", "3");
  // From here until Calm the answer to this command is outstanding, so the purchase has to queue
  // behind it.
  player.Hurry("Player:SetSetting");
  ModuleRefer::SettingModule().SetDisplayEquipment(true, {});
  // The window stays open while the order waits, which makes a second tap possible. It must not
  // become a second order: 5 - 3 leaves the 2 seen below.
  player.TapTwice("StoreBuyMediator/p_btn_buy").Sees("StoreBuyMediator");
  player.Calm().SeesNo("StoreBuyMediator").Sees("[2 left]");

  player.Tap("p_btn_buy[2 left]").Hurry("Player:SetSetting");
  ModuleRefer::SettingModule().SetDisplayEquipment(false, {});
  // Leaving the window before the order has had its turn withdraws it. The player is told so, and
  // the 2 pieces remain.
  player.Tap("StoreBuyMediator/p_btn_buy").Back().Calm().Sees("[toast_closed_too_soon]").Sees("[2 left]");
}

TEST_F(ShopStory, ShelvesAreNotCalledEmptyBeforeTheirGoodsHaveCome) {
  // Hurry without a name holds back all answers. The wait gives the window time to draw itself
  // without goods, which is when the notice about an empty shop could wrongly appear.
  player.Hurry().Tap("p_btn_store").Wait(2s).Sees("CommonStoreMediator").SeesNo("[store_no_goods]");
  player.Tap("[Offers]").Wait(1s).SeesNo("[store_no_goods]").Calm().Sees("p_btn_buy[5 left]");
  // The same is tried on a shop behind another tab and then on the trade post, since each fills
  // its shelves from an answer of its own.
  player.Tap("[id_uppercase_other_shops]").Hurry().Tap("p_btn_shop#4").Wait(2s).SeesNo("[store_no_goods]");
  player.Calm().Sees("p_btn_buy").CloseWindows();
  player.TapBuilding("marketplace").Hurry().Tap("city_building_trading").Wait(2s).Sees("TradePostUIMediator");
  player.SeesNo("[trade_no_goods]").Calm().Sees("p_btn_goods").CloseWindows();
}

TEST_F(ShopStory, WhatWasAskedForBeforeAPurchaseDoesNotCount) {
  // The shop is opened once beforehand so that its goods are known and can be bought while the
  // next request for them is still unanswered.
  player.Tap("p_btn_store").Sees("CommonStoreMediator/p_btn_buy").CloseWindows();
  player.Hurry("Item:GetShopInfo").Tap("p_btn_store").Tap("[Offers]").Tap("p_btn_buy[5 left]");
  player.Type("StoreBuyMediator/p_input_count", "3").Tap("StoreBuyMediator/p_btn_buy").Sees("[2 left]");
  // The delayed answer was asked for before the purchase and may still say 5. Applying it would
  // bring back pieces that are already sold.
  player.Calm().Wait(1s).Sees("[2 left]").CloseWindows();

  const auto offers = [] { return ModuleRefer::IAPModule().PackageList->size(); };
  const size_t before = offers();
  // The same race for packages: a catalogue requested before the payment must not restore the
  // package just bought.
  player.Hurry("Player:GetIapPackages").Tap("p_btn_iap").Wait(2s).Tap("IAPStoreUIMediator/p_btn_buy_money#1");
  player.Sees("IAPPackageBuySuccessUIMediator").Calm().Wait(1s);
  EXPECT_EQ(offers(), before - 1) << "it can be bought only once";
}

TEST_F(ShopStory, ThePrizePoolIsThereAtOnceAndItsPrizeIsToldToWhoHasLeft) {
  // The button must survive the change of scene while the activity's answers are held back, so it
  // has to come from what is already known.
  player.Sees("p_btn_pay_activity").Hurry("Activity:").GoTo("KingdomScene").Sees("p_btn_pay_activity");
  player.Tap("p_btn_pay_activity").Sees("IapPrizePoolMainUIMediator").Tap("p_btn_get").Back();
  // The prize arrives while the player reads his mail. Its window doesn't cover the mail but waits
  // until he is back.
  player.Tap("[Mail]").Calm().Wait(1s).SeesNo("IapPrizePoolClaimUIMediator").Back();
  player.Sees("IapPrizePoolClaimUIMediator").CloseWindows();

  // A list of records is different from a prize: whoever left before it came isn't shown it
  // afterwards.
  player.Tap("p_btn_pay_activity").Hurry("Activity:").Tap("p_btn_records").Back().Calm().Wait(1s);
  player.SeesNo("IapPrizePoolLogUIMediator");
}

TEST_F(ShopStory, TheNextSaleBeginsWhileTheShopIsOpen) {
  player.Tap("p_btn_store").Tap("[Offers]").Tap("p_btn_buy[5 left]");
  // One purchase lowers the count to 4, so the 5 after a day can come only from the new sale and
  // not from old goods still on display.
  player.Tap("StoreBuyMediator/p_btn_buy").Sees("[4 left]").Skip(24h).Tap("p_btn_buy[5 left]");
  // This time the sale changes while another tab is showing, so Offers must be up to date when the
  // player returns to it.
  player.Tap("StoreBuyMediator/p_btn_buy").Sees("[4 left]").Tap("[Speed-ups]").Skip(24h).Wait(2s);
  player.Tap("[Offers]").Sees("[5 left]");
}

TEST_F(ShopStory, TheNewWeeksPackagesAreOfferedThoughAllOthersHaveEnded) {
  // The first package is marked as bought on the server and the list is loaded anew, so that it
  // can't be what keeps the button visible.
  player.Put("iap_purchase", Json::Object({{"uid", Uid()}, {"id", "package_first"}, {"pay_times", 1}}));
  ModuleRefer::IAPModule().ReloadIAPList();
  // After a week the known offers have run out. The button can come back only if the game asks for
  // the new ones by itself.
  player.Sees("p_btn_package").Skip(7 * 24h).Wait(3s).CloseWindows().Sees("p_btn_package");
}

TEST_F(ShopStory, WhatTheGameAsksByItselfIsRefusedInSilence) {
  player.Tap("p_btn_store").Tap("[Offers]").Tap("p_btn_buy[5 left]").Tap("StoreBuyMediator/p_btn_buy");
  // Both requests are refused with a message. The game sends them itself when the day changes, so
  // no message box may appear, and the old goods stay on the shelf.
  server.Faults(R"([{"kind": "answer", "ok": 0, "code": 0, "msg": "Not now.", "match": "Item:GetShopInfo"},
                    {"kind": "answer", "ok": 0, "code": 0, "msg": "Not now.", "match": "Player:GetIap"}])");
  player.Skip(24h).Wait(1s).Skip(1min).Wait(1s).SeesNo("MessageBoxOneMediator").Sees("[4 left]");
  server.Faults("[]");
  // Once the refusals end, a further minute is enough for the game to ask again and receive the
  // new sale.
  player.Skip(1min).Sees("[5 left]");
}

TEST_F(ShopStory, AHeroInAPackageShowsHisLevel) {
  player.Tap("p_btn_iap").Sees("IAPStoreUIMediator/[Level 1]");
}

TEST_F(ShopStory, APaidPackageArrivesAndACancelledOneDoesNot) {
  player.Tap("p_btn_package");
  // The error applies to one payment: the second tap below succeeds without the setting being
  // taken back.
  server.Control("store", Json::Object({{"errorCode", 1}}));
  player.Tap("p_btn_buy_money").Sees("[toast_payment_failed]");
  EXPECT_EQ(Owned("item_building_speedup_8h"), 0);

  player.Tap("p_btn_buy_money").Sees("IAPPackageBuySuccessUIMediator/p_text_limit", "Only 2 left");
  // The success window can appear before the items do, hence the waiting. Waiting for exactly 4 is
  // possible because the bag was just seen to hold none.
  player.Until("the items are in the bag", [] { return Owned("item_building_speedup_8h") == 4; });
}

TEST_F(ShopStory, TheStoreShowsItsOtherPackagesOnceTheFirstAreBought) {
  player.Tap("p_btn_iap").Sees("IAPStoreUIMediator/[Builder's package]");
  // The packages are taken straight out of the module's list, without a purchase. The window can't
  // notice that by itself, which is why the event must follow.
  std::erase_if(*ModuleRefer::IAPModule().PackageList,
                [](const auto& package) { return package->is_in_more == 0 && !package->HoldsDiamonds(); });
  RaiseEvent(EventConstant::IAP_LIST_UPDATE);
  player.Sees("IAPStoreUIMediator/[Beast keeper's package]");
}

TEST_F(ShopStory, DiamondsAreBoughtAndCountForThePrizePool) {
  const int64_t diamonds = Diamonds();
  player.Tap("p_btn_pay_activity").Tap("p_btn_buy").Tap("[USD 0.99]");
  // The balance is polled because the diamonds arrive some time after the payment.
  player.Until("the diamonds have come", [&] { return Diamonds() == diamonds + 100; });
  // The payment of 0.99 dollars counts as 99 towards the pool.
  player.CloseWindows().Tap("p_btn_pay_activity").Sees("p_value_my_contribution", "99");
  player.Tap("p_btn_get").Wait(3.5s).Tap("p_btn_background").Sees("p_value_my_reward", "0");
  // More than the 100 that were bought proves that the prize was paid out too.
  EXPECT_GT(Diamonds(), diamonds + 100);
  player.Tap("p_btn_records").Sees("IapPrizePoolLogUIMediator/[1,999]");
}

TEST_F(ShopStory, GiftsAreClaimedAndPurchasesFillTheSavingPot) {
  // The first gift is claimed normally. The answer to the second is held back so that the player
  // can tap on before it arrives.
  player.Tap("p_btn_level_gift").Tap("p_btn_claim").Wait(3s).Hurry("City:RewardLevelGift");
  player.Tap("p_btn_claim").Tap("[base_power_monitor_progress_button]").Calm().Back();
  player.Sees("p_btn_goto").CloseWindows();  // in place of the button that claims
  player.Tap("p_btn_store").Tap("p_btn_buy[5 left]").Type("StoreBuyMediator/p_input_count", "2");
  player.Tap("StoreBuyMediator/p_btn_buy").CloseWindows();

  const int64_t diamonds = Diamonds();
  player.Tap("p_btn_activity_diamonds").Sees("p_value_progress", "400/400").Tap("p_btn_collect");
  // While the claim is unanswered, the button in the window underneath is tapped as well. That
  // must neither open the reward again nor pay it twice, so the balance grows by 150 once.
  player.Hurry("SavingPot:Claim").Tap("SavingPotRewardUIMediator/p_btn_collect").Wait(1s);
  player.Tap("SavingPotUIMediator/p_btn_collect").Calm().SeesNo("SavingPotRewardUIMediator");
  player.Sees("p_value_progress", "0/400");
  EXPECT_EQ(Diamonds(), diamonds + 150);
  player.Tap("p_btn_buy_money").Sees("HudItemCollectionMediator");
}

TEST_F(ShopStory, TheStallRefreshesOnceForFreeAndTheBoatBringsAChest) {
  const int64_t diamonds = Diamonds();
  player.TapBuilding("auction_house").Tap("city_building_npc_store").Tap("p_btn_refresh_free");
  player.Tap("p_btn_refresh").Tap("DiamondConsumeUIMediator/p_btn_confirm");
  // Two refreshes cost 20 diamonds together, so the first really was free.
  EXPECT_EQ(Diamonds(), diamonds - 20);
  player.CloseWindows().Open("LimitedTimeChestCollectUIMediator").Hurry("Gift:OpenBigTimerChest");
  // The window is left before the answer comes, yet what was in the chest is still shown.
  player.Tap("id_uppercase_collect").Back().SeesNo("LimitedTimeChestCollectUIMediator").Calm();
  player.Sees("HudItemCollectionMediator");
  EXPECT_FALSE(ModuleRefer::LimitedTimeChestModule().IsChestEventOpen());
}

TEST_F(ShopStory, AQuestionAboutTheStallsGoodsDoesNotBuyThoseThatTookTheirPlace) {
  // Replaces what lies in the stall's place 1 on the server, as if the goods had changed without
  // the player's doing.
  const auto show = [this](const char* goods) {
    const int32_t id = ConfigRefer::NpcStoreConfig().s2i(goods);
    player.Put("npc_store", Json::Object({{"uid", Uid()}, {"goods", Json::Object({{"1", id}})}}));
  };
  player.TapBuilding("auction_house").Tap("city_building_npc_store").CloseWindows();
  show("stall_stamina");
  player.TapBuilding("auction_house").Tap("city_building_npc_store").Tap("p_btn_buy");
  player.Sees("DiamondConsumeUIMediator/p_btn_confirm");
  // The question was asked about stall_stamina. Confirming it now must not buy the shield that
  // took its place, so the player is told and keeps his diamonds.
  show("stall_shield");
  const int64_t diamonds = Diamonds();
  player.Tap("DiamondConsumeUIMediator/p_btn_confirm").Sees("[toast_offer_changed]").Wait(3s);
  EXPECT_EQ(Diamonds(), diamonds);

  show("stall_building");
  const int64_t speedUps = Owned("item_building_speedup_5m");
  // Another command goes first, so the purchase is still waiting when the window closes. Unlike an
  // order in the shop, it isn't withdrawn.
  player.Hurry("Player:SetSetting");
  ModuleRefer::SettingModule().SetDisplayEquipment(true, {});
  player.Tap("p_btn_buy").CloseWindows().Calm();  // who leaves before its turn has bought it all the same
  EXPECT_EQ(Owned("item_building_speedup_5m"), speedUps + 1);
}

TEST_F(ShopStory, AnOrderTakesNothingElseAndNoMoreThanThePlayerHasSeen) {
  const int64_t diamonds = Diamonds(), week = StartTime - 6 * 3600;
  // The row says that both pieces of the discount are already used. It is put in while the window
  // still offers 2, so the order is made for something that has just ended.
  const Json usedUp = Json::Object({{"uid", Uid()},
                                    {"i_shop", ConfigRefer::ShopLinkConfig().s2i("shop_discount_tele")},
                                    {"amount", 2},
                                    {"since", week}});
  player.Tap("p_btn_store").Tap("[Offers]").Tap("p_btn_buy[2 left]").Put("shop_purchase", usedUp);
  player.Tap("StoreBuyMediator/p_btn_buy").Sees("[exception_1130]").CloseWindows();
  EXPECT_EQ(Diamonds(), diamonds) << "the discount had ended before the order came";

  const auto show = [this](const char* goods) {
    const int32_t id = ConfigRefer::NpcStoreConfig().s2i(goods);
    player.Put("npc_store", Json::Object({{"uid", Uid()}, {"goods", Json::Object({{"1", id}})}}));
  };
  player.TapBuilding("auction_house").Tap("city_building_npc_store").CloseWindows();
  show("stall_building");
  player.TapBuilding("auction_house").Tap("city_building_npc_store");
  // The fault is set before the goods change, so the tap still orders stall_building while the
  // stall already holds stall_ammo. The refusal has to name the reason.
  server.Faults(R"([{"kind": "miss"}])");
  show("stall_ammo");
  player.Tap("p_btn_buy").Sees("[The stall has other goods by now.]");
}

TEST_F(ShopStory, WhoeverLacksDiamondsIsLedToThem) {
  // The goods cost 20 diamonds, as the first story shows, so 10 aren't enough. The tap leads to
  // the diamonds on sale and takes nothing.
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"diamond", 10}}));
  player.Tap("p_btn_store").Tap("[Offers]").Tap("p_btn_buy[5 left]").Tap("StoreBuyMediator/p_btn_buy");
  player.Sees("IAPStoreUIMediator/[USD 0.99]");
  EXPECT_EQ(Diamonds(), 10);
}

class YoungShopStory : public YoungStory {};

TEST_F(YoungShopStory, ANewLevelOfTheStrongholdBringsItsPackageOnce) {
  player.TapBuilding("stronghold")
      .Tap("city_building_upgrade")
      .Tap("p_btn_instant_build")
      .Tap("p_btn_confirm");
  player.Sees("RecommendLevelGiftIapUIMediator/p_text_slogan", "*level 10*").Tap("[id_uppercase_go_to]");
  server.Control("store", Json::Object({{"errorCode", 1}}));
  player.Tap("IAPRecommendUIMediator/p_btn_buy_money").Sees("[toast_payment_failed]");
  // Loading the list again after the failed payment must not make the offer disappear.
  ModuleRefer::IAPModule().LoadIAPList(true);
  player.Wait(1s);  // the offer stays until it is bought
  player.Tap("IAPRecommendUIMediator/p_btn_buy_money").Sees("IAPPackageBuySuccessUIMediator");
  // The pause leaves time for the offer to return, which it must not do after the purchase.
  player.CloseWindows().Wait(5s).SeesNo("RecommendLevelGiftIapUIMediator");
}

TEST_F(YoungShopStory, ThePackagesButtonsHaveOneSizeAlsoWhileTheyScroll) {
  // The short wait and the drag make sure that the window is inspected while its list is moving
  // and buttons are being filled anew.
  player.Open("IAPStoreUIMediator").Wait(0.3s).DragAt({700, 600}, {700, 350});
  EXPECT_THAT(InspectWindow(*UIManager::Instance().FindUIMediator("IAPStoreUIMediator")), testing::IsEmpty());
}

TEST_F(YoungShopStory, NothingIsToldOfAPackageThatIsBoughtAlready) {
  player.TapBuilding("stronghold").Tap("city_building_upgrade").Tap("p_btn_instant_build");
  // The packages requested on reaching the new level come late, while the player is already in the
  // store. The offer that belongs to them must not turn up after he has bought it.
  player.Hurry("Player:GetIapPackages").Tap("p_btn_confirm").Tap("p_btn_iap").Calm().Wait(1s);
  ModuleRefer::LevelGiftModule().GoLevelPackage(10);
  player.Tap("IAPRecommendUIMediator/p_btn_buy_money").Sees("IAPPackageBuySuccessUIMediator");
  player.CloseWindows().Wait(2s).SeesNo("RecommendLevelGiftIapUIMediator");
}

TEST_F(ShopStory, BoughtGoodsComeHomeByCaravan) {
  const int64_t before = Owned("item_building_speedup_1h");
  OpenTradePost().Tap("p_btn_goods#1").Tap("p_btn_buy#1").Tap("p_btn_order").Tap("p_btn_confirm");
  player.Sees("p_value_cost", "29")
      .Tap("id_uppercase_ok")
      .Tap("id_uppercase_trade_warehouse")
      .Tap("p_btn_send");
  // The goods aren't in the bag when the caravan is sent but when it arrives, so the hour has to
  // pass first.
  player.SeesNo("TradePostWarehouseUIMediator").Skip(1h);
  EXPECT_EQ(Owned("item_building_speedup_1h"), before + 1);
}

TEST_F(ShopStory, WhatWasBoughtIsGoneThoughTheMarketWasLeftBeforeTheAnswer) {
  const auto stock = [] {
    int64_t all = 0;
    // This adds up what the client believes is on the market, which is the number that could go
    // stale.
    for (const TradePostGoodsData& goods : ModuleRefer::TradePostModule().MarketGoodsList) {
      all += goods.TotalAmount();
    }
    return all;
  };
  OpenTradePost().Tap("p_btn_goods#1").Tap("p_btn_buy#1").Tap("p_btn_order");
  const int64_t before = stock();
  // No window of the market is left to receive the answer, so the module itself must take the
  // bought goods off its list.
  player.Hurry("Trade:Buy").Tap("p_btn_confirm").CloseWindows().Tap("[Mail]").Calm();
  EXPECT_LT(stock(), before);
  // The message of success doesn't interrupt the mail and appears once the player is back.
  player.Wait(1s).SeesNo("TradePostBuyGoodsSuceessUIMediator").Back();
  player.Sees("TradePostBuyGoodsSuceessUIMediator");
}

TEST_F(ShopStory, ListedGoodsFindABuyerAndTheEarningsComeHomeLessTheFee) {
  const int64_t diamonds = Diamonds();
  // Sets the neighbours in motion so that somebody buys what is listed.
  server.Control("neighbours", Json::Object({{"still", false}}));
  player.TapBuilding("marketplace").Hurry("Trade:GetTradeList").Tap("city_building_trading");
  player.Tap("p_tab_sell").Tap("p_btn_list").Tap("TradePostSellGoodsUIMediator/p_btn_goods#1");
  // One step above the usual price brings up a warning that names 30, and going back to 30 removes
  // it.
  player.Tap("p_btn_price_plus").Sees("p_text_dear", "*30.").Tap("p_btn_price_minus").SeesNo("p_text_dear");
  player.Type("p_input_count", "4").Tap("p_btn_send").Calm();  // only now is it known where to
  player.Sees("p_text_hint", "id_in_transit");
  // After ten minutes 2 of the 4 pieces are sold, and the rest are taken off the market. They are
  // then listed again, retrieved and sent home.
  player.Skip(10min).Sees("[2/4]").Tap("p_btn_delist#2").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  player.Tap("p_btn_relist").Tap("p_btn_retrieve#2").Tap("p_btn_send").Skip(10min).Sees("p_btn_list");
  // Two pieces at 30 bring 60, less a fee of 3. The retrieved ones earn nothing.
  EXPECT_EQ(Diamonds(), diamonds + 2 * 30 - 3);

  player.Tap("p_btn_unlock").Tap("DiamondConsumeUIMediator/p_btn_confirm").Sees("p_text_used_slots", "*1/3");
}

TEST_F(ShopStory, AStallIsOnlyBoughtAtThePriceThatThePlayerHasSeen) {
  const int64_t diamonds = Diamonds();
  const auto buyStall = [this] {
    OpenTradePost().Tap("p_tab_sell").Tap("p_btn_unlock").Tap("DiamondConsumeUIMediator/p_btn_confirm");
  };
  // With the answer held back, the second visit still shows the price of the first stall, although
  // the next one costs 1,000.
  player.Hurry("Trade:UnlockTradeSlotByDiamond");
  buyStall();
  player.CloseWindows();
  buyStall();
  player.Calm().Sees("[toast_offer_changed]").Sees("p_btn_unlock", "*1,000*");
  // Only the first stall is paid for. The second order is refused because its price is no longer
  // the one that the player confirmed.
  EXPECT_EQ(Diamonds(), diamonds - 500);
}
