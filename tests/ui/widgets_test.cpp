// Buttons, tabs, bars and the other small widgets of the framework.
#include <gmock/gmock.h>

#include "engine/camera/camera.h"
#include "engine/render/sprite.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/ui/circle_layout_group.h"
#include "framework/ui/progress_bar.h"
#include "framework/ui/progress_bar_tween_proxy.h"
#include "framework/ui/spin.h"
#include "framework/ui/state_button.h"
#include "framework/ui/tips_event_trigger.h"
#include "framework/ui/toggle_button_list.h"
#include "framework/ui/ui_button.h"
#include "framework/ui/ui_toggle.h"
#include "framework/ui/widget_utils.h"
#include "tests/ui/widget_fixture.h"

using namespace engine;

using FrameworkWidget = WidgetTest;

TEST_F(FrameworkWidget, AStateButtonStepsThroughItsStates) {
  auto& button = Add<Image>("button").Object().Add<StateButton>();
  const auto sprite = std::make_shared<Sprite>(Texture::White());
  // From state 0 three taps lead to 1, 2 and back to 0. State 1 has no sprite, so the callback
  // hears just 2 and 0.
  button.States = {sprite, nullptr, sprite};
  std::vector<int> heard;
  button.StateChangeCallBack = [&heard](int state) { heard.push_back(state); };
  for (int i = 0; i < 3; ++i) {
    Tap(At(0, 0));
  }
  EXPECT_EQ(heard, (std::vector<int>{2, 0})) << "a state without a sprite says nothing";
  // There are three states, so 5 is out of range and leaves the state at 0.
  button.SetState(5);
  EXPECT_EQ(button.StateValue(), 0);
  button.SetInteractable(false);
  // The tap still steps from 0 to 1 after SetInteractable(false).
  Tap(At(0, 0));
  EXPECT_EQ(button.StateValue(), 1);
}

TEST_F(FrameworkWidget, TipsOpenByALongPressOrAClick) {
  auto& trigger = Add<Image>("trigger").Object().Add<TipsEventTrigger>();
  int tips = 0;
  int clicks = 0;
  bool isAllowed = true;
  trigger.RegisterData([&tips] { ++tips; }, {}, [&isAllowed] { return isAllowed; },
                       TipsEventTrigger::PointerType::All);
  InputQueue::TouchDown(0, At(0, 0));
  // 40 frames are about 0.67 seconds, too short for a long press; five more make 0.75, which is
  // enough.
  Frame(40);
  EXPECT_EQ(tips, 0);
  Frame(5);
  EXPECT_EQ(tips, 1);
  InputQueue::TouchUp(0, At(0, 0));
  Frame();
  EXPECT_EQ(tips, 2) << "the click at the end opens it again";
  // The new registration replaces the old one. With a handler for clicks, the click goes there and
  // the count of tips stays at 2.
  trigger.RegisterData([&tips] { ++tips; }, [&clicks] { ++clicks; }, {},
                       TipsEventTrigger::PointerType::Click);
  Tap(At(0, 0));
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(tips, 2);
}

TEST_F(FrameworkWidget, CirclesSpreadAroundTheirMiddle) {
  auto& circle = Add<CircleLayoutGroup>("circle");
  circle.SetPositionType(CircleLayoutGroup::LayoutPositionType::KeepInCenter);
  std::vector<RectTransform*> children;
  for (int i = 0; i < 4; ++i) {
    children.push_back(&RectOf(Add<Image>("child", {10, 10}, &circle.Place())));
  }
  // The inactive child takes no place. Four children would leave nobody in the middle, but the
  // three that remain put children[2] at x = 0.
  children[1]->Object().SetActive(false);
  Frame();
  // The numbers fit a radius of 200 and steps of 20 degrees: 200 times the sine of 20 is 68.40,
  // and 200 times the cosine is 187.94.
  EXPECT_NEAR(children[0]->LocalPosition().x, -68.40f, 0.01f);
  EXPECT_NEAR(children[0]->LocalPosition().y, 187.94f, 0.01f);
  EXPECT_NEAR(children[2]->LocalPosition().x, 0, 0.01f);
  EXPECT_NEAR(children[3]->LocalPosition().x, 68.40f, 0.01f);
}

