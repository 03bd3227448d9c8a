// The three-page view, its cases and the handbook, with the sample feature of sample_item_view.cpp.
#include <gmock/gmock.h>

#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "inventory_story.h"
#include "sample_item_view.h"

using namespace std::chrono_literals;

// Tests the shared three-page view through the sample feature, whose buttons only record their
// clicks. The tests change the stock or the window's owned list and check which page and buttons
// the right side shows. After a change to owned they must call Update on the view themselves. The
// clicks list then tells which actions got through, and in what order.
class ItemViewStory : public InventoryStory {
 protected:
  static SampleItemView& Shown() { return *FindWindow<SampleItemView>(); }
};

TEST_F(ItemViewStory, TheRightPageFollowsTheChosenEntry) {
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"building_badge_exp", 0}}));
  player.Open("SampleItemView").Sees("p_text_name_top_right", "War badge").SeesNo("p_btn_replace");
  // With 0 experience the button is p_btn_enhance_1; with 300 it becomes p_btn_enhance_2, whose
  // tap is recorded as "enhance".
  player.Sees("p_btn_enhance_1")
      .Put("user_info_ext", Json::Object({{"uid", Uid()}, {"building_badge_exp", 300}}));
  player.Tap("p_btn_remove").Tap("p_btn_enhance_2").Tap("p_item_slot#2");
  Own("item_war_badge_2", 3);
  player.Sees("p_text_max_level")
      .Sees("p_highlight_equip")
      .SeesNo("p_text_requirement_title")
      .Tap("p_btn_replace");
  player.Tap("p_btn_decompose").Type("p_input_count", "2").Tap("p_btn_confirm");
  // The sample carries nothing out, so the badge that was "removed" is still there for the later
  // steps.
  EXPECT_THAT(Shown().clicks, testing::ElementsAre("remove", "enhance", "replace", "decompose 2"));

  // Forge and mill have the same drawing and no badges. Only the mill's counts as locked, which
  // gives case 0 instead of the forge button.
  player.Tap("p_owner[Forge]").Sees("p_no_items").Sees("p_btn_forge_2").SeesNo("p_case_2");
  player.Tap("p_owner[Mill]").Sees("p_case_0").Tap("p_owner[Shed]").Sees("p_case_empty").SeesNo("p_case_0");
}

TEST_F(ItemViewStory, TheChoiceFollowsItsItemAndNeverGivesWayToTheOneInUse) {
  using Things = std::vector<SampleItemView::Owned>;
  const std::string war = "item_war_badge_1", great = "item_war_badge_2", noble = "item_noble_war_badge_1";
  // One change of the owned list: what is there before, which entry is tapped, what is there
  // after, and the name and state that the right page must then show.
  struct Case {
    const char* what;
    Things before;
    int chosen;  // its place, from 1 on
    Things after;
    const char* name;
    bool isInUse;
  };
  // The choice goes by the item, not by its place: when a noble badge comes in before the chosen
  // great one, the great one stays chosen. If one of a stack of 3 war badges is raised, leaving 2
  // and a great one, the choice moves to the great one. If the chosen item is sold out, its
  // neighbour follows, not the worn badge.
  const std::vector<Case> cases{
      {"some are sold",
       {{war, true}, {great, false, 3}},
       2,
       {{war, true}, {great, false, 2}},
       "Great war badge",
       false},
      {"one of several is raised",
       {{war, true}, {war, false, 3}},
       2,
       {{war, true}, {war, false, 2}, {great}},
       "Great war badge",
       false},
      {"the worn one is raised",
       {{war, true}, {great}},
       1,
       {{great, true}, {great}},
       "Great war badge",
       true},
      {"it is inserted", {{war}, {noble}}, 1, {{war, true}, {noble}}, "War badge", true},
      {"one of several takes the place of another",
       {{great, true}, {war, false, 2}},
       2,
       {{war, true}, {great}, {war}},
       "War badge",
       true},
      {"it is taken out", {{war, true}, {noble}}, 1, {{noble}, {war}}, "War badge", false},
      {"the last one is sold",
       {{war, true}, {great}, {noble}},
       2,
       {{war, true}, {noble}},
       "Noble war badge I",
       false},
      {"something else comes",
       {{war, true}, {great}},
       2,
       {{war, true}, {noble}, {great}},
       "Great war badge",
       false},
  };
  player.Open("SampleItemView");
  for (const Case& test : cases) {
    SCOPED_TRACE(test.what);
    // The old list must be shown and tapped before the new one is set, as the view works out the
    // choice from the difference between the two.
    Shown().owned = test.before;
    Shown().view->Update();
    player.Tap("p_owner_item_atlas/p_item_slot#" + std::to_string(test.chosen));
    Shown().owned = test.after;
    Shown().view->Update();
    player.Sees("p_text_name_top_right", test.name);
    test.isInUse ? player.Sees("p_btn_remove") : player.SeesNo("p_btn_remove");
  }
  // The chosen great badge goes and only the worn one remains. The choice falls to the drawing,
  // hence the forge button. The Update after folding must not unfold the list again.
  Shown().owned = {{war, true}};
  Shown().view->Update();
  player.Sees("p_btn_forge_2").Tap("p_owner_item_atlas/p_icon_chevron_collapsed");
  Shown().view->Update();
  player.SeesNo("p_owner_item_atlas/p_item_slot").Sees("p_base_item_atlas/p_item_slot");
}

TEST_F(ItemViewStory, ACostLineFollowsTheBagAndAShortfallIsOfferedFirst) {
  player.Open("SampleItemView").Tap("p_owner[Forge]").Tap("p_btn_forge_2");
  Own("item_teleport_shard", 1);
  player.Sees("[1/2]").Sees("p_btn_get_more").Tap("p_btn_forge_1").Sees("p_text_diamond_cost", "150");
  // The one click is the tap on p_btn_forge_2 above. With 1 of 2 shards the forging isn't recorded
  // until the purchase is confirmed.
  EXPECT_EQ(Shown().clicks.size(), 1u);
  player.Tap("ResourceNotEnoughMediator/p_btn_confirm");
  EXPECT_EQ(Shown().clicks.size(), 2u);

  // While the collecting is unanswered, the tap on forge must wait and not yet offer a purchase.
  // The second shard then arrives, nothing is short, and the third click is recorded.
  player.Hurry("City:CollectResources");
  ModuleRefer::ResourceModule().CollectResources(0);
  player.Tap("p_btn_forge_1").Wait(1s).SeesNo("ResourceNotEnoughMediator");
  Own("item_teleport_shard", 2);  // what was collected just before needn't be bought
  player.Calm().SeesNo("ResourceNotEnoughMediator");
  EXPECT_EQ(Shown().clicks.size(), 3u);
}

TEST_F(ItemViewStory, AHandbookShowsTheChosenItemsBenefits) {
  // The great badge comes first because the handbook is opened with it chosen, though it stands
  // second in the list.
  player.Open("SampleHandbook").Sees("p_little_title_text", "Great war badge").Sees("[Health]");
  player.Tap("p_response#1").Sees("p_little_title_text", "War badge").SeesNo("[Health]");
}
