// What the seasoned player does with the other members: research, trade, the store and gifts.
#include "data/config/alliance_research.h"
#include "data/config/gifts.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/alliance_economy.h"
#include "data/db/package.h"
#include "data/db/user_info_ext.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "support/story.h"

using namespace std::chrono_literals;

// Plays through the alliance's windows for research, donations, trade, the store and gifts. The
// player acts by tapping, while As sends requests in the name of other members, and Put changes
// rows that the open windows then have to follow. Several tests let such a change fall between two
// taps, to show that a tap doesn't act on something that has been replaced meanwhile. Skip moves
// the game's time on for marches, waits and new days, and the modules are asked directly where a
// window doesn't show the result.
class AllianceEconomyStory : public Story {
 protected:
  Driver& OpenTile(const char* tile) { return player.Tap("p_btn_alliance").Tap(tile); }
  // Seven donations use up what can be given without a pause; the next tap opens the window for
  // clearing the wait. It expects the donation window of a technology that can take all seven, or
  // its button would be gone too early.
  void DonateUntilBlocked() {
    for (int i = 0; i < 7; ++i) {
      player.Tap("p_btn_donate_a");
    }
  }
  static int64_t Honor() { return ModuleRefer::PlayerModule().UserInfoExt()->honor; }
};

TEST_F(AllianceEconomyStory, DonationsAreMadeUntilTheyHaveToWait) {
  constexpr const char* Bar = "AllianceTechDonateUIMediator/p_progress_bar_donate_value";
  OpenTile("p_btn_tech").Tap("p_btn_slot[Helping*]").Sees(Bar, "360/600");
  DonateUntilBlocked();
  // This eighth tap doesn't donate but leads to the window that clears the wait, after which the
  // countdown must have gone.
  player.Tap("p_btn_donate_a").Tap("AllianceTechClearCDUIMediator/p_btn").SeesNo("p_value_cd_time");
  // Read only now, after the player's own donations, so that a difference below can come only from
  // the ally's.
  const std::string before = player.Read(Bar);
  const auto tech = DBRefer::AllianceTechDatabase().FindCell(
      ModuleRefer::PlayerModule().AllianceID(), ConfigRefer::AllianceResearchGroupConfig().s2i("helpers"));
  player.As("Merlin", "AllianceTech:Donate",
            Json::Object({{"i_research_group", tech->i_research_group}, {"i_research", tech->i_research}}));
  EXPECT_NE(player.Read(Bar), before) << "an ally's donation moves the open bar";
}

// The overview keeps its donation entry during the wait but offers no way to it, and the button
// comes back once two hours have passed.
TEST_F(AllianceEconomyStory, TheOverviewTellsWhenTheWaitIsOver) {
  constexpr const char* Go = "_donationLayout/p_btn_goto";
  OpenTile("p_btn_tech").Tap("p_btn_slot[Helping*]");
  DonateUntilBlocked();
  player.CloseWindows().Tap("p_btn_idle_queue").Sees("_donationLayout").SeesNo(Go);
  player.Skip(2h).Sees(Go);
}

