// Announcements run over the screen and take their windows with them.
#include "game/ui/marquee_module.h"
#include "tests/gameui/game_ui_fixture.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

// Queues announcements in MarqueeModule and lets time pass in small runs, comparing where the
// texts stand on the screen. Horizontal texts cross a band one after another; vertical lines stack
// up in a window of their own, which holds as many as the caller allows. Both windows open with
// the first announcement and close by themselves after the last, so the tests depend on exact
// timing.
class MarqueeTest : public GameUiTest {
 protected:
  // The limit travels with each line, not with the module, so a later call can ask for a different
  // one.
  void Rise(std::initializer_list<const char*> lines, int32_t max = 2) {
    for (const char* line : lines) {
      marquee.AddMarqueeVertical({line, {1, 1, 1}}, max);
    }
  }

  MarqueeModule& marquee = ModuleRefer::MarqueeModule();
};

TEST_F(MarqueeTest, TextsFollowEachOtherOverTheWholeBand) {
  marquee.AddMarqueeHorizontal("The Ravens have the throne");
  marquee.AddMarqueeHorizontal("The realm closes at noon");
  Run(FrameSeconds);
  const auto& band = Shown("p_band");
  const engine::Transform& first = band.Child(0);
  EXPECT_NEAR(OnScreen(first).XMin(), OnScreen(band).XMax(), 3);
  float seconds = FrameSeconds;
  // Ends when the second text enters. The 14 keeps the loop finite should that not happen.
  for (; band.ChildCount() == 1 && seconds < 14; seconds += FrameSeconds) {
    Run(FrameSeconds);
  }
  EXPECT_NEAR(OnScreen(first).XMax(), OnScreen(band).XMax(), 5);  // the next one starts behind its tail
  // Fills up to 13.9 seconds since the start. A text needs about 14 to cross, so its tail is now
  // just short of the left edge, and the next 0.2 seconds remove it.
  Run(13.9f - seconds);
  EXPECT_NEAR(OnScreen(first).XMax(), OnScreen(band).XMin(), 12);
  Run(0.2f);
  EXPECT_THAT(TextsIn(band), ElementsAre("The realm closes at noon"));
  // The second text started this many seconds after the first, so it ends as much later, and the
  // window goes with it.
  Run(seconds);
  EXPECT_FALSE(Manager().IsOpened("MarqueeHorizontalUIMediator"));
}

TEST_F(MarqueeTest, ALongTextDoesNotRunIntoAShortOne) {
  marquee.AddMarqueeHorizontal("Noon");
  marquee.AddMarqueeHorizontal("The Ravens have the throne, and whoever wants it has to hurry");
  const auto& band = Shown("p_band");
  // Looks again every half second, because a long text could catch up with the short one at any
  // point of the way. It stops before the first has left.
  for (float seconds = 0; seconds < 13.5f; seconds += 0.5f) {
    Run(0.5f);
    if (band.ChildCount() == 2) {
      EXPECT_LE(OnScreen(band.Child(0)).XMax(), OnScreen(band.Child(1)).XMin() + 1) << seconds;
    }
  }
  // Without two texts the loop would have compared nothing.
  EXPECT_EQ(band.ChildCount(), 2);
}

TEST_F(MarqueeTest, TheBackKeyPassesItBy) {
  marquee.AddMarqueeHorizontal("The realm closes at noon");
  EXPECT_FALSE(Manager().ESCBackToPrevious());
  EXPECT_TRUE(Manager().IsOpened("MarqueeHorizontalUIMediator"));
}

TEST_F(MarqueeTest, NewLinesPushTheOlderOnesUpAndOut) {
  Rise({"a", "b", "c"});
  const auto& lines = Shown("p_root");
  // The lines don't come at once: none at 0.4 seconds, two at 1.2, and at 2.5 the third has pushed
  // out "a".
  Run(0.4f);
  EXPECT_THAT(TextsIn(lines), ElementsAre());
  Run(0.8f);
  EXPECT_THAT(TextsIn(lines), ElementsAre("a", "b"));
  Run(1.3f);
  EXPECT_THAT(TextsIn(lines), ElementsAre("b", "c"));
  const auto shown = lines.Object().GetAllInChildren<engine::Text>(false);
  // A line's parent is its plate. The older plate must sit on the newer one without a gap.
  const auto plateOf = [](const engine::Text* line) { return OnScreen(*line->Place().Parent()); };
  EXPECT_NEAR(plateOf(shown[0]).YMin(), plateOf(shown[1]).YMax(), 0.5);
  Run(1.8f);
  EXPECT_FALSE(Manager().IsOpened("MarqueeUIMediator"));
}

TEST_F(MarqueeTest, AnotherNumberOfLinesOpensTheirWindowAnewAndLeavesTheBandAlone) {
  Rise({"a"});
  // The id belongs to one opening of the window, so it tells a kept window from a new one of the
  // same name.
  const int first = Manager().FindUIMediator("MarqueeUIMediator")->RuntimeId;
  marquee.AddMarqueeHorizontal("news");
  Rise({"b"});
  EXPECT_NE(Manager().GetUIMediator(first), nullptr);
  // A limit of 3 instead of 2 replaces the window, and "a" and "b" have to be carried over into
  // the new one.
  Rise({"c"}, 3);
  EXPECT_EQ(Manager().GetUIMediator(first), nullptr);
  EXPECT_TRUE(Manager().IsOpened("MarqueeHorizontalUIMediator"));
  Run(2.3f);
  EXPECT_THAT(TextsIn(Shown("p_root")), UnorderedElementsAre("a", "b", "c"));
}

}  // namespace
