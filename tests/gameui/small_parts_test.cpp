// Small parts of windows: sliding panels, scroll views at rest, counting sliders, placing of tips.
#include <gtest/gtest.h>

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "framework/ui/window_template.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/tips/tips_math.h"
#include "game/ui/ui_component_helper.h"
#include "game/ui/widgets/scroll_rect_ex.h"
#include "game/ui/widgets/ui_move_assistant.h"
#include "tests/ui/window_fixture.h"

namespace {

using engine::SceneObject;
using engine::Vector2;

// Builds single parts in a slot under the window root and steps the engine by hand to see how they
// behave over time. Movement and scrolling are checked between short runs, while replacing
// children, counting and placing tips are checked right after the call. The tip cases are plain
// arithmetic on rectangles, with y growing upwards.
class SmallPartsTest : public WindowTest {
 protected:
  SmallPartsTest() : slot(SceneObject::CreateRect("slot", &root->Place())) {}

  static void Run(float seconds) {
    // Taking off 0.01 keeps rounding in the sum of the steps from adding one more: 0.1 seconds is
    // two steps of 0.05, and 0.2 is four.
    for (float t = 0; t < seconds - 0.01f; t += 0.05f) {
      engine::Step(0.05f);
    }
  }

  SceneObject& slot;
};

TEST_F(SmallPartsTest, APanelLeavesOnOneSideAndComesBackFromTheOther) {
  UIMoveAssistant panel(&slot.Place());
  slot.Place().SetLocalPosition({100, 7, 0});
  panel.SetData(747, -738, UIMoveAssistant::Mode::horizontal);
  std::string calls;
  panel.OnStartAction = [&] { calls += "start "; };
  panel.OnEnterStartAction = [&] { calls += "enter "; };
  panel.OnFinishAction = [&] { calls += "finish"; };
  // The delay of 0.2 comes before anything else, so nothing is called at 0.1 seconds. By 0.3 the
  // panel is leaving, by 0.8 it is coming in from the negative side, and by 1.4 it is back at
  // exactly the place it had before SetData.
  panel.Exit(0.2f);
  Run(0.1f);
  EXPECT_EQ(calls, "");
  Run(0.2f);
  EXPECT_EQ(calls, "start ");
  EXPECT_TRUE(panel.IsMoving());
  Run(0.5f);
  EXPECT_EQ(calls, "start enter ");
  EXPECT_LT(slot.Place().LocalPosition().x, 0);
  Run(0.6f);
  EXPECT_EQ(calls, "start enter finish");
  EXPECT_EQ(slot.Place().LocalPosition(), engine::Vector3(100, 7, 0));

  calls.clear();
  panel.Exit(0);
  Run(0.1f);
  // Release in the middle of a move drops the rest of it: in the two seconds that follow, neither
  // the enter nor the finish callback comes.
  panel.Release();
  Run(2);
  EXPECT_EQ(calls, "start ");
}

TEST_F(SmallPartsTest, ContentBeyondTheEndOfAScrollViewStaysUntilSomebodyScrolls) {
  auto& scroll = slot.Add<ScrollRectEx>();
  SceneObject& content = SceneObject::CreateRect("content", &slot.Place());
  scroll.content = engine::RectOf(content);
  scroll.content->SetSize({100, 500});
  scroll.content->SetAnchoredPosition({0, 900});
  Run(1);
  // Lying out of range is not enough to move the content; a whole second leaves it at exactly 900.
  // The wheel event is what lets it travel back.
  EXPECT_EQ(scroll.content->AnchoredPosition().y, 900);
  engine::PointerEvent wheel;
  wheel.scrollDelta = {0, 1};
  scroll.OnScroll(wheel);
  Run(3);
  EXPECT_LT(scroll.content->AnchoredPosition().y, 300);
}

TEST_F(SmallPartsTest, ASlotKeepsItsContentWhenThePartIsMissing) {
  SceneObject& old = SceneObject::CreateRect("old", &slot.Place());
  // An unknown template returns null before the slot is emptied, so the old child survives a
  // failed call.
  EXPECT_EQ(
      UIComponentHelper::CreateInstanceReplaceChildren<engine::Slider>("no_such_template", slot.Place()),
      nullptr);
  EXPECT_EQ(old.Place().Parent(), &slot.Place());
  auto* part = UIComponentHelper::CreateInstanceReplaceChildren<BaseSliderComponent>("child_count_slider",
                                                                                     slot.Place());
  ASSERT_NE(part, nullptr);
  // No step runs after the replacement, so the old child has to leave the slot at once and not at
  // the end of a frame.
  EXPECT_EQ(slot.Place().ChildCount(), 1u);
}

TEST_F(SmallPartsTest, ASliderCountsInStepsAndTellsOnlyWhatThePlayerChanges) {
  auto* part = UIComponentHelper::CreateChildren<BaseSliderComponent>("child_count_slider", slot.Place());
  std::vector<int64_t> told;
  const BaseSliderComponent::Listener listener = [&told](int64_t steps) { told.push_back(steps); };
  part->AddChangedListener(listener);
  part->Setup(250, 1'000, 100);
  // 250 units hold two whole steps of 100. CurCount and MaxCount speak in steps, CurMoveCount in
  // units, hence 2 and 200.
  EXPECT_EQ(part->CurCount(), 2);
  EXPECT_EQ(part->CurMoveCount(), 200);
  EXPECT_EQ(part->MaxCount(), 10);
  EXPECT_TRUE(told.empty());
  auto* slider = part->Object().GetInChildren<engine::Slider>(true);
  slider->SetValue(slider->MaxValue());
  EXPECT_EQ(part->CurCount(), 10);
  // Exactly one entry: writing the new count into the text field must not come back as a second
  // change.
  EXPECT_EQ(told, (std::vector<int64_t>{10}));
  auto* input = part->Object().GetInChildren<engine::InputField>(true);
  input->SetText("99999");
  input->onEndEdit("99999");
  // The count is already at its maximum of 10 steps, so this shows that 99999 is held there and
  // not taken as typed.
  EXPECT_EQ(part->CurMoveCount(), 1'000);
}

TEST_F(SmallPartsTest, TipsStandBesideWhatWasTouchedAndInsideTheScreen) {
  Frame();
  // Rect starts at its lower edge, so the top is turned into y by taking off the height. The
  // screen reaches from 0 to 1280 across and from 0 down to -720.
  const auto box = [](float left, float top, float width, float height) {
    return engine::Rect(left, top - height, width, height);
  };
  struct Case {
    engine::Rect target;
    engine::Rect content;
    bool isFitting;
    Vector2 place;
  };
  // The right side is tried first: 1250 + 300 is past 1280, so the second case goes left to 1200 -
  // 300 = 900. At a top of -650 the content would end at -850, so it moves up 130 to -520. A left
  // edge of 980 ends exactly at 1280 and still fits. In the last case neither 1500 nor -200 is
  // inside; the answer is false, but the place on the right is still written.
  const Case cases[] = {
      {box(100, -100, 50, 50), box(0, 0, 300, 200), true, {150, -100}},      // right of it, tops in line
      {box(1200, -100, 50, 50), box(0, 0, 300, 200), true, {900, -100}},     // left of it
      {box(100, -650, 50, 50), box(0, 0, 300, 200), true, {150, -520}},      // moved up
      {box(100, 10, 50, 50), box(0, 0, 300, 200), true, {150, 0}},           // moved down
      {box(930, -100, 50, 50), box(0, 0, 300, 200), true, {980, -100}},      // exactly as wide as the room
      {box(100, -100, 1100, 50), box(0, 0, 300, 200), false, {1200, -100}},  // no room on either side
  };
  for (const Case& each : cases) {
    Vector2 place;
    EXPECT_EQ(TipsMath::TryGetAnchoredPosition(each.content, each.target, place), each.isFitting);
    EXPECT_EQ(place, each.place) << each.target.x;
  }
}

}  // namespace