TEST_F(AllianceEconomyStory, AnOfficerResearchesWhatAllHaveGivenFor) {
  // Asks what the benefits make of a base value of 100, so the finished technology has to bring
  // the number down.
  const auto researchTime = [] {
    return ModuleRefer::BenefitModule().GetValue("calc_research_time_cost", 100);
  };
  const double before = researchTime();
  OpenTile("p_btn_tech").Tap("p_btn_mark[Bigger*]").Sees("p_tech_marked[Bigger*]");
  // Changes one column of a row of the player's alliance, or two at once if a second is named. The
  // job needs both in one row, because job_id says which job the new time_end belongs to.
  const auto put = [this](const char* table, const char* column, int64_t value, const char* other = "",
                          int64_t otherValue = 0) {
    Json row = Json::Object({{"alliance_id", ModuleRefer::PlayerModule().AllianceID()}, {column, value}});
    if (*other != 0) {
      row.Set(other, otherValue);
    }
    player.Put(table, row);
  };
  player.Tap("p_btn_research").Tap("p_btn_speed_up");
  put("alliance_ext", "fund", 54321);
  player.Sees("p_text_alliance_credits", "*54,321*");
  // A fixed end five hours ahead makes the number of speed-ups needed the same in each run.
  put("alliance_job", "job_id", ModuleRefer::PlayerModule().AllianceExt()->tech_job_id, "time_end",
      ServerTime::Now() + 5 * 3600);
  // One speed-up is used by itself first, to see that the count stays at the chosen 1 and doesn't
  // jump to another proposal.
  player.Wait(1s).Type("p_input_count", "1").Tap("p_btn_use").Sees("p_value_item_amount", "/9");
  EXPECT_EQ(player.Read("AllianceTechSpeedupUIMediator/p_input_count"), "1") << "as it was chosen";
  // Nine speed-ups have been used now and the research still isn't over, so the window stays. The
  // 31 minutes cover the rest, and the window then closes by itself.
  player.Type("p_input_count", "8").Tap("p_btn_use");
  player.Sees("AllianceTechSpeedupUIMediator").Skip(31min).SeesNo("AllianceTechSpeedupUIMediator");
  player.SeesNo("p_bottom_researching").Sees("p_value_tech_lv[Shared*]", "Level 1");
  EXPECT_LT(researchTime(), before);
  // The page for the next tier stays closed with a reason until the alliance reaches level 5, and
  // the change of level must open it without the window being opened anew.
  player.Tap("p_btn_next").Tap("p_btn_next").Sees("[These technologies need an alliance of level 5.]");
  put("alliance", "level", 5);
  player.Tap("p_btn_next").Sees("AllianceTechUIMediator/p_dlg_title_text", "Tier 3");
}

// Marking is a switch: the same tap gives a star and takes it away. If two officers tap at once,
// the second tap must not undo the first one's star.
TEST_F(AllianceEconomyStory, AStarThatTwoOfficersGiveAtTheSameMomentStays) {
  constexpr const char *Mark = "p_btn_mark[Bigger*]", *Star = "p_tech_marked[Bigger*]";
  OpenTile("p_btn_tech").Tap(Mark).Sees(Star);
  // Copies the row, because tech_mark is needed after the next tap has taken the star away.
  const auto alliance = *ModuleRefer::PlayerModule().AllianceExt();
  player.Tap(Mark).SeesNo(Star);
  server.Faults(R"([{"kind": "miss"}])");  // the other one's star is still on its way to him
  // Member 101 gives the star again on the server while the player's client still shows none, so
  // his own tap is meant to give one and not to remove it.
  player.As("101", "AllianceTech:Mark", Json::Object({{"i_research", alliance.tech_mark}}));
  player.Tap(Mark);
  server.Faults("[]");
  // The row put here doesn't mention the mark. It only brings the player up to date, so the star
  // that he sees is the one that the server has kept.
  player.Put("alliance_ext", Json::Object({{"alliance_id", alliance.alliance_id}, {"fund", 54321}}))
      .Sees(Star);
}

TEST_F(AllianceEconomyStory, ATapRightAfterTheLastDonationStartsNoResearch) {
  // The alliance's tech_job_id is 0 as long as no research is running.
  const auto research = [] { return ModuleRefer::PlayerModule().AllianceExt()->tech_job_id; };
  // A single donation fills this technology, whereupon a research button appears. A tap that was
  // meant as one more donation could hit it, so the first moment after the change is answered with
  // a message only.
  OpenTile("p_btn_tech").Tap("p_btn_slot[Bigger*]").Tap("p_btn_donate_a");
  player.Tap("AllianceTechDonateUIMediator/p_btn_research").Sees("[toast_offer_changed]");
  EXPECT_EQ(research(), 0);

  player.Back().Sees("p_btn_donate[Helping*]");
  // The same happens in the list: 9999 donated points turn the donate button of this entry into a
  // research button. The tap at once is ignored, and the one after a second counts.
  player.Put("alliance_tech",
             Json::Object({{"alliance_id", ModuleRefer::PlayerModule().AllianceID()},
                           {"i_research_group", ConfigRefer::AllianceResearchGroupConfig().s2i("helpers")},
                           {"donation", 9999}}));
  player.Tap("p_btn_research[Helping*]");
  EXPECT_EQ(research(), 0);
  player.Wait(1s).Tap("p_btn_research[Helping*]").Sees("p_btn_speed_up[Helping*]");
}

