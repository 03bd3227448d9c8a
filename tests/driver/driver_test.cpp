// The driver does what a finger can, and says why when a finger can't.
#include "data/db/city.h"
#include "data/db/user_info.h"
#include "driver/practice_window.h"
#include "game/driver/roaming.h"
#include "game/driver/scenario.h"
#include "game/features/player/player_module.h"
#include "net/requests/player.h"
#include "support/story.h"

namespace {

using testing::AllOf;
using testing::HasSubstr;

// Plays steps through the driver and checks that they reach the widgets, and that a step which
// can't be done explains itself. Most tests open the practice window, act on it through the
// player, and read the result from the window or by a further step. FailureOf plays a scenario
// text and returns the failure's message, or "none", so that tests can match its wording. Within a
// test the steps build on one another: a dialog left open or a button left disabled affects the
// next ones.
class DriverStory : public Story {
 protected:
  // Closes what is open first, so that no other window covers this one.
  PracticeWindow& OpenPractice() {
    player.CloseWindows().Open(PracticeWindow::Id);
    return *UIManager::Instance().FindUIMediator<PracticeWindow>(PracticeWindow::Id);
  }

  std::string FailureOf(const char* steps) {
    try {
      Scenario(steps).Play(player);
      return "none";
    } catch (const DriverFailure& failure) {
      return failure.what();
    }
  }
};

TEST_F(DriverStory, AWayThatTheGameLacksCantBeFollowed) {
  EXPECT_THAT(FailureOf("follow nonsense"), testing::HasSubstr("no such way"));
}

TEST_F(DriverStory, TapsTypesSlidesAndFindsRowsOutOfView) {
  PracticeWindow& window = OpenPractice();
  player.Tap("[Go]").Sees("p_text_status", "Gone");
  // Typing replaces what the field held: after Ann and Zoë the greeting names only Zoë.
  player.Type("p_input_name", "Ann").Type("p_input_name", "Zoë").Sees("[Hello, Zoë]");
  // Goes to both ends, and from 0.3 to 0.32 to cover a very short move.
  for (const float share : {1.f, 0.3f, 0.32f, 0.f}) {
    player.Slide("p_slider", share);
    EXPECT_NEAR(window.slider->NormalizedValue(), share, 0.01f);
  }
  player.Tap("p_btn_choose#2").Sees("p_text_status", "Row 2 is chosen");
  player.Drag("p_table", {0, -200}).SeesNo("[Row 1]");
  // The last row, then the first, then one between, so the table has to be scrolled in both
  // directions.
  for (const int row : {PracticeWindow::Rows, 1, 37}) {
    player.Tap(Format("PracticeWindow/p_btn_choose[Row {0}]", row));
    EXPECT_EQ(player.Read("p_text_status"), Format("Row {0} is chosen", row));
  }
  player.Back().SeesNo(PracticeWindow::Id);
}

TEST_F(DriverStory, SaysWhyAStepFails) {
  PracticeWindow& window = OpenPractice();
  // The message names the missing widget, the steps up to there, including the opening done
  // outside the scenario, and what could be seen instead.
  EXPECT_THAT(FailureOf("tap p_btn_og"),
              AllOf(HasSubstr("p_btn_og is not there"), HasSubstr("open PracticeWindow; tap p_btn_og"),
                    HasSubstr("p_text_go \"Go\"")));
  EXPECT_THAT(FailureOf("tap p_text_status"), HasSubstr("takes no taps"));
  EXPECT_THAT(FailureOf("sees p_text_status Read"), HasSubstr("says \"Ready\""));
  EXPECT_THAT(FailureOf("gone p_btn_go"), HasSubstr("still there"));
  EXPECT_THAT(FailureOf("building barracks"), HasSubstr("barracks is covered by"));

  window.button->SetInteractable(false);
  EXPECT_THAT(FailureOf("tap p_btn_go"), HasSubstr("is disabled"));
  window.button->SetInteractable(true);
  EXPECT_THAT(FailureOf("open MessageBoxOneMediator; tap p_btn_go"), HasSubstr("is covered by"));
  // The dialog would otherwise cover the button in the next check too.
  player.Close(UINameConstant::MessageBoxOneMediator);
  window.button->Place().SetParent(&window.Place());
  window.button->Place().SetLocalPosition({5000, 0, 0});
  EXPECT_THAT(FailureOf("tap p_btn_go"), HasSubstr("is off the screen"));
  // None of the failed taps may have reached the button, or the status would have changed.
  EXPECT_EQ(window.status->GetText(), "Ready");
}

TEST_F(DriverStory, ALoggedErrorFailsUnlessItIsExpected) {
  OpenPractice().button->onClick.Add([] { NLogger::Error("the bridge is down"); });
  EXPECT_THAT(FailureOf("tap p_btn_go; wait 1"), HasSubstr("an error was logged: the bridge is down"));

  player.ExpectError("bridge is down");
  // An expected error that hasn't been logged is a failure as well. The tap after this brings it
  // about and passes, where the same tap failed above.
  EXPECT_THROW(player.Finish(), DriverFailure);
  player.Tap("p_btn_go");

  UIManager::Instance().Open("WindowOfTomorrow");
  EXPECT_THAT(FailureOf("wait 1"), HasSubstr("WindowOfTomorrow have not been registered"));
}

TEST_F(DriverStory, TapsOnWhileAnAnswerIsUnderWay) {
  PracticeWindow& window = OpenPractice();
  int taps = 0;
  window.button->onClick.Add(
      [&] { SendRequest(PlayerGetSignInParameter(), ++taps < 3 ? Lockable() : Lockable::Screen()); });
  player.TapTwice("p_btn_go");
  EXPECT_EQ(taps, 2);
  // In a hurry the driver taps without waiting for the lock: the first tap counts as the third,
  // and the other two fall on the locked screen without effect.
  player.Hurry().Tap("p_btn_go").Tap("p_btn_go").Wait(1s).Tap("p_btn_go");
  EXPECT_EQ(taps, 3) << "the whole screen is locked";
  player.Calm().Tap("p_btn_go");
  EXPECT_EQ(taps, 4);
}

TEST_F(DriverStory, ACaptionBelowItsButtonIsTappedInItsPlace) {
  player.TapBuilding("barracks").Tap("[Train]").Sees("TrainingUIMediator");
}

TEST_F(DriverStory, TapsTheOwnCityOnTheMap) {
  const Coordinate home = ModuleRefer::PlayerModule().City()->Location();
  // Moves the map first, so that TapTile has to find the city wherever the view now is.
  player.GoTo("KingdomScene").DragAt({900, 400}, {100, 300}).DragAt({900, 400}, {100, 300}).Wait(2s);
  player.TapTile(home.X, home.Y).Sees("KingdomTouchCircleUIMediator/kingdom_castle_profile");
}

TEST_F(DriverStory, TheServersClockMovesOnlyWithTheGame) {
  const auto serverTime = [this] { return server.Control("clock")["time"].AsLong(); };
  const int64_t start = serverTime();
  player.Wait(5s);
  EXPECT_NEAR(serverTime() - start, 5, 1);
  player.Skip(2h);
  // 5 seconds and 2 hours make 7205; the range up to 7207 leaves room for the time the steps
  // themselves take.
  EXPECT_NEAR(serverTime() - start, 7206, 1);
  EXPECT_NEAR(Now() - serverTime(), 0, 1);
}

TEST_F(DriverStory, WhatTheServerDoesIsThereWhenTheStepEnds) {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  for (int i = 0; i < 10; ++i) {
    const std::string name = Format("Name{0}", i);
    player.Put("user_info", Json::Object({{"uid", uid}, {"name", name}}));
    // Read without any wait, so Put must not return before the change has arrived in the game. Ten
    // rounds make a late one likely to show.
    EXPECT_EQ(ModuleRefer::PlayerModule().UserInfo()->name, name);
  }
  player.As("Merlin", "Test:Set");
  EXPECT_THAT(FailureOf("as Nobody Test:Set {}"), HasSubstr("there is no player"));
  EXPECT_THAT(FailureOf("as Merlin City:TrainTroop '{\"i_troop\": 424242}'"),
              HasSubstr("the server refuses"));
  // Goes to the server directly and not through a step, so the failure comes out in Finish.
  server.Control("act", Json::Object({{"as", uid}, {"op", "City:NoSuchThing"}}));
  EXPECT_THROW(player.Finish(), DriverFailure) << "an unknown operation";
}

TEST_F(DriverStory, RoamingReportsAnErrorOnceWithTheWayToIt) {
  int taps = 0;
  PracticeWindow& window = OpenPractice();
  // The number makes every text different, yet the report must hold them as one error with a
  // count, under the first text.
  window.button->onClick.Add([&taps] { NLogger::Error("pothole {0}", ++taps); });
  window.table->Object().SetActive(false);
  const RoamingReport report = Roam(player, 2, 8);
  EXPECT_THAT(report.windows, testing::Contains(testing::Key(PracticeWindow::Id)));
  ASSERT_GE(report.errors.size(), 1u);
  EXPECT_EQ(report.errors[0].text, "pothole 1");
  EXPECT_EQ(report.errors[0].count, taps);
  EXPECT_THAT(report.errors[0].steps, testing::EndsWith("tap PracticeWindow/p_btn_go"));
}

TEST(Scenario, RefusesWrongStepsBeforeTheGameStarts) {
  // An unknown step after a good one, too few arguments, too many, and a quote that isn't closed.
  for (const char* steps : {"wait 1; fly away", "tap", "tap 1 2 3", "say 'half"}) {
    EXPECT_THROW(Scenario{steps}, std::runtime_error) << steps;
  }
  // A semicolon in quotes doesn't end the step, an empty step is skipped, an apostrophe within a
  // word is an ordinary character, and '' is an empty argument.
  EXPECT_NO_THROW(Scenario("say 'a; b c';; type p_input Robin's; type p_input ''"));
}

}  // namespace
