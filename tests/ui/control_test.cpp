// Controls under real touches.
#include <gmock/gmock.h>

#include "engine/system/clipboard.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "engine/ui/typed_text.h"
#include "tests/ui/field_fixture.h"

using namespace engine;

// Builds lists for the tests below: a view 200 high shows a content of 1000 that hangs from the
// view's top edge. So the content's anchored y is 0 at the top, grows as the list is scrolled
// down, and reaches its end at 1000 - 200 = 800. Normalized positions run the other way, from 1 at
// the top to 0 at the end.
class ControlTest : public WidgetTest {
 protected:
  ScrollView& AddList() {
    auto& view = Add<Image>("view", {200, 200}).Object().Add<ScrollView>();
    view.horizontal = false;
    auto& content = Add<Image>("content", {200, 1000}, &view.Place());
    RectOf(content).SetPivot({0.5f, 1});
    RectOf(content).SetAnchors({0.5f, 1}, {0.5f, 1});
    RectOf(content).SetAnchoredPosition({0, 0});
    view.content = &RectOf(content);
    return view;
  }
};

TEST_F(ControlTest, OnlyTheTopmostWidgetGetsTheTap) {
  int lower = 0;
  int upper = 0;
  auto& below = Add<Image>("below").Object().Add<Button>();
  auto& above = Add<Image>("above").Object().Add<Button>();
  RectOf(above).SetAnchoredPosition({50, 0});
  below.onClick.Add([&lower] { ++lower; });
  above.onClick.Add([&upper] { ++upper; });
  // The later sibling lies on top and takes this tap alone. The next tap lies left of it and
  // reaches the lower button, so each counter ends at 1.
  Tap(At(10, 0));  // both lie here
  Tap(At(-20, 0));
  EXPECT_EQ(upper, 1);
  EXPECT_EQ(lower, 1);

  // An order of its own lifts the lower one over its sibling.
  auto& own = below.Object().Add<Canvas>();
  below.Object().Add<TouchRaycaster>();
  own.SetOverrideSorting(true);
  own.SetSortingOrder(5);
  Tap(At(10, 0));
  EXPECT_EQ(lower, 2);

  // The button and its canvas stay as they are. Only the raycaster of that canvas is off, and this
  // is enough for the sibling behind it to get the tap.
  below.Get<TouchRaycaster>()->SetEnabled(false);
  Tap(At(10, 0));
  EXPECT_EQ(upper, 2) << "without a raycaster touches go through";
}

TEST_F(ControlTest, QuickTapsBelongToWhatTheFirstOneHasHit) {
  std::string heard;
  // The name is copied into the callback because the parameter is gone when the button is tapped.
  // It ends in a blank, so that several clicks can be told apart in one string.
  const auto add = [&](const char* name, float x) -> Button& {
    auto& button = Add<Image>(name).Object().Add<Button>();
    RectOf(button).SetAnchoredPosition({x, 0});
    button.onClick.Add([&heard, name] { heard += name; });
    return button;
  };
  add("below ", 0);
  add("beside ", 100);
  auto& above = add("above ", 0);
  Tap(At(0, 0));
  TapAgain(At(5, 0));
  EXPECT_EQ(std::exchange(heard, {}), "above above ") << "one button may be meant several times";
  above.Object().SetActive(false);
  Step(0.25f, 2);  // a long frame shows nothing new
  // Each round taps first and then waits 24 frames, so the tap after the loop comes 72 frames
  // after the first ignored one, but only 24 after the last. Ignored taps therefore mustn't start
  // the wait again, or somebody who goes on tapping would never get through.
  for (int i = 0; i < 3; ++i) {
    TapAgain(At(0, 0));
    Frame(24);  // impatient people tap two or three times a second
  }
  EXPECT_EQ(heard, "") << "who goes on tapping hasn't looked yet";
  TapAgain(At(0, 0));
  EXPECT_EQ(std::exchange(heard, {}), "below ") << "after a second he has";
  TapAgain(At(120, 0));
  EXPECT_EQ(std::exchange(heard, {}), "beside ") << "elsewhere the finger was moved on purpose";

  above.Object().SetActive(true);
  // This tap hits "above" near its right edge. The next one lands a little further right, where
  // "beside" was in plain sight already, so it counts although "above" has just gone.
  Tap(At(45, 0));
  above.Object().SetActive(false);
  TapAgain(At(60, 0));
  EXPECT_EQ(std::exchange(heard, {}), "above beside ") << "that one lay there all the time";
  // At the middle "below" was covered until a moment ago, so here the wait is needed before a tap
  // counts.
  Frame(40);
  TapAgain(At(0, 0));
  EXPECT_EQ(heard, "below ");
}

