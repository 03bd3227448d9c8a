// Badges: put into buildings, raised, taken apart and forged.
#include "data/config/building_badge.h"
#include "data/config/buildings.h"
#include "data/config/items.h"
#include "data/config/rural.h"
#include "data/db/city_tile.h"
#include "data/db/user_info_ext.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/badges/badge_window.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

class BadgeStory : public Story {
 protected:
  static int64_t Experience() { return ModuleRefer::BuildingBadgeModule().GetBadgeExpAmount(); }
  // Names the item of the badge in the highest building of this type, or gives an empty string
  // when it holds none. The player must have such a building, for the tile is not checked.
  static std::string BadgeOf(const char* building) {
    const auto tile = DBRefer::CityTileDatabase().GetMaxLevelCell(building);
    const auto* badge = ConfigRefer::BuildingBadgeMainConfig().Find(tile->i_badge);
    return badge ? ConfigRefer::ItemlistConfig().i2s(badge->GetItemInternalId()) : "";
  }
  Driver& OpenBadges() { return player.TapBuilding("stronghold").Tap("city_building_banners"); }
};

TEST_F(BadgeStory, ABadgeIsInsertedReplacedAndRaised) {
  OpenBadges().Tap("p_btn_slot[Shooting range]").Tap("p_item_slot#1").Tap("p_btn_equip");
  EXPECT_EQ(BadgeOf("range"), "item_war_badge_1");
  player.Tap("p_item_slot#3").Tap("p_btn_replace");
  EXPECT_EQ(BadgeOf("range"), "item_noble_war_badge_1");
  const int64_t experience = Experience();
  player.Tap("p_btn_enhance_2").Sees("ItemViewUpgradeUIMediator").Tap("p_btn_continue");
  EXPECT_EQ(BadgeOf("range"), "item_noble_war_badge_2");
  // Raising the badge costs 600 experience, taken from what was there after the replacement and
  // not from the start of the test.
  EXPECT_EQ(Experience(), experience - 600);
  player.Back().Tap("p_btn_view_benefit").Sees("p_stats_table/[Health]");
}

TEST_F(BadgeStory, DiamondsMakeUpForMissingParts) {
  // A single point of experience is far too little, so the upgrade has to ask for diamonds.
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"building_badge_exp", 1}}));
  const int64_t diamonds = Diamonds();
  OpenBadges().Tap("p_item_frame[Barracks]").Tap("p_btn_enhance_1").Tap("p_btn_confirm");
  player.Sees("ItemViewUpgradeUIMediator");
  EXPECT_EQ(BadgeOf("barracks"), "item_war_badge_2");
  EXPECT_EQ(Diamonds(), diamonds - 30);
}

TEST_F(BadgeStory, WhatIsAgreedToIsDoneThoughTheMissingPartsComeBeforeIt) {
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"building_badge_exp", 1}}));
  const int64_t diamonds = Diamonds();
  OpenBadges().Tap("p_item_frame[Barracks]").Tap("p_item_slot#3").Hurry("BuildingBadge:");
  player.Tap("p_btn_decompose").Tap("ItemDecomposeUIMediator/p_btn_confirm").Tap("p_item_slot#1");
  player.Tap("p_btn_enhance_1").Tap("ResourceNotEnoughMediator/p_btn_confirm");
  // The player agreed to pay while he had 1 point. Now 1,000 arrive before his order is carried
  // out, so nothing is missing any more: the badge is raised and the diamonds stay.
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"building_badge_exp", 1000}}));
  player.Sees("ResourceNotEnoughMediator/p_text_amount").Calm();  // he still reads what he has agreed to
  player.Sees("ItemViewUpgradeUIMediator");
  EXPECT_EQ(BadgeOf("barracks"), "item_war_badge_2");
  EXPECT_EQ(Diamonds(), diamonds);
}

TEST_F(BadgeStory, TheRaisedBadgeStaysChosen) {
  OpenBadges().Tap("p_tab_enhance").Tap("p_btn_enhance").Sees("p_text_name_top", "Great war badge");
  // Raising changes the badge into another item and the filter rebuilds the list, yet the choice
  // has to follow the badge through both.
  player.Sees("p_text_max_level").Tap("p_tab_1").Sees("p_text_name_top", "Great war badge");
}

TEST_F(BadgeStory, TheListScrollsToTheRaisedBadge) {
  // One badge of each kind makes the list long enough to scroll.
  for (const auto* badge : ConfigRefer::BuildingBadgeMainConfig().Rows()) {
    player.Put("package",
               Json::Object({{"uid", Uid()}, {"i_item", badge->GetItemInternalId()}, {"quantity", 1}}));
  }
  OpenBadges().Tap("p_tab_enhance").Drag("p_badge_table", {0, -300});
  const auto* list =
      FindWindow<BuildingBadgeUIMediator>()->GetWithUniqueName<engine::ScrollView>("_scrollView");
  // The position runs from 1 at the top to 0 at the bottom. The drag has to leave the top first,
  // or the check after the upgrade would prove nothing.
  EXPECT_LT(list->NormalizedPosition().y, 0.5f);
  player.Tap("p_btn_enhance").Wait(1s);
  EXPECT_GT(list->NormalizedPosition().y, 0.9f) << "the worn badges come first";
}

