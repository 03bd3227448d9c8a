// Summoning beasts and making them stronger, by taps.
#include "data/config/beast.h"
#include "engine/animation/animator.h"
#include "features/beast/beast_story.h"
#include "game/driver/screen_reading.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/detail/beast_preview.h"
#include "game/features/guidance/guide/guide_module.h"

namespace {

// The detail window must be open, since neither the window nor its preview is checked for null.
// Callers fetch the preview anew each time instead of keeping the reference while windows change.
BeastPreview& PreviewOfDetail() {
  return *UIManager::Instance()
              .FindUIMediator<UIMediator>("BeastDetailUIMediator")
              ->Object()
              .GetInChildren<BeastPreview>();
}

}  // namespace

TEST_F(BeastStory, ASummonedBeastLeadsToItsDetailWhereItIsTurnedAndChanged) {
  AtAltar("info")
      .Tap("p_btn_card[Tapejara]")
      .Sees("[The Tapejara comes to you with the beast master rank Warden.]");
  player.Tap("p_btn_summon").Sees("BeastSummonUIMediator").Until("it greets its lord", [] {
    const auto* window = UIManager::Instance().FindUIMediator<UIMediator>("BeastSummonUIMediator");
    // The window and its animator may not be there yet; the condition is then false and the wait
    // goes on.
    const auto* beast = window ? window->Object().GetInChildren<engine::Animator>() : nullptr;
    return beast && beast->StateName() == "provoke";
  });
  player.Tap("p_btn_continue");
  player.Sees("p_text_beast_name", "*22 Brachiosaurus").Until("it stands there", [] {
    return PreviewOfDetail().Has3DModel();
  });
  // A copy, not a reference, for the drag turns the very object that it is read from.
  const engine::Quaternion before = PreviewOfDetail().GetRoot()->LocalRotation();
  player.Drag("p_beast_view", {150, 0});
  EXPECT_NE(PreviewOfDetail().GetRoot()->LocalRotation(), before);
  player.Tap("p_btn_next").Sees("p_text_beast_name", "*Tyrannosaurus");
  player.Tap("p_btn_previous").Sees("p_text_beast_name", "*Brachiosaurus");
  player.Tap("p_toggle_explore")
      .Sees("[Unlocks at rank 2]")
      .Tap("p_comp_btn_back_full_screen")
      .Sees("BeastMainPageUIMediator");
}

TEST_F(BeastStory, TheCeremonyOfASummonedBeastWaitsUntilItsLordIsFree) {
  // The answer to the summons arrives while the mail is open. The ceremony has to hold back until
  // the mail is closed, and it must not be lost either.
  AtAltar("info").Hurry("Beast:Unlock").Tap("p_btn_summon").Back().Tap("[Mail]").Calm().Wait(1s);
  player.SeesNo("BeastSummonUIMediator").Back().Sees("BeastSummonUIMediator");
}

TEST_F(BeastStory, TheBeastThatAGuideNamesIsBroughtIntoView) {
  const auto beasts = ConfigRefer::BeastConfig().All([](const auto&) { return true; });
  GuideModule& guide = ModuleRefer::GuideModule();
  // max_element gives an iterator into the list, so the list is kept in a variable. The list holds
  // pointers, hence the second dereference.
  guide.TargetType = (*std::ranges::max_element(beasts, {}, &BeastConfigCell::Priority))->Id;
  AtAltar("info").Until("the finger has a card to point at", [&] {
    // Without a target the middle counts as 0, which fails the test below and keeps the wait
    // going. The card has to end up between the edges of a screen 1280 wide.
    const float middle = guide.CacheTarget ? ScreenReading::RectOnScreen(*guide.CacheTarget).Center().x : 0;
    return middle > 0 && middle < 1280;
  });
}

TEST_F(BeastStory, AllLevelsThatFoodBringsAreAnnouncedTogetherAndRewarded) {
  const int64_t genes = Owned("item_beast_genes_20");
  AtAltar("info").Tap("p_btn_level_up").Type("p_input_count[Feast]", "2").Sees("[Level 24]").Tap("p_btn_use");
  // The announcement is held back while the main page is open. Once that is closed, one window
  // tells of level 24, and confirming it must not bring up another for the levels between.
  player.SeesNo("BeastLevelUpUIMediator").Close("BeastMainPageUIMediator");  // it is still there
  player.Sees("p_value_level", "24").Tap("p_btn_confirm").SeesNo("BeastSquadLevelupUIMediator");
  EXPECT_EQ(Owned("item_beast_genes_20"), genes + 6);
}

