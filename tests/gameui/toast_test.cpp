// Toasts: lines at once, cards one after the other.
#include "game/ui/toast_module.h"
#include "tests/gameui/game_ui_fixture.h"

namespace {

// Queues toasts and measures how long each card stays by running frames until the title changes.
// Cards wait for each other in one window, and their time depends on what waits behind them, on
// taps and on drags. Simple lines work differently: a new one takes over from the last at once.
class ToastTest : public GameUiTest {
 protected:
  static std::string Title() { return IsShown("p_toast_title") ? TextOf("p_toast_title") : ""; }
  /// Runs until the card that is shown now has made room.
  static float SecondsLeft() {
    float seconds = 0;
    // A card is told apart by its title alone, so cards that follow each other need different
    // titles. The limit of 10 seconds ends the loop when nothing changes.
    for (const std::string title = Title(); Title() == title && seconds < 10; seconds += FrameSeconds) {
      Run(FrameSeconds);
    }
    return seconds;
  }
  void Add(std::initializer_list<const char*> titles) {
    for (const char* title : titles) {
      toasts.AddBasicToast("", title, "");
    }
    // The titles are added within one frame and picked up in the next, so this run is needed
    // before a card can be looked at.
    Run(FrameSeconds);
  }
  static engine::Vector2 Card() { return OnScreen(Shown("p_toast_bg")).Center(); }

  static constexpr float Tolerance = 0.15f;  // a few frames go by between the steps of an animation
  ToastModule& toasts = ModuleRefer::ToastModule();
};

TEST_F(ToastTest, CardsOfOneFrameComeByPriorityInOneWindowAndHurryInBetween) {
  toasts.AddBasicToast("", "second", "");
  toasts.AddBasicToast("", "third", "");
  toasts.AddBasicToast("", "first", "")->SetPriority(5);
  Run(FrameSeconds);
  const int window = Manager().FindUIMediator("StandardToastMediator")->RuntimeId;
  // The higher priority goes first, and equal ones keep the order in which they were added. The
  // middle card gets 2 seconds instead of 4, and the window's id stays valid until the last card
  // is gone.
  for (const auto& [title, seconds] : {std::pair("first", 4.f), {"second", 2.f}, {"third", 4.f}}) {
    EXPECT_EQ(Title(), title);
    EXPECT_NE(Manager().GetUIMediator(window), nullptr);
    EXPECT_NEAR(SecondsLeft(), seconds, Tolerance) << title;
  }
  EXPECT_FALSE(Manager().IsOpened("StandardToastMediator"));
}

TEST_F(ToastTest, OnlySeveralNewCardsShortenTheOneThatIsShown) {
  Add({"patient"});
  Run(1);
  Add({"next"});
  // One newcomer changes nothing: 4 seconds less the 1 that has passed leaves 3. With two waiting,
  // the same situation leaves only 1.5.
  EXPECT_NEAR(SecondsLeft(), 3, Tolerance);
  Run(1);
  Add({"a", "b"});
  EXPECT_NEAR(SecondsLeft(), 1.5f, Tolerance);
}

TEST_F(ToastTest, ATapOrAnUpwardDragSendsACardAway) {
  Add({"tapped"});
  Run(0.6f);
  EXPECT_NEAR(OnScreen(Shown("p_toast_bg")).YMax(), 720, 0.5);
  Touch(Card());
  EXPECT_NEAR(SecondsLeft(), 0.4f, Tolerance);

  Add({"dragged"});
  Run(0.6f);
  // The y axis points up, so -40 is a drag downwards, which leaves the card in place; only +40
  // sends it off, in about the 0.4 seconds that a tap takes.
  Touch(Card(), FrameSeconds, {0, -40});
  Run(0.6f);
  EXPECT_EQ(Title(), "dragged");
  Touch(Card(), FrameSeconds, {0, 40});
  EXPECT_NEAR(SecondsLeft(), 0.4f, Tolerance);
}

TEST_F(ToastTest, NewCardsDoNotBringBackOneThatWasSentAway) {
  Add({"tapped"});
  Run(0.6f);
  Touch(Card());
  // Two new cards set a new remaining time for the one that is shown, which must not replace the
  // short one of a card already leaving.
  Add({"a", "b"});
  EXPECT_LT(SecondsLeft(), 0.5f);
  Run(0.6f);
  Touch(Card());
  EXPECT_LT(SecondsLeft(), 0.5f);
}

TEST_F(ToastTest, TheBackKeyPassesACardByAndOneThatIsClosedStaysAway) {
  Add({"first", "second"});
  // False means that no window took the key, so the card neither closes nor blocks it.
  EXPECT_FALSE(Manager().ESCBackToPrevious());
  Run(0.1f);
  EXPECT_EQ(Title(), "first");
  // Closing the window ends only the card in it; the queue goes on and shows the second in a
  // window of its own.
  Manager().Close("StandardToastMediator");
  Run(0.1f);
  EXPECT_EQ(Title(), "second");
}

TEST_F(ToastTest, NamedArgumentsComeInPairs) {
  const ToastData gift{0, "", "sp_icon_gift", "title", "gift_from"};
  // An odd number of arguments leaves a name without a value, and a name given twice is ambiguous.
  // Both return nothing and add no card.
  EXPECT_FALSE(toasts.AddBasicToast(gift, {"name"}));
  EXPECT_FALSE(toasts.AddBasicToast(gift, {"name", "Ann", "name", "Bob"}));
  toasts.AddBasicToast(gift, {"name", "Ann"});
  Run(FrameSeconds);
  EXPECT_EQ(TextOf("p_toast_content"), "from Ann");
}

TEST_F(ToastTest, ANewLineTakesThePlaceOfTheLastOneAndFadesByItself) {
  toasts.AddSimpleToast(std::string(200, 'a') + " " + std::string(20, 'b'));
  Run(FrameSeconds);
  // The size is copied before the next line arrives, because that line shrinks the background in
  // both directions.
  const engine::Vector2 large = Shown("p_toast_bg").Size();
  toasts.AddSimpleToast("sent");
  Run(FrameSeconds);
  EXPECT_EQ(Manager().GetAllOpenedUIMediatorCount(UIMediatorType::TopMostHud), 1);
  EXPECT_LT(large.x, 1280);
  EXPECT_LT(Shown("p_toast_bg").Size().x, large.x / 2);
  EXPECT_LT(Shown("p_toast_bg").Size().y, large.y);
  // The line is still there after about 2.5 seconds and gone 0.3 later, without a touch.
  Run(2.5f);
  EXPECT_EQ(TextOf("p_toast_content"), "sent");
  Run(0.3f);
  EXPECT_FALSE(Manager().IsOpened("SimpleToastMediator"));
}

TEST_F(ToastTest, AToastWithoutAWindowDoesNotHoldBackTheOthers) {
  EXPECT_FALSE(toasts.AddToast("unknown", {}));
  toasts.RegisterDialogTemplate("broken", "NoSuchWindow");
  // This one has a registered template but no window to open, so it fails only when its turn
  // comes; the queue must then move on to the next.
  toasts.AddToast("broken", {});
  toasts.AddBasicToast("", "next", "");
  Run(0.1f);
  EXPECT_EQ(Title(), "next");
}

}  // namespace