// The point on the tile stands for a reward that is waiting, so it has to go with the claim and
// may return only when the next week has ended.
TEST_F(AllianceEconomyStory, LastWeeksRewardIsClaimedOnce) {
  player.Tap("p_btn_alliance").Tap("p_tab_3_nml").Sees("p_notification_donation/p_yellow_point");
  player.Tap("p_btn_donation").Tap("p_tab_2_nml").Tap("p_btn_rewards").Tap("p_btn_claim");
  player.SeesNo("AllianceDonationRankRewardsUIMediator")
      .Back()
      .SeesNo("p_notification_donation/p_yellow_point");
  player.CloseWindows();
  // These donations belong to the current week. They must not bring the point back at once, but
  // only after the seven days that are skipped below.
  OpenTile("p_btn_tech").Tap("p_btn_slot[Helping*]");
  DonateUntilBlocked();
  player.CloseWindows().Tap("p_btn_alliance").Tap("p_tab_3_nml").Wait(1s);
  player.SeesNo("p_notification_donation/p_yellow_point").Skip(7 * 24h).Wait(1s);
  player.Sees("p_notification_donation/p_yellow_point");
}

// The first donation already fills the technology. The second is made before Calm, from a window
// opened again meanwhile, and has to end with a message to the player.
TEST_F(AllianceEconomyStory, ADonationThatIsNeededNoLongerIsNotDroppedSilently) {
  OpenTile("p_btn_tech").Tap("p_btn_slot[Bigger*]").Hurry("AllianceTech:Donate").Tap("p_btn_donate_a");
  player.Back().Tap("p_btn_slot[Bigger*]").Tap("p_btn_donate_a").Calm().Sees("[toast_offer_changed]");
}

// The purchase window is open while others buy from the same stock, so the chosen count has to
// shrink with it and the window has to close when nothing is left.
TEST_F(AllianceEconomyStory, GoodsThatAnotherMemberHasTakenAreNotOfferedOn) {
  constexpr const char* Purchase = "AllianceStorePurchaseUIMediator";
  const auto sellToMerlin = [this](int64_t count) {
    const int64_t goods = ConfigRefer::AllianceShopConfig().s2i("goods_healing_speedup_1h");
    player.As("Merlin", "AllianceStore:Buy", Json::Object({{"i_goods", goods}, {"quantity", count}}));
  };
  // Merlin is member 101 and pays for his purchases with honour, so he is given plenty of it.
  player.Put("user_info_ext", Json::Object({{"uid", 101}, {"honor", 1'000'000}}));
  OpenTile("p_btn_store").Tap("p_tab_honor").Tap("p_btn_slot[Healing*]").Type("p_input_count", "3");
  // The stock is 5: after Merlin's 4 the typed 3 is cut down to 1, and his next purchase takes the
  // last one, which closes the window with a message.
  sellToMerlin(4);
  player.Sees("AllianceStorePurchaseUIMediator/p_input_count", "1");
  sellToMerlin(1);
  player.SeesNo(Purchase).Sees("[toast_offer_changed]");

  player.Tap("p_tab_fund")
      .Tap("p_btn_slot[50 stamina]")
      .Sees("AllianceStorePurchaseUIMediator/p_input_count");
  // The alliance's fund sets a limit too. When it drops to 700, the open window has to lower the
  // amount to 2.
  player.Put("alliance_ext",
             Json::Object({{"alliance_id", ModuleRefer::PlayerModule().AllianceID()}, {"fund", 700}}));
  player.Sees("AllianceStorePurchaseUIMediator/p_value_item_amount", "/2");
}