TEST_F(FrameworkWidget, ProgressIsShownInWholeSteps) {
  auto& row = Add<HorizontalLayoutGroup>("row");
  for (int i = 0; i < 10; ++i) {
    Add<Image>("segment", {10, 10}, &row.Place());
  }
  auto& bar = row.Object().Add<ProgressBar>();
  // 0.35 of ten segments is 3.5, and the half segment is not shown. The count below leaves out
  // inactive images, so it tells how many are lit.
  bar.SetValue(0.35f);
  EXPECT_EQ(row.Object().GetAllInChildren<Image>().size(), 3u);
  bar.SetValue(1);
  EXPECT_EQ(row.Object().GetAllInChildren<Image>().size(), 10u);

  auto& marks = Add<HorizontalLayoutGroup>("marks", {400, 20});
  auto& steps = marks.Object().Add<CalibrationProgressBar>();
  // The slider, the mark and the layout are set before SetDivision, which needs them to put its
  // marks into place.
  steps.slider = &Add<Slider>("slider");
  steps.divider = &Add<Image>("mark", {10, 20}).Object();
  steps.layout = &marks;
  // Four parts need three marks between them. Each part is 400 / 4 = 100 wide, and a mark takes 10
  // of that, which leaves a spacing of 90.
  steps.SetDivision(4);
  EXPECT_EQ(marks.Place().ChildCount(), 3u);
  EXPECT_FLOAT_EQ(marks.Spacing(), 90);
  // A value beyond the end stops at the full slider.
  steps.SetValue(5);
  EXPECT_FLOAT_EQ(steps.slider->Value(), 1);
}

TEST_F(FrameworkWidget, AHeldButtonMovesTheSliderEverFaster) {
  auto& slider = Add<Slider>("slider");
  slider.SetValue(0.5f);
  const auto proxy = std::make_shared<ProgressBarTweenProxy>();
  proxy->Slider = &slider;
  proxy->MinSize = 1;
  proxy->MaxSize = 100;
  // This makes the last frame a quarter of a second long before the button is held. The first tick
  // must still move by one step, which is 1 of 100, from 0.5 to 0.51.
  Step(0.25f);
  proxy->Play(1);
  proxy->FrameTick();
  EXPECT_FLOAT_EQ(slider.Value(), 0.51f) << "the first step comes at once, and is one also in a long frame";
  std::vector<float> steps;
  for (int i = 0; i < 5; ++i) {
    const float before = slider.Value();
    // No main loop runs here, so the engine's clock, the facade and the proxy are each driven by
    // hand.
    Step(0.6f);
    GameFacade::Instance().Tick(0.6f);
    proxy->FrameTick();
    steps.push_back(slider.Value() - before);
  }
  EXPECT_GT(steps.back(), steps.front() * 2);
  // 20 seconds backwards are enough to reach the lower end, which is MinSize of MaxSize, 1 / 100,
  // and not 0.
  proxy->Play(-1);
  for (int i = 0; i < 200; ++i) {
    Step(0.1f);
    GameFacade::Instance().Tick(0.1f);
    proxy->FrameTick();
  }
  EXPECT_FLOAT_EQ(slider.Value(), 0.01f);
}

// Keeps the last selection it was told, so that a test can read it.
class TitleButton : public ToggleButton {
 public:
  bool isSelected = false;
  void SetSelected(bool selected) override { isSelected = selected; }
};

TEST_F(FrameworkWidget, TabsSelectTheirItems) {
  auto& list = Add<Image>("tabs").Object().Add<ToggleButtonList>();
  std::vector<TitleButton*> buttons;
  for (int i = 0; i < 3; ++i) {
    auto& object = Add<Image>("tab", {10, 10}, &list.Place()).Object();
    object.Add<Button>();
    buttons.push_back(&object.Add<TitleButton>());
  }
  std::vector<int> heard;
  int locked = 0;
  const ToggleButtonList::IndexListener listener = [&heard](int index) { heard.push_back(index); };
  list.AddDataIndexToggleListener(listener);
  // The same listener is added twice, but a click must be heard once.
  list.AddDataIndexToggleListener(listener);
  list.AddLock(1, [&locked] { ++locked; });
  list.ForceSearchButtons();
  // Two items for three buttons, so the last button is hidden.
  list.SetDataList(std::vector<std::string>{"a", "b"});
  EXPECT_FALSE(buttons[2]->Object().ActiveSelf()) << "no item, no button";
  buttons[0]->Get<Button>()->Click();
  // Tab 1 is locked: its click runs the lock's callback, never reaches the listener and leaves tab
  // 0 selected.
  buttons[1]->Get<Button>()->Click();
  EXPECT_EQ(heard, std::vector<int>{0});
  EXPECT_EQ(locked, 1);
  EXPECT_TRUE(buttons[0]->isSelected);
  // "a" was chosen at index 0 and now stands at index 1. The selection follows the item and not
  // the place.
  list.SetDataList(std::vector<std::string>{"c", "a"});
  EXPECT_TRUE(buttons[1]->isSelected) << "the chosen item stays chosen";
}