TEST_F(ControlTest, TheWheelBringsSomethingElseBelowThePointer) {
  int clicks = 0;
  auto& first = Add<Image>("first").Object().Add<Button>();
  Tap(At(0, 0));
  first.Object().SetActive(false);
  Add<Image>("second").Object().Add<Button>().onClick.Add([&clicks] { ++clicks; });
  // Without the wheel the next tap would belong to the first button, which has just gone from this
  // very place. Turning it shows that the user expects something new there, so three frames are
  // enough.
  InputQueue::Scroll(-1);
  Frame(3);
  TapAgain(At(0, 0));
  EXPECT_EQ(clicks, 1);
}

// Both buttons add to the same counter, so a tap that gets through to either of them is noticed.
// The wait depends on how long a widget has been in sight, not on the time since the last tap,
// which is long past here.
TEST_F(ControlTest, WhatLayBehindAWindowThatClosesLateHasToBeNoticedFirst) {
  int clicks = 0;
  Add<Image>("below").Object().Add<Button>().onClick.Add([&clicks] { ++clicks; });
  auto& above = Add<Image>("above").Object().Add<Button>();
  Tap(At(0, 0));
  Frame(60);
  above.Object().SetActive(false);  // the server has answered
  Frame(30);
  auto& next = Add<Image>("next").Object().Add<Button>();
  next.onClick.Add([&clicks] { ++clicks; });
  Frame(6);
  TapAgain(At(0, 0));
  EXPECT_EQ(clicks, 0) << "it has just come";
  // With "next" gone the lower button is in sight again, but for 6 frames only. Its 30 frames in
  // sight before that don't help; it takes the 40 that follow.
  next.Object().SetActive(false);
  Frame(6);
  TapAgain(At(0, 0));
  EXPECT_EQ(clicks, 0);
  Frame(40);
  TapAgain(At(0, 0));
  EXPECT_EQ(clicks, 1);
}

TEST_F(ControlTest, AStrayTapMayBecomeADrag) {
  auto& slider = Add<Image>("track", {200, 40}).Object().Add<Slider>();
  auto& handle = Add<Image>("handle", {20, 40}, &slider.Place());
  slider.handleRect = &RectOf(handle);
  auto& above = Add<Image>("above").Object().Add<Button>();
  // The button hides itself with its first click, so the second tap of the series falls on the
  // track behind it.
  above.onClick.Add([&above] { above.Object().SetActive(false); });
  Tap(At(0, 0));
  TapAgain(At(0, 0));
  // A tap on the middle of the track would otherwise have set a value well above 0.
  EXPECT_EQ(slider.Value(), 0);
  InputQueue::MouseMove(At(0, 0));
  // Half as long again as the distance that usually starts a drag, which is still too short right
  // after a stray tap. The drag after it goes to the right end of the track at 100 and is taken as
  // meant, which gives 1.
  Drag(At(0, 0), At(1.5f * EventSystem::DragInches * Screen::Dpi(), 0));
  EXPECT_EQ(slider.Value(), 0) << "the hand has slipped";
  Drag(At(0, 0), At(100, 0));
  EXPECT_EQ(slider.Value(), 1);
}

TEST_F(ControlTest, ATouchThatMovesAwayIsNoClick) {
  int clicks = 0;
  auto& button = Add<Image>("button").Object().Add<Button>();
  button.onClick.Add([&clicks] { ++clicks; });
  // The finger goes down on the button but is lifted far beside it.
  Drag(At(0, 0), At(200, 0));
  EXPECT_EQ(clicks, 0);
  button.SetInteractable(false);
  Tap(At(0, 0));
  EXPECT_EQ(clicks, 0);
}

TEST_F(ControlTest, MasksAndGroupsKeepTouchesOut) {
  int clicks = 0;
  auto& mask = Add<Mask>("mask", {50, 50});
  auto& button = Add<Image>("button", {200, 200}, &mask.Place()).Object().Add<Button>();
  button.onClick.Add([&clicks] { ++clicks; });
  // The mask reaches from -25 to 25 and the button from -100 to 100. So 80 lies on the button but
  // outside the mask, while 10 lies within both.
  Tap(At(80, 0));
  EXPECT_EQ(clicks, 0) << "cut off by the mask";
  Tap(At(10, 0));
  EXPECT_EQ(clicks, 1);
  auto& group = mask.Object().Add<CanvasGroup>();
  group.interactable = false;
  Tap(At(10, 0));
  EXPECT_EQ(clicks, 1);
  // Without interactable the button was still hit and merely didn't click. Now the ray finds
  // nothing at all, so a widget behind the group could be reached.
  group.blocksRaycasts = false;
  EXPECT_TRUE(EventSystem::RaycastAll(At(10, 0)).empty());
}

