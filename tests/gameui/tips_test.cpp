// Icons open tips, which stand beside what was touched and go with it.
#include "game/ui/tips/tips_math.h"
#include "game/ui/tips/tips_rows.h"
#include "game/ui/tips_module.h"
#include "tests/gameui/game_ui_fixture.h"

namespace {

using engine::Vector2;
using testing::ElementsAre;
using testing::HasSubstr;

// Puts an item on an icon, touches it and reads the window that opens: its texts, its place beside
// the icon and what closes it. Show binds the item together with an optional click action and
// filter, and TouchIcon then presses the middle of the image. Some tests go past the icon and open
// a window with a parameter made by hand, to get long lists or unknown records. The last tests
// call the placing arithmetic and a pooled row directly.
class TipsTest : public GameUiTest {
 protected:
  void Show(int32_t item, const Delegate<void()>& onClick = {}, const TipsFilterDelegate& filter = {}) {
    BaseIconDataUtils::CreateItemIconData(item, 1, false, false)->SetIcon(icon, onClick, filter);
  }
  void TouchIcon(float seconds = FrameSeconds) { Touch(OnScreen(*icon._image).Center(), seconds); }
  void OpenTipsOf(int32_t item) {
    Show(item);
    TouchIcon();
  }
  static bool IsOpen() { return Manager().IsOpened("TipsMediator"); }
  /// Tips with so many ways to get the thing, beside a target.
  static void OpenLongTips(engine::RectTransform& target, size_t ways) {
    // The parameter is taken from a real icon and then changed, so only the target and the number
    // of ways differ from ordinary tips.
    const auto tips = BaseIconDataUtils::CreateIconData(Rows::Hammer, true)->GetTipParameter();
    tips->target = &target;
    tips->item_getaways.assign(ways, "somewhere");
    Manager().Open("TipsMediator", tips);
    Frame();
  }