TEST_F(FrameworkWidget, AReleasedTabAnswersAgainOnceItIsFed) {
  auto& button = Add<Image>("tab").Object().Add<Button>();
  auto& tab = button.Object().Add<TitleButton>();
  int clicks = 0;
  tab.AddToggleClickListener([&clicks](const DataObject&) { ++clicks; });
  tab.FeedData("a");
  button.Click();
  EXPECT_EQ(clicks, 1);
  // Release stops the clicks. The next FeedData brings them back for the listener added at the
  // start, which is not added again.
  tab.Release();
  button.Click();
  EXPECT_EQ(clicks, 1);
  tab.FeedData("b");
  button.Click();
  EXPECT_EQ(clicks, 2);
}

TEST_F(FrameworkWidget, ASpeedLastsOneFrameUnlessItIsGivenLonger) {
  for (const auto& [secondsPerSpeed, speed] : {std::pair(0.f, 190), std::pair(1.f, 3)}) {
    const auto proxy = std::make_shared<ProgressBarTweenProxy>();
    proxy->Slider = &Add<Slider>("slider");
    // Even twelve steps of 190 are just 2280 of 100000, so the end of the slider does not cut the
    // run short.
    proxy->MaxSize = 100'000;
    proxy->SecondsPerSpeed = secondsPerSpeed;
    proxy->SetSpeedList({});
    proxy->Play(1);
    // 1.5 seconds in all. 0.125 is exact in binary, so no rounding shifts the moment at which the
    // speed changes. FrameTick is not called by hand here.
    for (int i = 0; i < 12; ++i) {
      Step(0.125f);
      GameFacade::Instance().Tick(0.125f);
    }
    EXPECT_EQ(proxy->GetSpeed(), speed);
    // Ends this run before the next round starts a proxy of its own.
    proxy->Stop();
  }
}

TEST_F(FrameworkWidget, TabsWithTogglesAreSwitchedFromCodeToo) {
  auto& group = Add<ToggleGroup>("tabs");
  for (int i = 0; i < 2; ++i) {
    auto& toggle = Add<Toggle>("tab", {10, 10}, &group.Place());
    toggle.SetGroup(&group);
    toggle.Object().Add<TitleButton>();
  }
  auto& list = group.Object().Add<ToggleButtonList>();
  std::vector<int> heard;
  list.AddDataIndexToggleListener([&heard](int index) { heard.push_back(index); });
  list.SetDataList(std::vector{10, 20, 30});
  // The first call turns the toggle on and is heard twice. The second finds it on already and is
  // heard once. Item 2 has no toggle but is still reported, and 3 is past the last item and is
  // ignored.
  list.SelectToggle(1);  // once by its toggle, once by the call
  list.SelectToggle(1);
  list.SelectToggle(2);  // an item without a button
  list.SelectToggle(3);
  EXPECT_THAT(heard, testing::ElementsAre(1, 1, 1, 2));
}

TEST_F(FrameworkWidget, AHiddenTriggerOpensNoTip) {
  auto& trigger = Add<Image>("trigger").Object().Add<TipsEventTrigger>();
  int tips = 0;
  trigger.RegisterData([&tips] { ++tips; }, {}, {}, TipsEventTrigger::PointerType::Press);
  InputQueue::TouchDown(0, At(0, 0));
  Frame(10);
  // The finger stays down for 70 frames in all, longer than the 45 that open a tip above, so
  // hiding the trigger must have ended the press.
  trigger.Object().SetActive(false);
  Frame(60);
  EXPECT_EQ(tips, 0);
}

TEST_F(FrameworkWidget, AButtonShrinksWhileItIsPressed) {
  auto& button = Add<Image>("button").Object().Add<UIButton>();
  button.Place().SetLocalScale(Vector3(2));
  // Tells the button that 2 is now its scale at rest. Pressed, it shrinks to 95 percent of that,
  // 1.9, and returns to 2 and not to 1.
  button.OnScaleChanged();
  InputQueue::TouchDown(0, At(0, 0));
  Frame(4);
  EXPECT_FLOAT_EQ(button.Place().LocalScale().x, 1.9f);
  InputQueue::TouchUp(0, At(0, 0));
  Frame(4);
  EXPECT_FLOAT_EQ(button.Place().LocalScale().x, 2);

  InputQueue::TouchDown(0, At(0, 0));
  Frame(4);
  // An inactive button does not get the release of the finger, so it must return to its full scale
  // by itself.
  button.Object().SetActive(false);  // below the finger
  InputQueue::TouchUp(0, At(0, 0));
  Frame(4);
  EXPECT_FLOAT_EQ(button.Place().LocalScale().x, 2);
}