TEST_F(BeastStory, SelectingAllStopsAtTheLevelThatTheAltarAllows) {
  // The food is ordered and the window opened again before the answer, so the second selection is
  // made for a beast that still seems to have room. When level 30 of 30 arrives, that selection
  // has to fall back to 0 and the five remaining items stay untouched.
  AtAltar("info").Tap("p_btn_level_up").Tap("p_btn_max").Hurry("Item:").Tap("p_btn_use").Back();
  player.Tap("p_btn_level_up").Tap("p_btn_max").Calm().Sees("p_input_count[Feast]", "0");
  EXPECT_EQ(Owned("item_beast_exp_5000"), 5);
  player.CloseWindows();
  AtAltar("info")
      .Sees("p_text_beast_level", "*30/30")
      .Tap("p_btn_level_up")
      .Tap("[id_uppercase_go_to_upgrade]")
      .Sees("city_building_upgrade");
}

TEST_F(BeastStory, ALackingMaterialIsComposedAndItsPieceForgedAndWorn) {
  OpenDetail("Tyrannosaurus")
      .Tap("p_btn_slot#1")
      .Tap("BeastForgeMaterialComponent[1/2]/p_item_frame")
      .Sees("p_value_require", "1/2");
  // One of the two materials is lacking. Composing it turns 1/2 into 2/2, and forging then uses up
  // both, which is why none is left at the end.
  player.Tap("p_btn_synthesize")
      .Sees("BeastArmoryUIMediator/p_text_item_name", "Fine fang")
      .Tap("p_btn_compose")
      .Close("BeastArmoryUIMediator");
  player.Sees("p_value_require", "2/2").Close("BeastMaterialUIMediator");
  player.Tap("p_btn_forge").Sees("[beast_equipment_forged]").Tap("p_btn_forged").Tap("p_btn_equip");
  EXPECT_NE(Beast("tyrannosaurus").GetEquipment(1), 0);
  EXPECT_EQ(Owned("item_beast_material_1_2"), 0);
}

TEST_F(BeastStory, AQuickUpgradeCostsItsPriceAndChangesArmourAndSkills) {
  const int64_t diamonds = Diamonds();
  OpenDetail("Tyrannosaurus")
      .Tap("p_btn_rank_up")
      .Sees("p_text_skill_name", "Rallying roar")
      .Tap("p_btn_quick");
  // The price is read before the window closes. std::stoll stops at the first character that is no
  // digit, so the price must be shown without separators.
  const int64_t price = std::stoll(player.Read("p_value_diamond"));
  player.Tap("BeastQuickUpgradeUIMediator/p_btn_confirm")
      .SeesNo("BeastRankLevelUpUIMediator")
      .Sees("p_value_rank", "3");
  EXPECT_EQ(Diamonds(), diamonds - price);
  EXPECT_EQ(Beast("tyrannosaurus").AllSkills().size(), 3u);
  // The armour appears some time after the rank has changed, so this waits for one piece in each
  // of the two layers instead of checking once.
  player.Until("the new armour lies over the old", [] {
    return PreviewOfDetail().GetCustomizations().size() == 1 &&
           PreviewOfDetail().GetCustomizations2().size() == 1;
  });
  player.Tap("p_btn_benefit_detail").Sees("[beast_level_benefits]").Sees("[beast_genetic_mod_benefits]");
}

TEST_F(BeastStory, ARankIsRaisedOnceThoughItsWindowWasOpenedAgain) {
  OpenDetail("Tyrannosaurus").Tap("p_btn_rank_up").Tap("p_btn_quick").Hurry("Beast:QuickUpgradeRank");
  // The first order is still under way when the same upgrade is confirmed again. The rank goes
  // from 2 to 3, and the second order must not carry it to 4.
  player.Tap("BeastQuickUpgradeUIMediator/p_btn_confirm").Back().Tap("p_btn_quick");
  player.Tap("BeastQuickUpgradeUIMediator/p_btn_confirm").Calm().SeesNo("BeastQuickUpgradeUIMediator");
  EXPECT_EQ(Beast("tyrannosaurus").rank, 3);

  player.CloseWindows();
  OpenDetail("Stegosaurus").Tap("p_btn_rank_up").Hurry("Beast:UpgradeRank");
  // The reopened window still shows the old rank. When the answer comes it has to move on to tier
  // 3 by itself and offer the next upgrade.
  player.Tap("BeastRankLevelUpUIMediator/p_btn_confirm").Back().Tap("p_btn_rank_up").Calm();
  player.Sees("BeastRankLevelUpUIMediator/p_value_beast_tier_1", "3").Sees("p_btn_quick");
}