TEST_F(ControlTest, AListTakesTheDragFromTheButtonsInIt) {
  int clicks = 0;
  ScrollView& view = AddList();
  const RectTransform& content = *view.content;
  // The button fills the whole content, so every drag in this test starts on it. The list has to
  // take the drag over, and the button must not click when the finger is lifted.
  Add<Image>("button", {200, 1000}, view.content.Get()).Object().Add<Button>().onClick.Add([&clicks] {
    ++clicks;
  });
  std::vector<float> heard;
  view.onValueChanged.Add([&heard](Vector2 position) { heard.push_back(position.y); });

  EXPECT_FLOAT_EQ(view.NormalizedPosition().y, 1);
  Drag(At(0, 0), At(0, 80));
  EXPECT_EQ(clicks, 0);
  EXPECT_GT(content.AnchoredPosition().y, 60);
  EXPECT_FALSE(heard.empty());
  // The speed has to end at exactly 0 and not just become small, since it is compared without
  // tolerance.
  Frame(300);
  EXPECT_EQ(view.Velocity(), Vector2(0));

  // Pulled beyond its end it follows less and less, and comes back.
  view.SetNormalizedPosition({0, 1});
  // The finger moves 180 down from the top end. The content has to follow, but by less than 150,
  // and to be back at 0 within 120 frames.
  Drag(At(0, 90), At(0, -90));
  EXPECT_LT(content.AnchoredPosition().y, -10);
  EXPECT_GT(content.AnchoredPosition().y, -150);
  Frame(120);
  EXPECT_NEAR(content.AnchoredPosition().y, 0, 0.5f);
}

TEST_F(ControlTest, AListThatIsHeldBeyondItsEndGoesOnFromThereWhenMoreComes) {
  ScrollView& view = AddList();
  const auto place = [&view] { return view.content->AnchoredPosition().y; };
  // Starts at the lower end, where y is 800. The finger then moves up by 180 in steps of 10, which
  // pulls the content beyond that end.
  view.SetNormalizedPosition({0, 0});
  InputQueue::TouchDown(0, At(0, -90));
  for (int y = -80; y <= 90; y += 10) {
    InputQueue::TouchMove(0, At(0, static_cast<float>(y)));
    Frame();
  }
  Frame(20);
  const float held = place();
  EXPECT_GT(held, 820);
  // The content grows downwards from its top edge, so its end moves from 800 to 1800 and the held
  // place is now an ordinary one within the list.
  view.content->SetSize({200, 2000});
  InputQueue::TouchMove(0, At(0, 91));
  Frame();
  // One unit of the finger has to move the content by one unit. If the place were reckoned anew
  // from where the finger went down, the part held back beyond the old end would be added at once
  // and the list would jump.
  EXPECT_NEAR(place(), held + 1, 0.5f);
  InputQueue::TouchUp(0, At(0, 91));
  Frame(60);
  // It neither springs back to the old end at 800 nor flies off, since the finger had rested.
  EXPECT_NEAR(place(), held, 10);
}

TEST_F(ControlTest, AListFliesOnAsItsFingerMovedAlsoAfterRowsAboveHaveGone) {
  ScrollView& view = AddList();
  const auto place = [&view] { return view.content->AnchoredPosition().y; };
  for (const float step : {5.0f, 20.0f}) {
    std::vector<float> flights;
    for (const int leap : {0, 8, 12}) {  // never, in between, and just before the finger leaves
      view.content->SetSize({200, 2000});
      // A height of 2000 leaves 1800 to scroll, so 0.8 means y = 360. The faster drag adds 12 * 20
      // = 240, so even then the finger leaves the list far from both ends.
      view.SetNormalizedPosition({0, 0.8f});
      InputQueue::TouchDown(0, At(0, -90));
      for (int i = 1; i <= 12; ++i) {
        if (i == leap) {  // what is left stays in sight
          // Rows 30 high are taken out above the visible ones, and the content moves back by the
          // same 30. This leap isn't a movement of the finger, so it mustn't count towards the
          // speed at which the list flies on.
          view.content->SetSize({200, 1970});
          view.content->SetAnchoredPosition({0, place() - 30});
        }
        InputQueue::TouchMove(0, At(0, static_cast<float>(i) * step - 90));
        Frame();
      }
      InputQueue::TouchUp(0, At(0, 12 * step - 90));
      const float released = place();
      Frame(20);
      flights.push_back(place() - released);
    }
    EXPECT_GT(flights[0], step);
    // The first flight is the one without a leap. The other two have to be as long, wherever in
    // the drag the rows went.
    EXPECT_THAT(flights, testing::Each(testing::FloatNear(flights[0], 0.1f)));
  }
}