TEST_F(FrameworkWidget, ALongButtonStaysUnderAFingerNearItsEnd) {
  auto& button = Add<Image>("button", {700, 60}).Object().Add<UIButton>();
  int clicks = 0;
  button.onClick.Add([&clicks] { ++clicks; });
  // The button reaches 350 from the middle. Shrunk to 95 percent it ends at 332.5, so the finger
  // at 340 is then beside what is drawn, and the click must count all the same. The four frames
  // let it shrink first.
  InputQueue::TouchDown(0, At(340, 0));
  Frame(4);
  InputQueue::TouchUp(0, At(340, 0));
  Frame(4);
  EXPECT_EQ(clicks, 1);
}

TEST_F(FrameworkWidget, AHeldButtonIsLetGoWhenTheWindowLosesTheFocus) {
  auto& button = Add<Image>("button").Object().Add<UIButton>();
  int clicks = 0;
  button.onClick.Add([&clicks] { ++clicks; });
  InputQueue::TouchDown(0, At(0, 0));
  Frame(4);
  // The touch ends without a click, but the button still has to grow back. The tap at the end
  // shows that no old press is left to block it.
  InputQueue::ReleaseTouches();
  Frame(4);
  EXPECT_EQ(clicks, 0);
  EXPECT_FLOAT_EQ(button.Place().LocalScale().x, 1);
  Tap(At(0, 0));
  EXPECT_EQ(clicks, 1);
}

TEST_F(FrameworkWidget, AToggleCallsBackOnlyWhenItGoesOn) {
  auto& toggle = Add<Toggle>("toggle");
  auto& caller = toggle.Object().Add<UIToggle>();
  std::vector<int> heard;
  // The callback gets this value and not the state of the toggle, so one 7 means it was called for
  // on and not for off.
  caller.SetUserData(7);
  caller.SetCallback([&heard](const DataObject& data) { heard.push_back(data.Value<int>()); });
  toggle.SetIsOn(true);
  toggle.SetIsOn(false);
  EXPECT_THAT(heard, testing::ElementsAre(7));
}

TEST_F(FrameworkWidget, ASpinnerTurnsUntilItIsStopped) {
  auto& spin = Add<Spin>("spin");
  spin.rotationsPerSecond = {0, 0, 0.25f};
  // 60 frames are one second, and a quarter of a rotation is 90 degrees.
  Frame(60);
  EXPECT_NEAR(spin.Place().LocalEulerAngles().z, 90, 0.1f);
  // Stopping also turns it back to 0, where it stays in the frames that follow.
  spin.Stop();
  Frame(5);
  EXPECT_NEAR(spin.Place().LocalEulerAngles().z, 0, 0.001f);
}

TEST_F(FrameworkWidget, WhatSticksOutOfAnAreaTellsHowFar) {
  auto& camera = SceneObject::Create("camera").Add<Camera>();
  canvas->camera = &camera;
  RectTransform& rect = RectOf(Add<Image>("tip"));
  Frame();
  const Rect area{0, 0, 1280, 720};
  // The tip is 100 wide and the screen reaches 640 x 360 from the middle. At x = 620 its right
  // edge is at 670, 30 too far. At (-600, -350) its edges are at -650 and -400, which gives -10
  // and -40.
  for (const auto& [place, expected] :
       {std::pair(Vector2(0, 0), Vector2(0, 0)), std::pair(Vector2(620, 0), Vector2(30, 0)),
        std::pair(Vector2(-600, -350), Vector2(-10, -40))}) {
    rect.SetAnchoredPosition(place);
    // Starts at 9, so that a call which left the offset untouched would fail also where nothing
    // sticks out.
    Vector3 offset(9);
    EXPECT_EQ(WidgetUtils::IsOutScreenRect(rect, camera, camera, area, offset), expected != Vector2(0));
    EXPECT_LT(glm::distance(Vector2(offset), expected), 0.05f) << place.x;
  }
}