// Whatever was marked or offered because of the alliance has to disappear with it. The conditions
// are asserted beforehand, since a count of 0 at the end would prove nothing if it had been 0 from
// the start.
TEST_F(AllianceEconomyStory, WhoIsThrownOutLeavesTheMarksBehind) {
  const AllianceModule& alliances = ModuleRefer::AllianceModule();
  const int64_t former = ModuleRefer::PlayerModule().AllianceID();
  ASSERT_EQ(alliances.GetAllianceManageRedPointCount(), 1);
  // Goes through the package list anew at each call, as the list has to change when the player is
  // thrown out.
  const auto isAlliesPackageOffered = [] {
    return std::ranges::any_of(*ModuleRefer::IAPModule().PackageList, [](const auto& package) {
      return package->s_iap_package_group == "iap_package_alliance_group_1";
    });
  };
  ASSERT_TRUE(isAlliesPackageOffered());
  Own("item_alliance_building_speedup", 99);
  ASSERT_TRUE(alliances.HasAllianceSpeedMax());
  // The player leads the alliance, so he hands it over first; member 101 can then throw him out as
  // its new leader.
  player.As(std::to_string(Uid()), "Alliance:TransferHighlord", Json::Object({{"to_uid", 101}}));
  player.As("101", "Alliance:KickUserFromAlliance",
            Json::Object({{"alliance_id", former}, {"kick_uid", Uid()}}));
  // His leaving is awaited first, and the further second gives the counts and the package list
  // time to follow.
  player.Until("he is out", [] { return !ModuleRefer::PlayerModule().IsInAllince(); }).Wait(1s);
  EXPECT_EQ(alliances.GetHudRedPointCount(), 1) << "only that he has no alliance";
  EXPECT_EQ(alliances.GetHudPriorityPointCount(), 0);
  EXPECT_EQ(alliances.GetAllianceManageRedPointCount(), 0);
  EXPECT_FALSE(isAlliesPackageOffered());
}

// With 17 hours and some minutes left, 18 hours lead less than an hour into the next day, so the
// countdown begins again at 23. The rewards window has to take the change of day just as well
// while it is open.
TEST_F(AllianceEconomyStory, ANewDaysRankingBeginsWhileItIsShown) {
  constexpr const char* Left = "AllianceDonationRankUIMediator/p_value_refreshes";
  player.Tap("p_btn_alliance").Tap("p_tab_3_nml").Tap("p_btn_donation").Sees(Left, "17:*");
  player.Skip(18h).Wait(2s).Sees(Left, "23:*");
  player.Tap("p_btn_rewards")
      .Skip(24h)
      .Wait(2s)
      .Sees("AllianceDonationRankRewardsUIMediator/p_value_refreshes", "4d 23:*");
}

// The list of goods is answered with an error. Once that has been confirmed, the store must not
// claim to be empty, because it doesn't know what is in stock.
TEST_F(AllianceEconomyStory, AStockThatTheServerKeepsBackIsNotCalledEmpty) {
  server.Faults(R"([{"kind": "answer", "match": "AllianceStore:GetGoodsList", "ok": 0, "code": 1030}])");
  OpenTile("p_btn_store").Tap("MessageBoxOneMediator/[id_uppercase_ok]").Wait(1s);
  player.Sees("AllianceStoreUIMediator").SeesNo("[alliance_shop_empty_tip]");
}

// Resources travel, so Merlin's 700 are seen only after time has been skipped, whereas Arwen's
// item is there at once. The resource request is cancelled before the items are tried.
TEST_F(AllianceEconomyStory, AlliesSendWhatIsAskedFor) {
  OpenTile("p_btn_alliance_trade").Tap("p_tab_resources").Tap("[Energy]").Tap("p_btn_request");
  player.Tap("AllianceAidConfirmUIMediator/p_btn_request").Sees("resoure_value", "0/20.0K");
  const int32_t energy = ConfigRefer::ResourceMainConfig().s2i("resource_energy");
  player.As("Merlin", "AllianceTrade:OfferRss",
            Json::Object({{"opp_uid", Uid()}, {"i_resource", energy}, {"amount", 700}}));
  player.Skip(2h).Sees("resoure_value", "700/20.0K").Tap("p_btn_cancel").Sees("res_grid");

  const int64_t owned = Owned("item_building_speedup_5m");
  player.Tap("p_tab_items").Tap("p_btn_request").Tap("AllianceTradeItemRequsetUIMediator/p_btn_request");
  player.Sees("p_text_received", "Received: 0/200");
  player.As(
      "Arwen", "AllianceTrade:OfferItem",
      Json::Object({{"opp_uid", Uid()}, {"i_item", ItemId("item_building_speedup_5m")}, {"amount", 1}}));
  player.Sees("p_text_received", "Received: 1/200");
  EXPECT_EQ(Owned("item_building_speedup_5m"), owned + 1);
  player.Back().Tap("p_btn_log").Sees("[Trade with Arwen: Building: 5 min x 1]");
  // The log loads further pages as it is scrolled, so a single drag wouldn't reach the entry
  // looked for.
  for (int pull = 0; pull < 9; ++pull) {
    player.Drag("tableview", {0, -300});
  }
  player.Sees("[2030/01/02 *]");  // on the third page
}