TEST_F(ControlTest, AToggleGroupKeepsExactlyOneOn) {
  auto& group = Add<ToggleGroup>("group");
  std::vector<Toggle*> toggles;
  std::vector<std::string> heard;
  for (const int i : {0, 1}) {
    Toggle& toggle = Add<Image>("toggle", {50, 50}).Object().Add<Toggle>();
    RectOf(toggle).SetAnchoredPosition({static_cast<float>(i) * 100, 0});
    toggle.SetGroup(&group);
    toggle.onValueChanged.Add(
        [&heard, i](bool isOn) { heard.push_back(std::to_string(i) + (isOn ? " on" : " off")); });
    toggles.push_back(&toggle);
  }
  Tap(At(0, 0));
  Tap(At(100, 0));
  Tap(At(100, 0));  // the last one stays on
  // The old toggle reports that it is off before the new one reports that it is on, and the third
  // tap reports nothing.
  EXPECT_EQ(heard, (std::vector<std::string>{"0 on", "0 off", "1 on"}));
  // The rule that one stays on holds for taps; code may still switch all of them off.
  group.SetAllTogglesOff();
  EXPECT_FALSE(group.AnyTogglesOn());
}

TEST_F(ControlTest, ASliderFollowsTheFinger) {
  auto& slider = Add<Image>("slider", {200, 20}).Object().Add<Slider>();
  auto& area = Add<Image>("area", {200, 20}, &slider.Place());
  auto& handle = Add<Image>("handle", {20, 20}, &area.Place());
  RectOf(handle).SetSizeDelta({20, 0});
  slider.handleRect = &RectOf(handle);
  slider.SetMaxValue(10);
  slider.SetWholeNumbers(true);
  std::vector<float> heard;
  slider.onValueChanged.Add([&heard](float value) { heard.push_back(value); });
  // The slider reaches from -100 to 100, so 50 lies at three quarters of it: 0.75 * 10 = 7.5.
  Tap(At(50, 0));
  EXPECT_EQ(slider.Value(), 8) << "7.5 is rounded";
  // The finger ends far beyond the left end, where the value has to stop at the minimum.
  Drag(At(60, 0), At(-300, 0), 3);
  EXPECT_EQ(slider.Value(), 0);
  EXPECT_EQ(heard.front(), 8);
  EXPECT_EQ(heard.back(), 0);
}

/// A hand with a mouse, before a monitor.
class MouseTest : public ControlTest {
 protected:
  MouseTest() {
    Screen::SetDpi(92);
    InputQueue::MouseMove(At(0, 0));
  }
  // The density belongs to the screen and not to the fixture, so 92 would otherwise outlast the
  // test.
  ~MouseTest() override { Screen::SetDpi(160); }

  /// A click with the mouse, or a finger's tap, that slips.
  static void Slip(Vector2 from, Vector2 way, int frames, int touch = 0) {
    // The slips of a test follow each other closely at one place. Without this, a later one could
    // be taken for a quick tap that belongs to what the first has hit.
    QuickTaps::Forget();
    InputQueue::TouchDown(touch, from);
    Frame();
    for (int i = 1; i <= frames; ++i) {
      // The way is cut into equal parts, for instance 40 in 4 frames gives 10, 20, 30 and 40. The
      // last move already reaches the point where the touch is lifted.
      InputQueue::TouchMove(touch, from + way * (static_cast<float>(i) / static_cast<float>(frames)));
      Frame();
    }
    InputQueue::TouchUp(touch, from + way);
    Frame();
  }
};

TEST_F(MouseTest, AClickMaySlipAndWhatHasNoClickFollowsSooner) {
  int clicks = 0;
  ScrollView& list = AddList();
  Add<Image>("row", {200, 1000}, list.content.Get()).Object().Add<Button>().onClick.Add([&clicks] {
    ++clicks;
  });
  auto& slider = Add<Image>("track", {200, 40}).Object().Add<Slider>();
  RectOf(slider).SetAnchoredPosition({0, 200});
  auto& handle = Add<Image>("handle", {20, 40}, &slider.Place());
  slider.handleRect = &RectOf(handle);
  // Some monitors tell a density that makes no sense.
  for (const float dpi : {92.f, 30.f, 3000.f, 0.f}) {
    Screen::SetDpi(dpi);
    for (const int frames : {1, 4}) {
      // This way is about 8 long and has to remain a click; the next is 11 long and must not. Both
      // are tried in one frame and in four, since the distance from the press decides and not the
      // size of one step.
      Slip(At(0, 0), {4, -7}, frames);
      EXPECT_EQ(std::exchange(clicks, 0), 1) << dpi << " in " << frames;
      Slip(At(0, 0), {0, 11}, frames);
      EXPECT_EQ(clicks, 0);
    }
    Slip(At(0, 0), {0, 40}, 4);
    EXPECT_GT(list.content->AnchoredPosition().y, 20);
    // List and slider are set back by hand, because the next density runs through the same
    // widgets.
    list.SetNormalizedPosition({0, 1});
    slider.SetValue(0);
    // The press is on the left end of the track, which is 200 wide, so a way of 6 gives 6 / 200 =
    // 0.03. A row would still take that for a click, but a slider has none to lose.
    Slip(At(-100, 200), {6, 0}, 2);
    EXPECT_NEAR(slider.Value(), 0.03f, 0.001f);
    slider.SetValue(0);
    // The same way with touch 1, which counts as a finger and not as the mouse.
    Slip(At(-100, 200), {6, 0}, 2, 1);
    EXPECT_EQ(slider.Value(), 0) << "a finger is less steady";
  }
}