TEST_F(BadgeStory, ThePageThatRaisesBadgesShowsWhatWasOrderedBeforeItOpened) {
  // Sends an order, opens the page before the answer and reads its list twice. The list has to
  // change when the answer comes, and then match the one that the page shows when it is opened
  // afresh.
  const auto order = [this](const char* slot, const char* badge, const char* button) {
    player.Tap(slot).Tap(badge).Hurry("BuildingBadge:").Tap(button);
    // Of the three orders, dismantling is the one that asks first.
    if (player.Count("ItemDecomposeUIMediator") > 0) {
      player.Tap("ItemDecomposeUIMediator/p_btn_confirm");
    }
    player.Back().Tap("p_tab_enhance");
    const std::string before = player.Read("p_badge_table");
    const std::string after = player.Calm().Read("p_badge_table");
    EXPECT_NE(after, before) << button;
    player.Tap("p_tab_insert").Tap("p_tab_enhance");
    EXPECT_EQ(after, player.Read("p_badge_table")) << button;
    // Back on the first page, where the next order begins.
    player.Tap("p_tab_insert");
  };
  OpenBadges();
  order("p_item_frame[Barracks]", "p_item_slot#4", "p_btn_forge_2");
  order("p_btn_slot[Shooting range]", "p_item_slot#1", "p_btn_equip");
  order("p_item_frame[Barracks]", "p_item_slot#3", "p_btn_decompose");
}

TEST_F(YoungStory, ThePageThatRaisesBadgesShowsAPlayersFirstOneOnceItIsForged) {
  player.Put("city_tile", Json::Object({{"uid", Uid()},
                                        {"i_slot", ConfigRefer::RuralSlotConfig().s2i("1001")},
                                        {"i_building", ConfigRefer::BuildingsConfig().s2i("stronghold_15")},
                                        {"level", 15}}));
  // The pieces that activating the drawing uses up.
  Own("item_map_scrap", 3);
  player.CloseWindows().Open("BuildingBadgeUIMediator").Tap("p_btn_slot[Barracks]").Tap("[ACTIVATE]");
  player.Tap("p_btn_continue").Wait(1s).Hurry("BuildingBadge:").Tap("p_btn_forge_2");
  player.Back().Tap("p_tab_enhance");
  // Without a badge there is nothing to raise and no button. It has to appear on the open page as
  // soon as the forged badge arrives.
  player.SeesNo("p_btn_enhance").Calm().Sees("p_btn_enhance");
}

/// Drawn badges have no buildings.
TEST_F(BadgeStory, EveryPageCanBeLookedAtWithMadeUpBadges) {
  player.Open("BuildingBadgeUIMediator");
  // Set after the window is open, so the pages opened from here on work with the made-up badges.
  ModuleRefer::BuildingBadgeModule().isDebug = true;
  for (int i = 0; i < 5; ++i) {
    player.Tap("p_tab_enhance").Tap("p_tab_dismantle").Tap("p_tab_insert");
    player.Tap("p_btn_view_benefit").Sees("BuildingBadgeStatsUIMeaditor").Back();
  }
  player.Open("BuildingBadgeDetailsUIMediator").Sees("p_text_name_top", "Noble war badge V");
  player.Sees("p_value_item", "100,000/*");
}

TEST_F(BadgeStory, OnlyWhatThePlayerWasAskedAboutIsDismantled) {
  const int64_t noble = Owned("item_noble_war_badge_1");
  OpenBadges().Tap("p_btn_slot[Shooting range]").Tap("p_item_slot#1").Hurry("BuildingBadge:");
  // The noble badge is chosen while the war badge is still on its way into the building. That
  // answer changes the list under the open question.
  player.Tap("p_btn_equip").Tap("p_item_slot#2").Sees("p_text_name_top_right", "Noble war badge I");
  // The confirmation comes after the answer. It has to take the noble badge named in the question,
  // not whatever now lies in its slot, nor the badge just put in.
  player.Tap("p_btn_decompose").Calm().Tap("ItemDecomposeUIMediator/p_btn_confirm");
  player.SeesNo("ItemDecomposeUIMediator").SeesNo("p_btn_remove");
  EXPECT_EQ(BadgeOf("range"), "item_war_badge_1");
  EXPECT_EQ(Owned("item_noble_war_badge_1"), noble - 1);
}

