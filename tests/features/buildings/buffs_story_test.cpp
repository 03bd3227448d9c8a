// City buffs, one by one and all at once.
#include "data/config/items.h"
#include "data/db/city_ext.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

// Walks the city buff windows as the scripted player and checks the timers shown, the diamonds
// spent and the buffs on record. OpenBuffs() goes through the stronghold's menu to the buff list,
// where single slots are tapped or, under p_tab_3_nml, a preset is started. Tests that start a
// preset first put rows into user_month_card, and some into city_ext too. Hurry and Calm frame
// steps that are meant to fall while an earlier command is still under way.
class BuffStory : public Story {
 protected:
  Driver& OpenBuffs() { return player.TapBuilding("stronghold").Tap("city_building_city_buff"); }
};

TEST_F(BuffStory, ABuffShowsWhatItGivesAndAsksBeforeItIsReplaced) {
  OpenBuffs()
      .Tap("p_btn_slot[War drums]")
      .Tap("p_btn_buy_and_use[Royal drums: 24 h]")
      .Sees("[Needs VIP 8]")
      .Tap("p_btn_use[War drums: 4 h]")
      .SeesNo("CityBuffDetailsUIMediator");
  // The seconds are left open: a 4 h buff reads 03:59 from just after its start until a minute has
  // passed.
  player.Sees("p_text_amplitude", "Attack +10.0%").Sees("p_progress_bar_time_value", "03:59:*");
  player.Tap("p_btn_slot[War drums]").Tap("p_btn_buy_and_use[War drums: 24 h]");
  // Cancelling must leave the details open, for the next line taps the same button there again.
  player.Tap("[id_uppercase_cancel]").Sees("CityBuffDetailsUIMediator");
  player.Tap("p_btn_buy_and_use[War drums: 24 h]").Tap("MessageBoxTwoMediator/[id_uppercase_use]");
  // The new 24 h take the place of what was left of the 4 h; if they were added, the bar would
  // read 27:59.
  player.Sees("p_progress_bar_time_value", "23:59:*");
}

TEST_F(BuffStory, ABuffThatWasOrderedBehindAnotherOneAsksBeforeItReplacesThat) {
  OpenBuffs().Tap("p_btn_slot[War drums]").Hurry();
  player.Tap("p_btn_use[War drums: 4 h]").Tap("p_btn_buy_and_use[War drums: 24 h]").Calm();
  player.Tap("MessageBoxTwoMediator/[id_uppercase_use]").SeesNo("CityBuffDetailsUIMediator");
  player.Sees("p_progress_bar_time_value", "23:59:*");
}

TEST_F(BuffStory, AShieldCoolsDownAfterItWasBroken) {
  OpenBuffs().Tap("p_btn_slot[Peace shield]").Tap("p_btn_use[Peace shield: 8 h]");
  // Nine hours outlast the 8 h shield, and a cooldown that ends at hour 10 then has about one hour
  // to go.
  player.Sees("p_progress_bar_time_value", "07:59:*").Skip(9h);
  player.Put("city", Json::Object({{"uid", Uid()}, {"peace_shield_cd_time", StartTime + 10 * 3600}}));
  player.Sees("p_text_buff_cd_time").Tap("p_btn_slot[Peace shield]").SeesNo("CityBuffDetailsUIMediator");
}

TEST_F(BuffStory, AShieldThatCannotBeRaisedNowIsLeftOutOfThePreset) {
  const auto item = [](const char* id) { return ConfigRefer::ItemlistConfig().s2i(id); };
  // The preset needs this card, good here for 30 days of 86,400 s; without it the tab offers
  // p_btn_activate, as the last test shows.
  player.Put(
      "user_month_card",
      Json::Object({{"uid", Uid()}, {"i_iap_month_card", 1}, {"expiration_date", StartTime + 30 * 86400}}));
  player.Put("city_ext",
             Json::Object({{"uid", Uid()},
                           {"city_buff_setting",
                            Json::Array({item("item_peace_shield_8h"), item("item_buff_attack_10_4h")})}}));
  OpenBuffs().Tap("p_tab_3_nml").SeesNo("_noShieldHint");
  player.Put("city", Json::Object({{"uid", Uid()}, {"peace_shield_cd_time", StartTime + 3600}}));
  player.Sees("_noShieldHint").Tap("p_btn_use").Sees("CityBuffConfigureConfirmUIMediator/_noShieldHint");
  // The confirmation was opened while the shield was barred. Lifting the cooldown now must not
  // slip it back in: one buff, the 4 h attack, is started.
  player.Put("city", Json::Object({{"uid", Uid()}, {"peace_shield_cd_time", 0}})).Wait(2s);
  player.Tap("p_btn_confirm").Sees("p_progress_bar_time_value", "03:59:*");
  EXPECT_EQ(DBRefer::CityExtDatabase().GetMyBuffDatas().size(), 1u);
}