TEST_F(MouseTest, TheWheelLeavesARowThatFitsInItsPlace) {
  ScrollView& list = AddList();
  const auto turn = [&list](float steps) {
    InputQueue::Scroll(steps);
    Frame(2);
    return list.content->AnchoredPosition();
  };
  EXPECT_EQ(turn(-1), Vector2(0, 80));
  // AddList has switched off horizontal scrolling already, so the list can't move in either
  // direction now and the wheel must not push it sideways instead.
  list.vertical = false;
  EXPECT_EQ(turn(-1), Vector2(0, 80));
}

TEST_F(MouseTest, APressOnAnyRowCatchesARunningList) {
  int clicks = 0;
  ScrollView& list = AddList();
  Add<Image>("row", {200, 1000}, list.content.Get()).Object().Add<Button>().onClick.Add([&clicks] {
    ++clicks;
  });
  const auto place = [&list] { return list.content->AnchoredPosition().y; };
  Drag(At(0, -60), At(0, 60), 6);
  Frame(3);
  const float running = place();
  InputQueue::TouchDown(0, At(0, 0));
  Frame();
  const float caught = place();
  // The press may not throw the list back. From here on it has to stand exactly still, both while
  // it is held and after it is let go.
  EXPECT_GT(caught, running - 1);
  Frame(20);
  EXPECT_EQ(place(), caught);
  InputQueue::TouchUp(0, At(0, 0));
  Frame(20);
  EXPECT_EQ(place(), caught);
  EXPECT_EQ(clicks, 0) << "it was only to stop";
  TapAgain(At(0, 0));
  EXPECT_EQ(clicks, 1);

  // A clamped list that has run into its end may keep some speed without moving. A press then has
  // nothing to catch and has to be an ordinary click.
  list.movementType = ScrollView::MovementType::Clamped;
  Drag(At(0, 60), At(0, -60), 3);
  Frame(10);
  EXPECT_NEAR(place(), 0, 0.01f);
  TapAgain(At(0, 0));
  EXPECT_EQ(clicks, 2) << "it stands still at its end";
}

TEST_F(ControlTest, TypedTextGoesToTheTouchedField) {
  auto& field = Add<Image>("field", {300, 50}).Object().Add<InputField>();
  field.textComponent = &Add<Text>("text", {300, 50}, &field.Place());
  // The text covers the whole field and would otherwise take the touches meant for it.
  field.textComponent->raycastTarget = false;
  field.characterLimit = 6;
  std::string ended;
  field.onEndEdit.Add([&ended](const std::string& text) { ended = text; });
  // A returned 0 drops the character.
  field.onValidateInput = [](const std::string&, int, char16_t c) { return c == u'x' ? char16_t{0} : c; };

  // Nothing has the focus yet. These letters must not be kept and turn up in the field that is
  // touched next.
  InputQueue::Type("lost");
  Frame();
  Tap(At(0, 0));
  ASSERT_TRUE(field.IsFocused());
  InputQueue::Type("axbc\xC3\xA9\xF0\x9F\x98\x80z");  // the face takes two units, the limit cuts z off
  Frame();
  // The dropped x doesn't count towards the limit: a, b, c and the accented letter take four
  // units, and the face fills the six.
  EXPECT_EQ(field.GetText(), "abc\xC3\xA9\xF0\x9F\x98\x80");
  InputQueue::KeyDown(Key::Home);
  InputQueue::KeyDown(Key::Delete);
  Frame();
  EXPECT_EQ(field.GetText(), "bc\xC3\xA9\xF0\x9F\x98\x80");
  EXPECT_EQ(field.textComponent->GetText(), field.GetText());
  Tap(At(0, 300));  // beside the field
  EXPECT_FALSE(field.IsFocused());
  EXPECT_EQ(ended, field.GetText());
}

TEST_F(FieldTest, ANumberIsReplacedByTheNextOneAndATabulatorLeadsOn) {
  InputField& x = AddField(-300);
  InputField& y = AddField(300);
  for (InputField* field : {&x, &y}) {
    field->contentType = InputField::ContentType::IntegerNumber;
    field->SetText("300");
  }
  Tap(At(-380, 0));
  // Each tabulator selects all of the field it leads to, so typing replaces the old number: x goes
  // from 300 to 50 and later to 7, y from 300 to 60. The last one leads to y again.
  for (const char* number : {"50", "60", "7"}) {  // all in one frame
    InputQueue::Type(number);
    InputQueue::KeyDown(Key::Tab);
  }
  Frame(4);
  EXPECT_EQ(x.GetText(), "7");
  EXPECT_EQ(y.GetText(), "60");
  EXPECT_TRUE(y.IsFocused());
  Tap(At(300, 0));
  Tap(At(400, 0));
  InputQueue::Type("5");
  Frame();
  EXPECT_EQ(y.GetText(), "605") << "a second tap sets the caret";
  Tap(At(-300, 0));
  // A letter is refused and must leave both the number and its selection alone, because the next
  // digits still replace the 7. These come from three scripts and are stored as plain ones.
  for (const auto& [typed, number] : {std::pair("x", "7"), {"۱٥０", "150"}}) {
    InputQueue::Type(typed);
    Frame();
    EXPECT_EQ(x.GetText(), number);
  }
}