TEST_F(BadgeStory, WhatIsOrderedForABadgeInUseSparesTheOneThatHasReplacedIt) {
  const int64_t experience = Experience();
  OpenBadges().Tap("p_item_frame[Barracks]").Tap("p_item_slot#1").Hurry("BuildingBadge:");
  // First case: the badge is ordered out and replaced before the answer. The removal was meant for
  // the old badge, so the noble one stays.
  player.Tap("p_btn_remove").Tap("p_item_slot#3").Tap("p_btn_replace").Calm();
  EXPECT_EQ(BadgeOf("barracks"), "item_noble_war_badge_1");
  player.Tap("p_item_slot#2").Hurry("BuildingBadge:").Tap("p_btn_replace").Back().Tap("p_tab_enhance");
  // Second case: the page still shows the noble badge as the one in use, and raising it is
  // ordered. By then the war badge has replaced it, and the unchanged experience at the end shows
  // that nothing was raised.
  player.Sees("p_text_name_top", "Noble war badge I").Tap("p_btn_enhance").Calm();
  player.Sees("p_text_name_top", "War badge").Tap("p_tab_insert").Tap("p_item_frame[Barracks]");
  player.Tap("p_item_slot#3").Hurry("BuildingBadge:").Tap("p_btn_replace").Back().Tap("p_tab_dismantle");
  // Third case: the question about the badge in use is answered after another has been sent to
  // replace it. Agreeing must not take the newcomer out of the building.
  player.Tap("p_btn_select[In use]").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]").Calm();
  EXPECT_EQ(BadgeOf("barracks"), "item_noble_war_badge_1");
  EXPECT_EQ(Experience(), experience);
}

TEST_F(BadgeStory, DismantlingGivesTheShownExperienceAndAsksForWornBadges) {
  const int64_t experience = Experience();
  OpenBadges().Tap("p_tab_dismantle").Tap("p_btn_select[Watch badge]").Sees("p_value_gain", "200");
  // Dismissing the first choice takes the 200 of the watch badge away and leaves the 400 of the
  // great trade badge.
  player.Tap("p_btn_select[Great trade badge]").Tap("p_btn_dismiss#1").Sees("p_value_gain", "400");
  // Changing the tab empties the selection, so the 900 below come from the lore badge alone.
  player.Tap("p_tab_4").Sees("p_value_gain", "0");
  player.Tap("p_btn_select[Noble lore badge II]").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  player.Sees("p_value_gain", "900")
      .Tap("p_btn_dismantle")
      .Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  player.Sees("p_value_gain", "0");
  EXPECT_EQ(Experience(), experience + 900);
  // The lore badge was worn in the university, which is why it had to be confirmed, and its place
  // is empty now.
  EXPECT_EQ(BadgeOf("university"), "");
}

TEST_F(BadgeStory, ADrawingIsActivatedForgedFromAndTheBadgeInsertedAtOnce) {
  OpenBadges().Tap("p_btn_slot[Wall]").Tap("p_item_slot#2").Tap("p_btn_activate_1").Tap("p_btn_confirm");
  player.Sees("ItemViewUnlockUIMediator").Tap("p_btn_continue").Tap("p_btn_forge_2");
  // This button of the news window puts the forged badge straight into the wall, with no visit to
  // the slot.
  player.Sees("ItemViewForgeUIMediator").Tap("p_btn_operatiion");
  EXPECT_EQ(BadgeOf("walls"), "item_watch_badge_1");
}

TEST_F(BadgeStory, NewsOfAForgedBadgeDoNotFollowThePlayer) {
  OpenBadges().Tap("p_item_frame[Barracks]").Tap("p_item_slot#4").Hurry("BuildingBadge:");
  // The answer comes when the badge's window is already closed. The second of waiting gives the
  // news a chance to appear wrongly.
  player.Tap("p_btn_forge_2").Back().Sees("p_tab_insert").Calm().Wait(1s).SeesNo("ItemViewForgeUIMediator");
}

TEST_F(BadgeStory, NewsOfAForgedBadgeWaitUntilTheHandbookIsClosed) {
  OpenBadges().Tap("p_item_frame[Barracks]").Tap("p_item_slot#4").Hurry("BuildingBadge:");
  player.Tap("p_btn_forge_2").Tap("BuildingBadgeItemViewUIMediator/p_btn_handbook").Calm().Wait(1s);
  // The handbook lies over the window that ordered the badge. The news is kept until that window
  // is on top again.
  player.SeesNo("ItemViewForgeUIMediator").Back().Sees("ItemViewForgeUIMediator");

  server.Control("gate", Json::Object({{"action", "drop"}, {"uid", Uid()}}));  // this closes all windows
  // The connection still looks alive right after the drop, so its loss is awaited first; waiting
  // just for the connection would end at once. The news has to outlast the closing of the windows.
  player.Until("the loss is noticed", [] { return !IsConnected(); }).Until("it is back", &IsConnected);
  player.SeesNo("BuildingBadgeItemViewUIMediator").Sees("ItemViewForgeUIMediator");
}
