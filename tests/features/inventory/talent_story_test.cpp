// Talents as the player learns, switches, resets and uses them.
#include "data/db/user_info_ext.h"
#include "game/features/economy/resources/resource_module.h"
#include "inventory_story.h"

using namespace std::chrono_literals;

// Drives the talent windows through the player's taps and reads the results from labels, locks and
// marks. The helpers return the driver, so a check can follow a tap in one chain. OpenTrees starts
// from the HUD, while OpenTalent and SeesLevel need the tree window to be open already. Stories
// about switching first write VIP rows. Between Hurry and Calm, taps no longer wait for answers,
// which shows what the client does while a request is still under way.
class TalentStory : public InventoryStory {
 protected:
  static constexpr const char* CloseInfo = "LordTalentInfoMediator/p_comp_btn_close";

  Driver& OpenTrees() { return player.Tap("p_btn_talents").Tap("p_btn_trees").Sees("LordTalentMediator"); }
  Driver& OpenTalent(const std::string& group) { return player.Tap(group + "/p_talent_button"); }
  Driver& SeesLevel(const std::string& group, const std::string& level) {
    return player.Sees("LordTalentMediator/" + group + "/p_talent_level", level);
  }
  // The row names job 77, which BecomeVip supplies. Called alone, this sets the points without
  // making the job run.
  void SetVipPoints(int64_t points) {
    player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"vip_points", points}, {"vip_job_id", 77}}));
  }
  void BecomeVip() {
    const int64_t tomorrow = StartTime + 86'400;
    // The job goes in before the points, so job 77 already exists when user_info_ext is written.
    // It runs from StartTime for 86,400 seconds, one day.
    player.Put("user_job", Json::Object({{"uid", Uid()},
                                         {"job_id", 77},
                                         {"event_type", 22},
                                         {"state", 1},
                                         {"time_start", StartTime},
                                         {"time_end", tomorrow}}));
    SetVipPoints(1'000'000'000);
  }
};

TEST_F(TalentStory, ALockedGroupLeadsToItsRequirementWhichIsLearned) {
  player.Tap("HudPlayerInfoMediator/p_btn_avatar").Tap("p_btn_talent").Sees("talent_march_size/_lock");
  OpenTalent("talent_march_size").Sees("p_requirement_grid/p_talent_level", "Level 3");
  // The requirement's own button leads on to the talent that is missing, so the player need not
  // look for it in the tree.
  player.Tap("p_requirement_grid/p_talent_button").Sees("p_dlg_title_text", "Marksmen");
  player.Tap("p_btn_use_point")
      .Sees("p_level_0/p_value_benefit", "2*%")
      .Sees("p_level_1/p_value_benefit", "+2*%");
  // Maxing goes past the required level 3 to 5/5, so the lock must go at once, without reopening
  // the tree.
  player.Tap("p_btn_max").Sees("p_text_hint_lv_full").Tap(CloseInfo);
  SeesLevel("talent_ranged", "5/5").SeesNo("talent_march_size/_lock").Sees("p_text_talent_points", "*2");

  // Two points are left and the answers are not awaited. The first goes to talent_march_size, so
  // p_btn_max may spend only one on talent_infantry and stops at 1/5. A client that deducted
  // points only after an answer would ask for too many.
  player.Hurry();
  OpenTalent("talent_march_size").Tap("p_btn_use_point").Tap(CloseInfo);
  OpenTalent("talent_infantry").Tap("p_btn_max").Tap(CloseInfo).Calm();
  SeesLevel("talent_march_size", "1/5").Sees("p_tab_1_nml", "War 13");
  SeesLevel("talent_infantry", "1/5");
}

TEST_F(TalentStory, OnlyAVipSwitchesTheSchemeAndThenAllCellsChange) {
  // Without points the switch ends in a message box, which has to be closed before the story can
  // go on.
  SetVipPoints(0);
  OpenTrees().Tap("p_btn_quick_switch_2/p_btn_switch").Tap("MessageBoxOneMediator/p_btn_close");
  BecomeVip();
  player.Tap("p_tab_2_nml");
  OpenTalent("talent_research").Tap("p_btn_max").Tap(CloseInfo);
  OpenTalent("talent_inspiration").Tap("p_btn_use_point").Tap(CloseInfo);
  // The switch is still unanswered when p_btn_max is tapped for talent_gathering. That tap was
  // meant for the first set, so it must not spend points of the second.
  player.Hurry().Tap("p_btn_quick_switch_2/p_btn_switch");
  OpenTalent("talent_gathering").Tap("p_btn_max").Tap(CloseInfo).Calm();  // he has seen the first set's level
  player.Sees("[toast_quick_talent_success]");
  // The second set is untouched: talent_inspiration, learned a moment ago in the first, reads 0/1
  // here, and all 19 points are free.
  SeesLevel("talent_gathering", "0/5");
  SeesLevel("talent_inspiration", "0/1").Sees("p_text_talent_points", "*19");

  player.Tap("p_btn_quick_switch_1/p_btn_switch")
      .Sees("p_text_talent_points", "*1")
      .Tap("p_comp_btn_close_full_screen");
  // The window has to be closed and opened again, because the tree to begin with is chosen on
  // opening.
  OpenTrees().Sees("p_talent_tree_2").SeesNo("p_talent_tree_1");  // it has more points now
}