TEST_F(FieldTest, KeysLeadThroughSeveralLinesAndToTheirEnds) {
  InputField& field = AddField();
  field.lineType = InputField::LineType::MultiLine;
  field.textComponent->SetVerticalOverflow(VerticalWrapMode::Overflow);
  Tap(At(0, 0));
  InputQueue::Type("aaaa\na\naaaa");
  // The caret starts behind the last line. Up leads to the end of the shorter second line, where b
  // is typed, then to the third place of the first line for c. Above that there is no line, so the
  // last Up leads to the very start for d.
  for (const char* typed : {"b", "c", "d"}) {
    InputQueue::KeyDown(Key::Up);
    InputQueue::Type(typed);
  }
  // Two steps reach the last line, and the third leads to the end of the text, where e is typed.
  for (int i = 0; i < 3; ++i) {
    InputQueue::KeyDown(Key::Down);
  }
  InputQueue::Type("e");
  Frame(5);
  EXPECT_EQ(field.GetText(), "daacaa\nab\naaaae");
  // From the end of the last line this leads to the end of "ab", so Home and End work on the
  // middle line while the other two keys leave it.
  InputQueue::KeyDown(Key::Up);
  for (const auto& [key, typed] :
       {std::pair(Key::Home, "1"), {Key::End, "2"}, {Key::TextStart, "3"}, {Key::TextEnd, "4"}}) {
    InputQueue::KeyDown(key);
    InputQueue::Type(typed);
  }
  Frame(5);
  EXPECT_EQ(field.GetText(), "3daacaa\n1ab2\naaaae4");
}

TEST_F(FieldTest, EnterPressesTheButtonBesideAFieldWhichStaysReady) {
  InputField& field = AddField();
  std::string sent;
  AddSend(field, sent, "|");
  Tap(At(0, 0));
  InputQueue::Type("one");
  InputQueue::KeyDown(Key::Enter);
  InputQueue::Type("two");
  Frame(2);
  Tap(At(300, 0));
  // Typed without touching the field again: after Enter as well as after a tap on the button, the
  // field still has the focus.
  InputQueue::Type("three");
  Frame();
  EXPECT_EQ(sent, "one|two|");
  EXPECT_EQ(field.GetText(), "three");
}

TEST_F(FieldTest, TextsAndKeysOfALongFrameKeepTheirOrder) {
  InputField& field = AddField();
  Tap(At(0, 0));
  InputQueue::Type("ax");
  InputQueue::KeyDown(Key::Backspace);
  InputQueue::Type("c");
  InputQueue::KeyDown(Key::Left);
  InputQueue::Type("b");
  Frame(3);
  // If all texts were taken first and the keys after them, "axcb" would lose its b and "axc" would
  // remain.
  EXPECT_EQ(field.GetText(), "abc");
}

TEST_F(FieldTest, WhatAnInputMethodComposesIsSeenUntilItIsTyped) {
  InputField& field = AddField();
  Tap(At(0, 0));
  InputQueue::Type("ab");
  Frame();
  InputQueue::KeyDown(Key::Left);
  Frame();
  // Each composition replaces the one before, so "ni" is shown and not "nni". It stands at the
  // caret, between a and b.
  for (const char* letters : {"n", "ni"}) {
    InputQueue::Compose(letters);
    Frame();
  }
  EXPECT_EQ(field.textComponent->GetText(), "anib");
  InputQueue::Type("你");
  InputQueue::Compose("");
  Frame();
  EXPECT_EQ(field.GetText(), "a你b");
  InputQueue::Compose("h");
  Frame();
  InputQueue::Compose("");  // given up
  Frame();
  EXPECT_EQ(field.textComponent->GetText(), "a你b");
}

TEST_F(FieldTest, CopiedLinesAreJoinedByBlanks) {
  InputField& field = AddField();
  Tap(At(0, 0));
  Clipboard::SetText("one\r\n\r\ntwo\tthree \nfour\n");
  InputQueue::KeyDown(Key::Paste);
  Frame();
  // Breaks and blanks in a row become a single blank, a tabulator becomes one too, and the break
  // at the end leaves nothing behind.
  EXPECT_EQ(field.GetText(), "one two three four");
}

