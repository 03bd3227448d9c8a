// Message boxes under a finger: which callback each way out runs.
#include "game/ui/message_boxes.h"
#include "game/ui/messages.h"
#include "tests/gameui/game_ui_fixture.h"

namespace {

// Opens message boxes, leaves them by button, close mark, touch beside them or code, and compares
// the trace of callbacks. Each callback appends a word to calls, so one string shows which of them
// ran, in what order and how often. Ask and Tell empty it and open a box with the callbacks filled
// in; the tests then press and compare the whole string, so that an extra call fails as surely as
// a missing one.
class MessageBoxTest : public GameUiTest {
 protected:
  // Keeps the bare pointer, so what must outlive the box; string literals do.
  Delegate<void()> Note(const char* what) {
    return [this, what] { calls += what; };
  }
  void Ask(MessageBoxButtonState layout) {
    calls.clear();
    Open<MessageBoxTwoMediator>(
        {.content = "Really?",
         .confirmText = "GO",
         .closeCallback = Note("close "),
         .confirmCallback = Note("confirm "),
         .cancelCallback = Note("cancel "),
         .onPopupCloseCallback = [this](bool isConfirmed) { calls += isConfirmed ? "yes" : "no"; },
         .buttonState = layout});
    Frame();
  }
  // The window is given by name because two windows take this same parameter.
  void Tell(const char* window, bool isProBtn = false) {
    calls.clear();
    Manager().Open(window, AsParameter(MessageBoxOneParameter{.CloseCallback = Note("closed"),
                                                              .ConfirmCallback = Note("confirm "),
                                                              .IsProBtn = isProBtn}));
    Frame();
  }

  std::string calls;
};

TEST_F(MessageBoxTest, EachLayoutHasItsTwoAnswers) {
  // The names serve for both the button and its text, after "p_btn_" and "p_text_". Each layout
  // has its own pair of objects.
  const std::tuple<MessageBoxButtonState, std::string, std::string> layouts[] = {
      {MessageBoxButtonState::none, "confirm_normal", "cancel_yellow"},
      {MessageBoxButtonState::confirmGreen, "confirm_green", "cancel_red"},
      {MessageBoxButtonState::cancelGreen, "confirm_red", "cancel_green"},
      {MessageBoxButtonState::lcancelRConfirm, "confirm_right", "cancel_left"}};
  for (const auto& [layout, confirm, cancel] : layouts) {
    SCOPED_TRACE(confirm);
    Ask(layout);
    EXPECT_EQ(TextOf("p_text_" + confirm), "GO");
    // Ask sets no text for this button, so the default is expected.
    EXPECT_EQ(TextOf("p_text_" + cancel), "id_uppercase_no");
    // Whatever the colors, the cancel button lies left of the confirm button.
    EXPECT_LE(OnScreen(Shown("p_btn_" + cancel)).XMax(), OnScreen(Shown("p_btn_" + confirm)).XMin());
    Press("p_btn_" + confirm);
    // The answer runs first and the popup callback last. The close callback stays silent when a
    // button gave the answer.
    EXPECT_EQ(calls, "confirm yes");
    Ask(layout);
    Press("p_btn_" + cancel);
    EXPECT_EQ(calls, "cancel no");
    EXPECT_FALSE(Manager().IsOpened("MessageBoxTwoMediator"));
  }
}

TEST_F(MessageBoxTest, AQuestionGetsExactlyOneAnswer) {
  // The answers are bound to this object, and the shared pointer keeps it alive through all three
  // rounds.
  const auto owner = std::make_shared<BrimObject>();
  const std::pair<const char*, const char*> answers[] = {
      {"p_btn_confirm_red", "yes"}, {"p_btn_cancel_green", "no"}, {"p_btn_close", "no"}};
  for (const auto& [button, answer] : answers) {
    ::Ask("Leave", "Really?").Risky().OnNo(owner.get(), Note("no")).OnYes(owner.get(), [this] {
      calls += "yes";
      // Closes the very box that is being answered. This must not add a "no" to the "yes".
      Manager().CloseAll();
    });
    Press(button);
    // Takes the trace and empties it for the next round, since the global Ask doesn't do so.
    EXPECT_EQ(std::exchange(calls, {}), answer) << button;
  }
}

TEST_F(MessageBoxTest, EveryOtherWayOutIsANo) {
  // 9 is none of the layouts. The box then has no answer buttons and shows just the question, but
  // its close mark still works.
  Ask(static_cast<MessageBoxButtonState>(9));
  EXPECT_THAT(TextsIn(*Manager().FindUIMediator("MessageBoxTwoMediator")), testing::ElementsAre("Really?"));
  Press("p_btn_close");
  EXPECT_EQ(calls, "close no");
  Ask(MessageBoxButtonState::confirmGreen);
  Frame(30);
  Touch({20, 20});
  // A touch beside the box gives a plain "no"; unlike the close mark it runs no close callback.
  EXPECT_EQ(calls, "no");
}

TEST_F(MessageBoxTest, WithoutAParameterItAsksYesOrNo) {
  Manager().Open("MessageBoxTwoMediator");
  EXPECT_EQ(TextOf("p_text_confirm_green"), "id_uppercase_yes");
}

TEST_F(MessageBoxTest, TheBoxWithOneButtonAlwaysTellsOfItsEnd) {
  Tell("MessageBoxOneMediator");
  EXPECT_EQ(TextOf("p_text_confirm"), "id_uppercase_confirm");
  Press("p_btn_confirm");
  // Confirming also closes, so both callbacks run, in this order.
  EXPECT_EQ(calls, "confirm closed");
  Tell("MessageBoxOneMediator", true);
  // The flag swaps one button for the other rather than adding a second.
  EXPECT_FALSE(IsShown("p_btn_confirm"));
  Press("p_btn_confirm_pro");
  EXPECT_EQ(calls, "confirm closed");
  Tell("MessageBoxOneTopmostMediator");
  Touch({20, 20});
  EXPECT_EQ(calls, "");  // it can't be touched away
  Press("p_btn_close");
  EXPECT_EQ(calls, "closed");
}

TEST_F(MessageBoxTest, ThePlainBoxTellsOnlyOfItsButton) {
  const MessageBoxParameter box{.CloseCallback = Note("closed")};
  // Closed by code, the box stays silent; the same parameter with a press on its button reports.
  Manager().Close(Open<MessageBoxMediator>(box));
  EXPECT_EQ(calls, "");
  Open<MessageBoxMediator>(box);
  Press("p_btn_close");
  EXPECT_EQ(calls, "closed");
}

TEST_F(MessageBoxTest, AnAnswerMayCloseEverything) {
  // The callback closes the box while the press is still being handled, so the box is closed from
  // two sides and must report its end just once.
  Open<MessageBoxTwoMediator>({.confirmCallback = [] { Manager().CloseAll(); },
                               .onPopupCloseCallback = [this](bool) { calls += "once"; }});
  Press("p_btn_confirm_green");
  EXPECT_EQ(calls, "once");
}

}  // namespace
