// A text is judged while it is typed, and confirmed.
#include "game/ui/widgets/common_input_processor.h"
#include "tests/gameui/game_ui_fixture.h"

namespace {

using Status = CommonInputProcessor::Status;

// Drives a CommonInputProcessor through real key presses and taps, with the fixture itself as its
// delegate. Start hands the processor pointers to the fixture's widgets, Type feeds the field, and
// the processor answers by changing labels, icon and button, which the tests read back. In the
// other direction it asks the fixture for the cool-down, the extra check and the need for a
// confirmation, so a test steers it through isCoolingDown and reads the result from confirmed.
// Start has to come first in each test, because the destructor releases the processor.
class InputProcessorTest : public GameUiTest, public ICommonInputProcessorDelegate {
 protected:
  // The widgets have initializers of their own, so field and confirm already exist when this body
  // runs.
  InputProcessorTest() {
    field.textComponent = &Slot({200, 40}).Object().Add<engine::Text>();
    confirm.Object().Add<engine::Image>();
  }
  ~InputProcessorTest() override { processor->Release(); }

  // With judgesItself the verdict comes from the typed text; without it the status stays in the
  // test's hands, through ChangeStatus.
  void Start(bool judgesItself) {
    processor = CommonInputProcessor::Create({.inputField = &field,
                                              .inputTip = &tip,
                                              .confirmButton = &confirm,
                                              .waitIcon = &waitIcon,
                                              .cdTip = &coolDownTip,
                                              .waitTip = "type",
                                              .okTip = "good",
                                              .failTip = "bad",
                                              .lenRange = {0, 4},
                                              .updateStatus = judgesItself,
                                              .showIcon = true,
                                              .Delegate = this});
  }
  // The field must be active, and a frame old in that state, before the keys arrive. Text is added
  // to what the field holds: "a" and then "bc" leave "abc".
  void Type(std::string_view text) {
    field.ActivateInputField();
    Frame();
    engine::InputQueue::Type(text);
    Run(FrameSeconds);
  }

  void OnInputValueChanged(const std::string&) override {}
  bool RequireConfirm() const override { return true; }
  void OnConfirm(const std::string& text) override { confirmed = text; }
  MessageBoxTwoParameter GetMessageBoxParameter() const override { return {}; }
  bool IsInCD() const override { return isCoolingDown; }
  std::string GetCDStr() const override { return "wait"; }
  // Counts bytes, not letters. "a" is too short and "ab" is enough.
  bool OtherCheck() const override { return field.GetText().size() >= 2; }

  engine::InputField& field = Slot({200, 40}).Object().Add<engine::InputField>();
  engine::Text& tip = Slot({200, 40}).Object().Add<engine::Text>();
  engine::Text& coolDownTip = Slot({200, 40}).Object().Add<engine::Text>();
  engine::SceneObject& waitIcon = Slot({40, 40}).Object();
  engine::Button& confirm = Slot({200, 40}, {0, -200}).Object().Add<engine::Button>();
  std::shared_ptr<CommonInputProcessor> processor;
  bool isCoolingDown = false;
  std::string confirmed;
};

TEST_F(InputProcessorTest, TheVerdictFollowsTheTextAndTypingEndsAtTheByteLimit) {
  Start(true);
  EXPECT_EQ(tip.GetText(), "type");
  Type("a");
  EXPECT_EQ(tip.GetText(), "bad");
  EXPECT_FALSE(confirm.IsEnabled());
  // One of the 4 bytes is used. After "bc" three are, so the sign with its 3 bytes and the emoji
  // with its 4 don't fit, while "d" still does.
  Type("bc€👍d");
  EXPECT_EQ(field.GetText(), "abcd")
      << "the third byte of the sign would be too many, and half an emoji is none";
  EXPECT_EQ(tip.GetText(), "good");
  EXPECT_TRUE(confirm.IsEnabled());
}

TEST_F(InputProcessorTest, TheButtonWaitsForTheCoolDownAndForTheDelegate) {
  Start(false);
  Type("ab");
  processor->ChangeStatus(Status::Ok);
  isCoolingDown = true;
  Run(FrameSeconds);
  // The status is Ok here, so it is the cool-down alone that holds back both field and button.
  EXPECT_FALSE(field.IsEnabled() || confirm.IsEnabled());
  EXPECT_EQ(coolDownTip.GetText(), "wait");
  processor->ChangeStatus(Status::Validating);
  isCoolingDown = false;
  Run(FrameSeconds);
  // Once the cool-down is over the field comes back at once, but the button stays off while the
  // status is Validating.
  EXPECT_TRUE(field.IsEnabled() && waitIcon.ActiveSelf());
  EXPECT_FALSE(confirm.IsEnabled());
  processor->ChangeStatus(Status::Ok);
  // No frame passes in between: ChangeStatus itself has to switch the button.
  EXPECT_TRUE(confirm.IsEnabled());
}

TEST_F(InputProcessorTest, TheTextIsTakenWhenTheBoxIsConfirmed) {
  Start(true);
  Type("ab");
  Tap(confirm);
  EXPECT_EQ(confirmed, "");
  // The text changes while the box is open. Getting "abc" and not "ab" shows that it is read at
  // the confirmation, not at the tap.
  field.SetText("abc");
  Press("p_btn_confirm_green");
  EXPECT_EQ(confirmed, "abc");
}

}  // namespace