TEST_F(FieldTest, WhatIsSentWhileItIsBeingComposedDoesNotComeAgain) {
  InputField& field = AddField();
  std::string sent;
  AddSend(field, sent);
  Tap(At(0, 0));
  Compose();
  // The button takes the letters while they are still being composed. The input method hands them
  // over afterwards, and this second copy has to be dropped.
  Tap(At(300, 0));
  HandOver();
  EXPECT_EQ(sent, "안녕");
  EXPECT_EQ(field.GetText(), "");
  // Only the copy of what was sent may be dropped. The same letters composed once more are new
  // text.
  Compose();
  HandOver();
  EXPECT_EQ(field.GetText(), "안녕") << "this time it is typed";
  Compose();
  Tap(At(-100, 0));
  HandOver();
  EXPECT_EQ(field.GetText(), "안녕안녕");
  Compose();
  Tap(At(0, 300));  // beside the field
  Frame(100);
  Tap(At(0, 0));
  HandOver();
  EXPECT_EQ(field.GetText(), "안녕안녕안녕") << "some hand it over to the next field";
}

TEST_F(FieldTest, KeysThatAnInputMethodLetsThroughComeBehindItsLetters) {
  InputField& field = AddField();
  field.lineType = InputField::LineType::MultiLine;
  Tap(At(0, 0));
  // The key arrives before the letters but has to work after them. So Left ends up between the two
  // syllables, where the x goes, and SelectAll covers both, so that the x replaces them.
  for (const auto& [key, text] :
       {std::pair(Key::Enter, "안녕\nx"), {Key::Left, "안x녕"}, {Key::SelectAll, "x"}}) {
    field.SetText("");
    Compose();
    InputQueue::KeyDown(key);
    HandOver();
    InputQueue::Type("x");
    Frame();
    EXPECT_EQ(field.GetText(), text);
  }
  field.SetText("");
  Compose();
  InputQueue::KeyDown(Key::Letter);
  // The blank comes ahead of the letters in the queue and still has to end up behind them.
  InputQueue::Type(" ");
  HandOver();
  EXPECT_EQ(field.GetText(), "안녕 ");
}

TEST_F(FieldTest, ALineThatIsBrokenBetweenTwoLettersEndsBehindTheFirst) {
  InputField& field = AddField();
  field.lineType = InputField::LineType::MultiLine;
  field.textComponent->SetVerticalOverflow(VerticalWrapMode::Overflow);
  std::string text;
  for (int i = 0; i < 60; ++i) {
    text += "中";
  }
  field.SetText(text);
  Tap(At(0, 0));
  // The text has no blanks, so this index is both the end of the first line and the start of the
  // second. The position alone can't tell which is meant; the keys below show that the field
  // remembers it.
  const int second = field.textComponent->CachedTextGenerator().Lines()[1].startCharIdx;
  const auto press = [&field](Key key) {
    InputQueue::KeyDown(key);
    Frame();
    return field.CaretPosition();
  };
  press(Key::TextStart);
  EXPECT_EQ(press(Key::End), second);
  EXPECT_EQ(press(Key::End), second) << "it is still the first line";
  // Down from the end of the first line leads to the end of the second. Had the caret counted as
  // the start of the second line, it would have reached the start of the third, which has the same
  // number, so Home tells them apart.
  EXPECT_EQ(press(Key::Down), 2 * second);
  EXPECT_EQ(press(Key::Home), second);
  EXPECT_EQ(press(Key::End), 2 * second);
  EXPECT_EQ(press(Key::Left), 2 * second - 1);
}

TEST_F(FieldTest, AKeyForTwoArabicLettersTypesBoth) {
  InputField& field = AddField();
  Tap(At(0, 0));
  // The character in the middle is one sign for two letters. The field has to store both, which
  // makes four letters in all.
  InputQueue::Type("س\uFEFBم");
  Frame();
  EXPECT_EQ(field.GetText(), "سلام");
}