TEST_F(BuffStory, AChoiceThatIsStillBeingSavedOutlastsTheNextOne) {
  player.Put(
      "user_month_card",
      Json::Object({{"uid", Uid()}, {"i_iap_month_card", 1}, {"expiration_date", StartTime + 30 * 86400}}));
  OpenBuffs().Tap("p_tab_3_nml").Tap("p_btn_custom").Hurry("CityBuff:SetBuff");
  player.Tap("p_case_unassigned[Peace shield]").Tap("p_btn_select[Peace shield: 8 h]").Tap("p_btn_confirm");
  // The first save is still under way when the window is left and opened again for the second
  // choice.
  player.Wait(1s).Tap("p_btn_save").Back().Wait(1s).Tap("p_btn_custom");
  player.Tap("CityBuffConfigureUIMediator/p_tab_2_nml")
      .Tap("p_case_unassigned[Market days]")
      .Tap("p_btn_select[Market days: 24 h]");
  player.Tap("p_btn_confirm")
      .Wait(1s)
      .Tap("p_btn_save")
      .Calm()
      .SeesNo("CityBuffConfigureUIMediator")
      .Tap("p_btn_custom");
  player.Sees("CityBuffConfigureUIMediator/p_value_diamond", "400");
}

TEST_F(BuffStory, EachPageOfAPresetBeginsAtItsTopAtOnce) {
  player.Open("CityBuffConfigureUIMediator").DragAt({640, 450}, {640, 250}).Wait(1s).Tap("p_tab_2_nml");
  const auto place = [] { return engine::FindActive("p_case_unassigned")->Place().Position().y; };
  // Measured right after the tab changes and again a second later: a list that still glides, or
  // jumps to its top late, gives two different values.
  const float first = place();
  player.Wait(1s);
  EXPECT_FLOAT_EQ(place(), first);
}

TEST_F(BuffStory, APresetThatIsBeingStartedIsNotPaidTwice) {
  const auto item = [](const char* id) { return ConfigRefer::ItemlistConfig().s2i(id); };
  player.Put(
      "user_month_card",
      Json::Object({{"uid", Uid()}, {"i_iap_month_card", 1}, {"expiration_date", StartTime + 30 * 86400}}));
  player.Put("city_ext", Json::Object({{"uid", Uid()},
                                       {"city_buff_setting", Json::Array({item("item_buff_gold_24h")})}}));
  const int64_t diamonds = Diamonds();
  for (int i = 0; i < 2; ++i) {
    OpenBuffs().Tap("p_tab_3_nml").Hurry("CityBuff:UseBuff").Tap("p_btn_buy_and_use").Tap("p_btn_confirm");
    // The first round leaves while its order is pending; the second orders the same preset again
    // and must be turned down, so 200 diamonds go and not 400.
    i == 0 ? player.Back() : player.Calm().Sees("[toast_offer_changed]");
  }
  EXPECT_EQ(Diamonds(), diamonds - 200);
}

TEST_F(BuffStory, APresetTakesWhatIsOwnedBuysTheRestAndLeavesOutWhatIsLocked) {
  OpenBuffs().Tap("p_tab_3_nml").Sees("p_btn_activate");
  player.Put(
      "user_month_card",
      Json::Object({{"uid", Uid()}, {"i_iap_month_card", 1}, {"expiration_date", StartTime + 30 * 86400}}));
  player.Tap("p_btn_custom");
  player.Tap("p_case_unassigned[Peace shield]").Tap("p_btn_select[Peace shield: 8 h]").Tap("p_btn_confirm");
  player.Tap("p_tab_2_nml").Tap("p_case_unassigned[Market days]").Tap("p_btn_select[Market days: 24 h]");
  player.Tap("p_btn_confirm").Sees("CityBuffConfigureUIMediator/p_value_diamond", "400");
  player.Tap("p_btn_save").SeesNo("CityBuffConfigureUIMediator");
  // Counted before the preset starts, because the shield has to come out of the bag while the
  // other buff is paid for.
  const int64_t shields = Owned("item_peace_shield_8h");
  player.Tap("p_btn_buy_and_use").Tap("p_btn_confirm").Sees("p_progress_bar_time_value", "07:59:*");
  EXPECT_EQ(Owned("item_peace_shield_8h"), shields - 1);
  EXPECT_EQ(DBRefer::CityExtDatabase().GetMyBuffDatas().size(), 2u);
}