// Twice the same course, for asking and for helping: the request is sent, its window left and
// opened again before Calm. Once the answer is there, the second window has to close, or the same
// aid could be sent twice.
TEST_F(AllianceEconomyStory, AidThatIsUnderWayIsNotOfferedOnceMore) {
  constexpr const char *Confirm = "AllianceAidConfirmUIMediator", *Request = "left_root/p_btn_request",
                       *Help = "p_btn_help[Brangar]";
  OpenTile("p_btn_alliance_trade").Tap("p_tab_resources").Tap("[Energy]").Tap(Request);
  player.Hurry("AllianceTrade:Ask").Tap("AllianceAidConfirmUIMediator/p_btn_request").Back().Tap(Request);
  player.Sees(Confirm).Calm().SeesNo(Confirm).Sees("resoure_value", "0/20.0K").Tap("p_tab_ally_requests");
  player.Tap(Help).Hurry("AllianceTrade:Offer").Tap("AllianceAidConfirmUIMediator/p_btn_send").Back();
  player.Tap(Help).Sees(Confirm).Calm().SeesNo(Confirm);
}

// Aid with resources takes its time, so the ally's request disappears only after the hours skipped
// here. Items are sent from a window of their own, with the slider at a fifth of its way.
TEST_F(AllianceEconomyStory, AnAllyIsHelped) {
  OpenTile("p_btn_alliance_trade")
      .Tap("p_tab_resources")
      .Tap("p_tab_ally_requests")
      .Tap("p_btn_help[Brangar]");
  player.Tap("AllianceAidConfirmUIMediator/p_btn_send").Sees("[toast_assistance_sent_success]");
  player.Skip(3h).SeesNo("[Brangar]");

  player.Tap("p_tab_items")
      .Tap("p_group_header[R3]")
      .Tap("[Arwen]")
      .Slide("p_slider_track", 0.2f)
      .Tap("p_btn_send");
  player.SeesNo("AllianceTradeItemSendUIMediator").Sees("[toast_assistance_sent_success]");
}

// Arwen has two wishes. Her first is fulfilled by the first tap, and the second tap still refers
// to it. It must not be applied to the aluminium that takes its place, whose requirement is still
// 100 at the end.
TEST_F(AllianceEconomyStory, ASecondGiftNeverGoesToAnotherWish) {
  OpenTile("p_btn_alliance_trade").Tap("p_tab_items").Tap("p_group_header[R3]").Tap("[Arwen]");
  player.Hurry("AllianceTrade:OfferItem").Tap("p_btn_send").Tap("[Arwen]").Tap("p_btn_send").Calm();
  player.Wait(1s).Sees("AllianceTradeItemSendUIMediator/p_text_item_name", "Aluminium");
  player.Sees("p_text_requirement", "*100");
}

TEST_F(AllianceEconomyStory, ATapRightAfterAWishHasEndedGivesNothingElse) {
  // The stock of the resource that the second wish asks for; it shows whether a tap has given away
  // something that the player didn't choose.
  const auto aluminium = [] {
    return ModuleRefer::ResourceModule().GetResourceAmount(
        ConfigRefer::ResourceMainConfig().s2i("resource_aluminum"));
  };
  const int64_t before = aluminium();
  OpenTile("p_btn_alliance_trade").Tap("p_tab_items").Tap("p_group_header[R3]").Tap("[Arwen]");
  player.Sees("AllianceTradeItemSendUIMediator/p_text_item_name", "Building*");
  // The wish is looked up by its item, because Arwen needs its job_id to cancel it.
  const auto wish = DBRefer::AllianceTradeDatabase().First([](const AllianceTradeDatabaseCell& row) {
    return row.i_config == ItemId("item_building_speedup_5m");
  });
  player.As("Arwen", "AllianceTrade:CancelAsk", Json::Object({{"job_id", wish->job_id}}));
  // The wish has ended but the window was opened for it, so the tap brings only a message and the
  // next wish is shown. The unchanged stock proves that nothing was sent.
  player.Tap("p_btn_send").Sees("[toast_offer_changed]").Sees("p_text_item_name", "Aluminium");
  EXPECT_EQ(aluminium(), before);
  player.Tap("p_item_case_1").Tap("p_btn_send").Sees("[toast_assistance_sent_success]");  // his own choice
  EXPECT_LT(aluminium(), before);
}