TEST_F(FieldTest, ArrowsLeadWhereTheyPoint) {
  InputField& field = AddField();
  field.textComponent = &Add<TypedText>("typed", {300, 50}, &field.Place());
  field.textComponent->raycastTarget = false;
  Tap(At(0, 0));
  const auto placesOnTheWay = [&field](Key key) {
    std::vector<int> places;
    // Six presses are more than any of these texts needs, so the repeated numbers at the end show
    // that the caret stays at the edge.
    for (int i = 0; i < 6; ++i) {
      InputQueue::KeyDown(key);
      Frame();
      places.push_back(field.CaretPosition());
    }
    return places;
  };
  field.SetText("سلام");  // its second and third letter are drawn as one
  field.SetCaretPosition(0);
  // The text runs to the left, so Left leads forward. It goes from 1 to 3 at once, since there is
  // no place inside the joined pair.
  EXPECT_EQ(placesOnTheWay(Key::Left), (std::vector{1, 3, 4, 4, 4, 4}));
  EXPECT_EQ(placesOnTheWay(Key::Right), (std::vector{3, 1, 0, 0, 0, 0}));
  field.SetText("a אב b");
  field.SetCaretPosition(0);
  // The two Hebrew letters run against the rest, so on the way to the right the index falls from 3
  // to 2 between them and then leaps to 5. Where directions meet, one place on the screen has two
  // indices, so the way back shows other numbers.
  EXPECT_EQ(placesOnTheWay(Key::Right), (std::vector{1, 3, 2, 5, 6, 6}));
  EXPECT_EQ(placesOnTheWay(Key::Left), (std::vector{5, 4, 3, 1, 0, 0}));
  field.SetText("אב 🔥");
  field.SetCaretPosition(0);
  // The flame takes two units, from 3 to 5, and is passed in one step.
  EXPECT_EQ(placesOnTheWay(Key::Left), (std::vector{1, 2, 3, 5, 5, 5}));
  EXPECT_EQ(placesOnTheWay(Key::Right), (std::vector{3, 2, 1, 0, 0, 0}));
  field.SetText("\u202Ba א\u202C");  // with marks that come with pasted text
  field.SetCaretPosition(5);
  EXPECT_EQ(placesOnTheWay(Key::Left), (std::vector{4, 2, 3, 0, 0, 0}));
  field.SetText("ab\u202Dאב");
  field.SetCaretPosition(0);
  // The mark forces the letters behind it to run from left to right, so the index simply rises.
  EXPECT_EQ(placesOnTheWay(Key::Right), (std::vector{1, 2, 3, 4, 5, 5}));
}

TEST_F(FieldTest, KeysTakeWholeLetters) {
  InputField& field = AddField();
  Tap(At(0, 0));
  InputQueue::Type("e\u0301👍🏽𠮷");
  Frame();
  std::vector<int> places;
  for (int i = 0; i < 3; ++i) {
    InputQueue::KeyDown(Key::Left);
    Frame();
    places.push_back(field.CaretPosition());
  }
  // The text has 8 units: e with its accent takes 2, the thumb with its skin tone 4 and the last
  // letter 2. So the caret goes from 8 to 6, 2 and 0.
  EXPECT_EQ(places, (std::vector{6, 2, 0}));
  InputQueue::KeyDown(Key::Delete);
  Frame();
  EXPECT_EQ(field.GetText(), "👍🏽𠮷");
  InputQueue::KeyDown(Key::End);
  // The first press removes the last letter with both its units, the second the thumb together
  // with its tone.
  for (const char* left : {"👍🏽", ""}) {
    InputQueue::KeyDown(Key::Backspace);
    Frame();
    EXPECT_EQ(field.GetText(), left);
  }
  InputQueue::Type("กี่");
  InputQueue::KeyDown(Key::Backspace);
  Frame();
  EXPECT_EQ(field.GetText(), "กี") << "only the last mark";
}

TEST_F(ControlTest, TypedArabicFillsItsLines) {
  auto& text = Add<TypedText>("text", {2000, 200});
  text.SetText("سسسسس سسسسس");
  Frame();
  const float width = text.PreferredWidth();  // of the joined letters
  // Slightly wider than the joined text, so nothing may be broken. Measured letter by letter in
  // their unjoined shapes, the line could seem too long.
  text.Rectangle().SetSizeDelta({width + 2, 200});
  Frame();
  ASSERT_NE(text.Order(), nullptr);
  EXPECT_EQ(text.Order()->Text().find(u'\n'), std::u16string::npos);
  text.Rectangle().SetSizeDelta({width * 0.8f, 200});
  Frame();
  EXPECT_NE(text.Order()->Text().find(u'\n'), std::u16string::npos);
}

TEST_F(ControlTest, ALongTextMovesSoThatItsCaretIsSeen) {
  auto& field = Add<Image>("field", {300, 50}).Object().Add<InputField>();
  field.textComponent = &Add<Text>("text", {300, 50}, &field.Place());
  field.textComponent->raycastTarget = false;
  field.textComponent->SetHorizontalOverflow(HorizontalWrapMode::Overflow);
  const auto place = [&field] { return field.textComponent->Rectangle().AnchoredPosition().x; };
  Tap(At(0, 0));
  InputQueue::Type("short");
  Frame();
  EXPECT_NEAR(place(), 0, 0.01f);
  InputQueue::Type(std::string(80, 'm'));
  Frame();
  const float atEnd = place();
  EXPECT_LT(atEnd, -300);
  InputQueue::KeyDown(Key::Backspace);
  Frame();
  // The text is shorter by one letter, so it has to move back to the right rather than leave the
  // caret at the edge.
  EXPECT_GT(place(), atEnd) << "what stands before the caret stays in sight";
  InputQueue::KeyDown(Key::Home);
  Frame();
  EXPECT_NEAR(place(), 0, 0.01f);
}
