// The count slider: sliding, holding its buttons, typing; and the row of troops around it.
#include "game/ui/base_slider_component.h"
#include "game/ui/icons/unit_cell.h"
#include "tests/gameui/game_ui_fixture.h"

namespace {

using testing::ElementsAre;

// Drives a count slider by touch, held buttons and typed text, then compares the count in steps,
// the text in its field and what its listener was told. Setup and SetMaxCount must change the
// count silently, so an entry in told stands for a change made through the controls. The second
// fixture feeds records to a troop cell and checks which controls appear for them.
class SliderTest : public GameUiTest {
 protected:
  SliderTest() {
    part.AddChangedListener([this](int64_t steps) { told.push_back(steps); });
  }
  // Both calls are needed: the text alone is still being typed, and onEndEdit is what turns it
  // into a count.
  void Enter(const std::string& text) {
    field.SetText(text);
    field.onEndEdit(text);
  }

  BaseSliderComponent& part = Make<BaseSliderComponent>({700, 56});
  engine::Slider& slider = Shown<engine::Slider>("p_slider_track");
  engine::InputField& field = Shown<engine::InputField>("p_input_count");
  std::vector<int64_t> told;
};

TEST_F(SliderTest, ItCountsInStepsAndTellsOnlyWhatThePlayerChanges) {
  part.Setup(250, 1'000, 100);
  EXPECT_EQ(field.GetText(), "200");
  // Limits are in steps, not units. The 200 units are 2 steps of 100, so a limit of 1 pulls the
  // count down, and the later limit of 10 allows 1,000 units.
  part.SetMaxCount(1);
  EXPECT_EQ(part.CurCount(), 1);
  part.SetMaxCount(10);
  EXPECT_THAT(told, ElementsAre());
  Touch(OnScreen(slider).Center(), FrameSeconds, {600, 0});
  EXPECT_EQ(told.back(), 10);
  EXPECT_EQ(field.GetText(), "1,000");
}

TEST_F(SliderTest, WhatIsBeingTypedOutlastsNewLimits) {
  part.SetupFor(0, 1, 1, 3);
  Touch(OnScreen(field).Center());
  field.SetText("2");
  part.SetupFor(0, 1, 1, 3);  // as a window that looks each second does
  EXPECT_EQ(field.GetText(), "2");
  field.DeactivateInputField();
  EXPECT_EQ(part.CurCount(), 2);
}

TEST_F(SliderTest, TypedAmountsBecomeWholeStepsWithinTheLimits) {
  struct Case {
    const char* typed;
    int64_t least;
    int64_t steps;
    const char* shown;
  };
  // Each case starts at 10 steps of 3. Typed 7 becomes 2 steps, shown as 6. Numbers are held
  // between least and 1000 steps, even those too large for 64 bits. Text that is no whole number,
  // such as 1.5 or 12x, leaves the 10 alone, while empty text counts as 0 and is raised to least.
  const Case cases[] = {{"7", 1, 2, "6"},
                        {"1,002", 0, 334, "1,002"},
                        {"99999", 0, 1000, "3,000"},
                        {"-5", 1, 1, "3"},
                        {"many", 0, 10, "30"},
                        {"1.5", 0, 10, "30"},
                        {"", 0, 0, ""},
                        {"", 1, 1, "3"},
                        {"12x", 0, 10, "30"},
                        {"9999999999999999999", 0, 1000, "3,000"},
                        {"-9999999999999999999", 1, 1, "3"}};
  for (const Case& each : cases) {
    part.Setup(30, each.least, 3000, 3);
    told.clear();
    Enter(each.typed);
    EXPECT_EQ(part.CurCount(), each.steps) << each.typed;
    EXPECT_EQ(field.GetText(), each.shown) << each.typed;
    EXPECT_EQ(told.size(), each.steps == 10 ? 0u : 1u) << each.typed;
  }
}

TEST_F(SliderTest, HalvesGoToTheEvenCountAndTheEndIsTheMaximum) {
  // 1.5 goes up to 2, but 2.5 goes down to 2. A float cannot hold 123,456,789 (the nearest is
  // 123,456,792), so the end of the slider has to yield the maximum itself.
  const std::tuple<int64_t, float, int64_t> cases[] = {
      {3, 0.5f, 2}, {5, 0.5f, 2}, {123'456'789, 1, 123'456'789}};
  for (const auto& [most, place, steps] : cases) {
    part.Setup(0, most, 1);
    slider.SetValue(place);
    EXPECT_EQ(part.CurCount(), steps);
  }
}

TEST_F(SliderTest, AButtonMovesOneStepAndFasterWhileItIsHeld) {
  part.Setup(50, 1000, 1);
  Press("p_btn_plus");
  EXPECT_EQ(part.CurCount(), 51);
  for (int tap = 0; tap < 10; ++tap) {
    Press("p_btn_plus", 0.2f);
  }
  EXPECT_EQ(part.CurCount(), 61);
  Press("p_btn_minus", 3);
  const int64_t rested = part.CurCount();
  // The press takes one step and the three seconds held add about 1, 3 and 5, which brings 61 down
  // to about 51. The tolerance allows for where the frames fall.
  EXPECT_NEAR(rested, 61 - 1 - (1 + 3 + 5), 1);
  Run(1);
  EXPECT_EQ(part.CurCount(), rested);
}

TEST_F(SliderTest, AHeldButtonGoesOnFromTheSameCountWhenTheMaximumGrows) {
  part.Setup(50, 100, 1);
  // The maximum doubles during the hold. Reading the count back from the slider's place would turn
  // 52 of 100 into 104 of 200, instead of going on to about 60.
  part.AddChangedListener([this](int64_t count) {
    if (count == 52) part.SetMaxCount(200);
  });
  Press("p_btn_plus", 3);
  EXPECT_NEAR(part.CurCount(), 50 + 1 + (1 + 3 + 5), 1);
}

TEST_F(SliderTest, WithoutAChoiceNothingMoves) {
  part.Setup(4, 4, 4, 1);
  Press("p_btn_minus");
  EXPECT_EQ(slider.Value(), 1);
  EXPECT_FALSE(slider.Interactable());
  EXPECT_THAT(told, ElementsAre());
}

class UnitCellTest : public GameUiTest {
 protected:
  template <class Info>
  std::shared_ptr<Info> Units(int32_t id) {
    const auto units = std::make_shared<Info>();
    units->unitId = id;
    units->selectedCount = 12'345;
    units->totalCount = 20'000;
    return units;
  }

  UnitCell& cell = Make<UnitCell>({700, 116});
};

TEST_F(UnitCellTest, OnlyTroopsWithAHandlerCanBeChosenAlsoInAReusedCell) {
  const auto archers = Units<SoldierInfo>(Rows::Archers);
  cell.FeedData(archers);
  EXPECT_THAT(TextsIn(cell), testing::IsSupersetOf({"IV", "12K", "Archers"}));
  EXPECT_FALSE(IsShown("p_btn_dismiss"));
  EXPECT_FALSE(IsShown("p_btn_plus"));

  int32_t dismissed = 0;
  // The handler is stored in the record itself, so it captures a raw pointer; a shared one would
  // make the record keep itself alive.
  archers->valueHandler = [units = archers.get()](const UnitInfo&, int64_t count) {
    units->selectedCount = count;
  };
  archers->dismissHandler = [&dismissed](int32_t id) { dismissed = id; };
  archers->showDismissButton = true;
  cell.FeedData(archers);
  Press("p_btn_plus");
  Press("p_btn_dismiss");
  EXPECT_EQ(archers->selectedCount, 12'346);
  EXPECT_EQ(dismissed, Rows::Archers);
  EXPECT_TRUE(Shown<engine::InputField>("p_input_count").IsEnabled());
}

TEST_F(UnitCellTest, GoodsToBeRecycledShowAsTheirResource) {
  cell.FeedData(Units<RecycleInfo>(Rows::Wood));
  EXPECT_EQ(TextOf("p_text_name"), "Wood");
  EXPECT_EQ(SpriteOf(Shown<engine::Image>("p_troop_avatar")), "sp_icon_resource_wood");
  EXPECT_FALSE(IsShown("p_troop_count"));
  EXPECT_THROW(cell.FeedData("troops"), std::invalid_argument);
}

}  // namespace