TEST_F(TalentStory, TheTreeOpensThatHoldsTheSkillOrTheAdvisedTalent) {
  player.Tap("p_btn_talents").Tap("p_view_detail[Rich harvest]").Tap("p_btn_go_to_talents");
  // The windows are closed so that the guide's link has to find its own way to the talent.
  player.Sees("p_talent_tree_2").CloseWindows();
  player.Follow("goto_talent").Sees("LordTalentInfoMediator/p_dlg_title_text", "Gathering");
}

TEST_F(TalentStory, ARefusedSwitchLeavesTheMarkOnTheSchemeInForce) {
  BecomeVip();
  // The points are taken away after BecomeVip, which sets them itself. The other order would leave
  // a real VIP, and the switch would succeed.
  SetVipPoints(0);
  ModuleRefer::PlayerModule().UserInfoExt()->vip_points = 1'000'000'000;  // only the client believes it
  OpenTrees().Tap("p_btn_quick_switch_2/p_btn_switch");
  // The client lets the tap through but the server refuses it, so the mark has to stay on the
  // first scheme.
  player.Sees("p_btn_quick_switch_1/p_quick_switch_selected")
      .SeesNo("p_btn_quick_switch_2/p_quick_switch_selected");
}

TEST_F(TalentStory, AResetIsBoughtAndGivesThePointsBack) {
  // The one button buys the missing item and uses it. Points from both trees come back, which is
  // why the Economy tab is checked too.
  OpenTrees().Tap("p_btn_reset").Tap("p_btn_get_and_use").Sees("p_text_talent_points", "*19");
  // With the points gone, what talent_fury requires is no longer met, so its lock returns.
  SeesLevel("talent_fury", "0/1").Sees("talent_fury/_lock").Sees("p_tab_2_nml", "Economy 0");
}

TEST_F(TalentStory, AResetIsOnlyOfferedForASetThatThePlayerSees) {
  BecomeVip();
  // The reset is tapped while the switch is unanswered, when the set on screen is about to change.
  // The tap must not open the purchase window.
  OpenTrees().Hurry().Tap("p_btn_quick_switch_2/p_btn_switch").Tap("p_btn_reset").Calm();
  player.Sees("[toast_quick_talent_success]").SeesNo("SingleItemUseOrBuyMediator");
}

TEST_F(TalentStory, ASkillCountsItsEffectAndThenItsCoolDown) {
  player.Tap("p_btn_talents")
      .Tap("p_view_detail[Forced march]")
      .Sees("p_case_locked")
      .SeesNo("p_btn_activate");
  player.Tap("p_view_detail[Battle fury]").Tap("p_btn_activate").SeesNo("LordTalentActiveMediator");
  // Just under 30 minutes remain, since a few seconds have passed after the activation.
  player.Tap("p_btn_talents").Tap("p_view_detail[Battle fury]").Sees("p_value_talent_ongoing", "00:29:*");
  // The cool-down runs from the activation, not from the end of the effect: 8 h less 31 min is
  // 7:29:00, and the seconds spent on taps bring it to 07:28.
  player.Skip(31min).Sees("p_case_unlocked/p_value_talent_cd", "07:28:*").SeesNo("p_talent_ongoing");
  player.Skip(8h).SeesNo("p_talent_cd").Tap("p_btn_activate").SeesNo("LordTalentActiveMediator");
}

TEST_F(TalentStory, AGainSkillFliesItsResourcesIn) {
  // Read before the skill is used, so that the gain can be checked exactly and not just as some
  // increase.
  const int64_t gold = ModuleRefer::ResourceModule().Gold();
  player.Tap("p_btn_talents").Tap("p_view_detail[Rich harvest]").Tap("p_btn_activate");
  player.Sees("HudItemCollectionMediator");
  EXPECT_EQ(ModuleRefer::ResourceModule().Gold(), gold + 10'000);
}