  BaseIcon& icon = Make<BaseIcon>({100, 100}, {-400, 200});
};

TEST_F(TipsTest, ATouchedIconTellsWhatItIsUntilATouchBesideIt) {
  OpenTipsOf(Rows::Hammer);
  const auto& content = Shown("content_root");
  EXPECT_THAT(TextsIn(content),
              ElementsAre(HasSubstr("Hammer"), "Builds", "item_obtain_tip_title", "Shop", "Quests"));
  // The left edge of the tips meets the right edge of the icon and their tops are in line; half a
  // unit is left for rounding.
  EXPECT_NEAR(OnScreen(content).XMin(), OnScreen(*icon._image).XMax(), 0.5);
  EXPECT_NEAR(OnScreen(content).YMax(), OnScreen(*icon._image).YMax(), 0.5);
  // A touch on the tips themselves must not count as one beside them, so they are still open
  // before the touch in the far corner.
  Touch(OnScreen(content).Center());
  EXPECT_TRUE(IsOpen());
  Frame(30);
  Touch({1200, 20});
  EXPECT_FALSE(IsOpen());
}

TEST_F(TipsTest, TipsGoWithTheirIcon) {
  OpenTipsOf(Rows::Hammer);
  ASSERT_TRUE(IsOpen());
  icon.Object().SetActive(false);
  Frame();
  EXPECT_FALSE(IsOpen());
}

TEST_F(TipsTest, AClickActionLeavesTheTipsToALongPress) {
  int clicks = 0;
  Show(Rows::Hammer, [&clicks] { ++clicks; });
  // With a click action, 0.6 seconds is still a click and 0.8 is a long press. The second touch
  // opens the tips without counting as a click too, so clicks stays at 1.
  TouchIcon(0.6f);
  EXPECT_EQ(clicks, 1);
  EXPECT_FALSE(IsOpen());
  TouchIcon(0.8f);
  EXPECT_TRUE(IsOpen());
  EXPECT_EQ(clicks, 1);
}

TEST_F(TipsTest, AFilterOrOpenTipsKeepOthersAway) {
  Show(Rows::Hammer, {}, [] { return false; });
  TouchIcon();
  EXPECT_FALSE(IsOpen());
  // The second call finds tips already open and adds none, so the count of tip windows is 1 and
  // not 2.
  for (int i = 0; i < 2; ++i) {
    ModuleRefer::TipsModule().OpenCustomTips(icon._image->Rectangle(), Rows::Wood, false);
  }
  EXPECT_EQ(Manager().GetAllOpenedUIMediatorCount(UIMediatorType::Tip), 1);
}

TEST_F(TipsTest, AReusedIconDoesNotAnswerForWhatItShowedBefore) {
  int clicks = 0;
  Show(Rows::Hammer, [&clicks] { ++clicks; });
  // The new item is set without a click action, which has to clear the one from before. Both a
  // short and a long touch are tried, because the action and the tips hang on different ones.
  Show(Rows::Ghost);
  TouchIcon();
  TouchIcon(0.8f);
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(clicks, 0);
}

TEST_F(TipsTest, ABadgeIsComparedWithItsHighestLevel) {
  OpenTipsOf(Rows::Badge);
  EXPECT_THAT(TextsIn(Shown("content_root")),
              ElementsAre(HasSubstr("Badge"), "Shiny", "id_benefits", "id_level", "id_this_level",
                          "id_max_level", "Attack", "+1", HasSubstr("+6"), "from level 5", "Health", "+0",
                          HasSubstr("+4"), "from level 10"));
}

TEST_F(TipsTest, APlanShowsWhatItBecomes) {
  OpenTipsOf(Rows::SwordPlan);
  EXPECT_THAT(
      TextsIn(Shown("top_info_forgeable")),
      testing::UnorderedElementsAre(HasSubstr("Plan"), HasSubstr("Sword"), "item_status_can_be_synthesized"));
  EXPECT_FALSE(IsShown("top_info_normal"));
}

TEST_F(TipsTest, AChestListsWhatCanReallyDrop) {
  OpenTipsOf(Rows::Chest);
  Press("chest_info_button");
  EXPECT_FALSE(IsOpen());
  // The list is matched in full, so an entry that cannot drop would fail here. Two decimals keep a
  // chance of 0.05% from being shown as nothing, and an amount that varies is written as a range.
  EXPECT_THAT(TextsIn(Shown("p_items")), ElementsAre(testing::EndsWith("Hammer</color> at 25.00%"), "x 5",
                                                     testing::EndsWith("Sword</color> at 0.05%"), "x (1-3)"));
}

TEST_F(TipsTest, WhatBecomesAChoiceShowsTheChoices) {
  OpenTipsOf(Rows::ChoiceShred);
  Press("chest_info_button");
  Frame(2);
  EXPECT_THAT(TextsIn(Shown("p_item_table")), ElementsAre("x 4", HasSubstr("Hammer")));
}

TEST_F(TipsTest, AHeroHasTipsOfComponents) {
  OpenTipsOf(Rows::Hero);
  // A hero opens another window, made of one component per record, so TipsMediator stays closed
  // while p_root is filled.
  EXPECT_FALSE(IsOpen());
  EXPECT_THAT(TextsIn(Shown("p_root")),
              ElementsAre("Lv. 3", HasSubstr("Mira"), "id_council_position", "Scholar", "id_mine_position",
                          "Digger", "Reads stars", "id_hero_benefits", "Attack", HasSubstr("+1"),
                          "id_hero_skills", "item_obtain_tip_title", "Summon"));
  // The background is fitted to its content with 20 to spare, so it has to be measured after the
  // components are in place.
  EXPECT_NEAR(Shown("p_back").Size().y, Shown("p_root").Size().y + 20, 0.5);
  EXPECT_NEAR(OnScreen(Shown("p_back")).XMin(), OnScreen(*icon._image).XMax(), 0.5);
  // The hero's tips are sent away first; otherwise the texts read below could still be theirs.
  Frame(30);
  Touch({1200, 20});

  OpenTipsOf(Rows::HeroChip);
  EXPECT_THAT(TextsIn(Shown("p_root")), testing::IsSupersetOf({"A token", "Reads stars", "Attack"}));
  EXPECT_FALSE(IsShown("p_item_quantity"));
}

TEST_F(TipsTest, ARecordThatNothingShowsIsLeftOut) {
  struct Unknown : BaseTipComponentData {
    const char* Template() const override { return "template_song"; }
  };
  auto records = BaseIcon::HeroIconData(Rows::Hero).GetTipsData();
  // The unknown record goes in front, so the ones after it prove that building carries on past a
  // template without a prefab. It is logged, and p_root ends up one child short of the records.
  records.insert(records.begin(), std::make_shared<Unknown>());
  Open<TipUIMediator>({.target = &icon._image->Rectangle(), .tipsData = records});
  EXPECT_TRUE(HasLogged("[TipsBuilder]cannot find prefab by template: template_song"));
  EXPECT_EQ(Shown("p_root").ChildCount(), records.size() - 1);
}

TEST_F(TipsTest, ColumnsStayOnTheScreenAndFlowAroundATargetInTheMiddle) {
  engine::RectTransform& target = Slot({100, 100});
  // 25 ways are too many for one column. With the target in the middle, the columns go to both
  // sides of it and content_space keeps the gap, so the first ends at its left edge and the next
  // begins at its right edge.
  OpenLongTips(target, 25);
  const auto& children = Shown("content_root").Children();
  ASSERT_EQ(children.size(), 4u);  // the last one is what columns are copied from
  EXPECT_EQ(children[1]->Name(), "content_space");
  EXPECT_NEAR(OnScreen(children[0]->Place()).XMax(), OnScreen(target).XMin(), 0.5);
  EXPECT_NEAR(OnScreen(children[2]->Place()).XMin(), OnScreen(target).XMax(), 0.5);
  EXPECT_NEAR(OnScreen(Shown("content_root")).YMin(), 0, 0.5);
  EXPECT_LE(OnScreen(Shown("getaway_item")).YMax(), 720);
  EXPECT_LE(OnScreen(Shown("top_info_normal")).YMax(), 720);
}

TEST_F(TipsTest, TipsStandBesideWhatWasTouchedAndInsideTheScreen) {
  const auto box = [](float left, float top, float width, float height) {
    return engine::Rect(left, top - height, width, height);
  };
  struct Case {
    engine::Rect target;
    float height;
    bool isFitting;
    Vector2 place;
  };
  // Two cases mark the borders. A target at 931 needs 981 + 300 = 1281, one more than the screen,
  // and so goes left to 631. Content 800 high cannot fit in 720: its top is pushed to 80 so that
  // its lower end rests on -720, which means that the lower edge wins over the upper one.
  const Case cases[] = {
      {box(100, -100, 50, 50), 200, true, {150, -100}},      // right of it, tops in line
      {box(1200, -100, 50, 50), 200, true, {900, -100}},     // left of it
      {box(100, -650, 50, 50), 200, true, {150, -520}},      // moved up
      {box(100, 10, 50, 50), 200, true, {150, 0}},           // moved down
      {box(930, -100, 50, 50), 200, true, {980, -100}},      // exactly as wide as the room
      {box(931, -100, 50, 50), 200, true, {631, -100}},      // a unit too wide
      {box(100, -100, 50, 50), 800, true, {150, 80}},        // too high: its end is seen
      {box(100, -100, 1100, 50), 200, false, {1200, -100}},  // no room on either side
  };
  for (const Case& each : cases) {
    Vector2 place;
    EXPECT_EQ(TipsMath::TryGetAnchoredPosition(box(0, 0, 300, each.height), each.target, place),
              each.isFitting);
    EXPECT_EQ(place, each.place) << each.target.x;
  }
  // The offset comes from the size, 30 to the left and 20 up; the box's own place of 5, 5 does not
  // enter into it.
  EXPECT_EQ(TipsMath::GetBoundsOffsetSource(box(5, 5, 30, 20), TipsMath::Side::BottomRight),
            Vector2(-30, 20));

  Vector2 shift;
  engine::Rect bounds;
  // The slot covers 570 to 670 across and -390 to -290 in height. The area ends at 640 and -360,
  // so it sticks out by 30 on two sides and has to move by -30 and 30.
  EXPECT_TRUE(TipsMath::TryGetOutAreaOffset(Slot({100, 100}, {620, -340}), {-640, -360, 1280, 720},
                                            *engine::RectOf(*root), shift, bounds));
  EXPECT_NEAR(glm::distance(shift, Vector2(-30, 30)), 0, 0.01);
}

TEST_F(TipsTest, ARowOpensOnceAndKeepsItsOwnPlace) {
  auto& row = Make<TipsSingeTextContentItem>();
  engine::RectTransform& pool = Slot({1, 1});
  engine::RectTransform& column = Slot({1, 1});
  row.KeepLocPosition = true;
  row.LocPosition = {3, 4, 0};
  const TipsSingeTextContentItem::Data first{"first"}, second{"second"};
  row.Open(&pool, &column, &first);
  // A row that is open ignores a second Open, so the text stays "first" until it has been closed.
  row.Open(&pool, &column, &second);
  EXPECT_THAT(TextsIn(column), ElementsAre("first"));
  row.Close(false);
  EXPECT_EQ(row.Place().Parent(), &pool);
  EXPECT_FALSE(row.Object().ActiveSelf());
  // Changing the parent to the pool would normally disturb the local position; with
  // KeepLocPosition it is set back to LocPosition.
  EXPECT_EQ(row.Place().LocalPosition(), row.LocPosition);
}

}  // namespace