// Goods take two steps: an officer buys them into the store with the alliance's fund, and members
// then buy them from there with their own honour. The shield goes through both.
TEST_F(AllianceEconomyStory, GoodsAreStockedAndBought) {
  const int64_t shields = Owned("item_peace_shield_8h"), honor = Honor();
  // A fund of four million is enough for a price of seven digits, here 3,999,600, which is only
  // 400 below it.
  player.Put("alliance_ext", Json::Object({{"alliance_id", 1}, {"fund", 4'000'000}}));
  OpenTile("p_btn_store").Tap("p_tab_fund").Tap("p_btn_slot[Teleport]").Sees("[Needs alliance level 5]");
  player.Tap("p_btn_slot[Peace*]")
      .Slide("p_slider_track", 1)
      .Sees("p_purchase/p_value_price", "3,999,600")  // with all digits, or it would say more than there is
      .Slide("p_slider_track", 0)
      .Tap("p_purchase")
      .Tap("p_tab_honor")
      .Tap("p_btn_slot[Peace*]")
      .Tap("p_purchase");
  // The purchase is awaited by its item. The honour is compared afterwards, and 450 is the price
  // of exactly one shield.
  player.Until("the shield is bought", [&] { return Owned("item_peace_shield_8h") == shields + 1; });
  EXPECT_EQ(Honor(), honor - 450);
  player.CloseWindows();
  // The entry in the alliance's log can be tapped and leads back to the honour page of the store.
  OpenTile("p_tab_3_nml").Tap("p_btn_log").Tap("p_tab_5_nml").Tap("[* bought Peace shield: 8 h x 1.]");
  player.Sees("AllianceStoreUIMediator/p_content_honor");
}

TEST_F(AllianceEconomyStory, GiftsAreSentAndOpened) {
  OpenTile("p_btn_alliance_package").Tap("p_btn_slot[Noble*]").Tap("p_btn_send_signature");
  player.Tap("p_btn_send_all").Tap("p_btn_send_anonymity").Sees("[alliance_pack_no_packages_sent_tip]");
  // A new member can't open gifts yet and is told so; after the 72 hours skipped below the same
  // gift can be claimed.
  player.Tap("p_tab_1_nml")
      .Tap("[From Merlin]")
      .Tap("p_btn_claim")
      .Sees("[toast_alliance_pack_new_member_tip]");
  constexpr const char* Claim = "AlliancePackageClaimMediator/p_btn_claim";
  constexpr const char* CloseFinds = "AlliancePackageClaimConfirmMediator/p_comp_btn_close";
  // The gift is opened, and its window left and opened again before Calm. The finds have to be
  // shown, and the reopened window must not offer the gift a second time.
  player.Skip(72h).Hurry("AllianceIapGift:ReceiveGifts").Tap(Claim).Back().Tap("[From Merlin]").Calm();
  player.Tap(CloseFinds).SeesNo("AlliancePackageClaimMediator").Tap("p_btn_claim_all");
  // The player has gone on to his mail when the finds arrive. They must not cover it, but wait
  // until he has come back.
  player.Hurry("AllianceIapGift:ReceiveGifts").Tap(Claim).CloseWindows().Tap("[Mail]");
  player.Calm().Wait(1s).SeesNo("AlliancePackageClaimConfirmMediator").Back().Tap(CloseFinds);
  OpenTile("p_btn_alliance_package").Tap("p_tab_1_nml").Sees("[alliance_pack_no_packs_tip]");
}