TEST_F(BeastStory, APieceThatIsBeingForgedIsNeitherForgedAgainNorLeftBehind) {
  // Forging takes two of each material, so four would pay for two pieces. Two being left proves
  // that the second tap on the button did not forge again.
  Own("item_beast_material_1_2", 4);
  Own("item_beast_material_2_2", 4);
  OpenDetail("Tyrannosaurus").Tap("p_btn_slot#1").Hurry("Beast:ForgeEquipment").Tap("p_btn_forge").Back();
  // The quick upgrade is confirmed while the piece is still in the making. It has to be refused,
  // or the rank would rise without that piece; so the rank stays 2.
  player.Tap("p_btn_slot#1").Tap("p_btn_forge").Back().Tap("p_btn_rank_up").Tap("p_btn_quick");
  player.Tap("BeastQuickUpgradeUIMediator/p_btn_confirm").Calm();
  EXPECT_EQ(Beast("tyrannosaurus").rank, 2);
  EXPECT_EQ(Owned("item_beast_material_1_2"), 2);
  player.Back().Back().Tap("p_btn_slot#1").SeesNo("p_btn_forge").Hurry("Beast:Equip").Tap("p_btn_equip");
  // The piece is ordered to be worn a second time before the first order is answered, and it must
  // end up worn all the same.
  player.Tap("p_btn_slot#1").Tap("p_btn_equip").Calm().Sees("[beast_equipment_worn]");
}

TEST_F(BeastStory, StarsCostGenesAndLeadToAnEvolution) {
  OpenDetail("Tyrannosaurus")
      .Sees("p_icon_progress_dot")
      .Tap("p_btn_enhance")
      .Sees("p_value_requirement", "260/80");
  // The first star costs 80 of 260 genes and leaves 180; the second costs 100 and leaves 80. Two
  // more items of 20 genes make 120, which does not cover the next step, as the last marker shows.
  player.Tap("p_btn_activate").Sees("p_value_requirement", "180/100").Sees("p_text_benefit_new", "Health*");
  player.Tap("p_btn_activate").Sees("BeastStarLevelUpUIMediator/p_text_star_class", "2");
  player.Tap("p_btn_get_more").Type("p_input_count", "2").Tap("p_btn_use");
  player.Sees("p_value_requirement", "120/*").Close("BeastStarLevelUpUIMediator");
  player.Sees("p_value_gene", "120").Sees("p_icon_progress_dot_cannot");
}

TEST_F(BeastStory, SkillsAreResetOnceTheMilitaryRankAllowsIt) {
  const auto notes = [] { return ModuleRefer::BeastModule().GetSkillExpCount(); };
  const int64_t before = notes();
  OpenDetail("Tyrannosaurus").Tap("p_btn_skills").Tap("p_btn_level_up[Rend]");
  player.Tap("BeastSkillLevelUpMediator/p_btn_level_up").Sees("p_text_res", "2,300");
  // The first attempt is refused for want of rank, and the message leads to the window where the
  // rank is raised. The second attempt goes through.
  player.Tap("BeastSkillListMediator/p_btn_reset").Sees("[This reset needs the beast master rank Tamer.]");
  player.Tap("[beast_control_rank_view_button]").Tap("p_btn_next").Sees("p_text_military_2", "Ranger");
  player.Tap("p_btn_military_plus")
      .Tap("[id_uppercase_use]")
      .Tap("[id_uppercase_use]")
      .Wait(1s)
      .CloseWindows();
  AtAltar("military_rank").Sees("p_text_military", "Tamer").CloseWindows();
  OpenDetail("Tyrannosaurus")
      .Tap("p_btn_skills")
      .Tap("BeastSkillListMediator/p_btn_reset")
      .Sees("p_item_table", "*100*");
  player.Tap("p_btn_confirm").SeesNo("BeastMilitaryResetUIMediator");
  // A reset gives back the whole price of the skill level, so the notes are the same as before it
  // was raised.
  EXPECT_EQ(notes(), before);
}
