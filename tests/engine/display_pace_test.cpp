/*
 * Plays a game loop against a simulated display, with no real waiting, to see how evenly the
 * pictures follow. For each picture, DisplayPace says for how many refreshes it should stand, is
 * told how long the display then made the game wait, and gives a correction for the sleep before
 * the next one. Play() carries the times of drawing and showing from picture to picture and
 * returns the uneven pictures and the rate reached. The tests demand perfect evenness where the
 * rates fit each other, and elsewhere merely the right rate.
 */
#include "engine/platform/display_pace.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace {

/// A display whose driver may hold one picture back while the next one is drawn, or ignore what it is asked.
struct Display {
  const char* name;
  // What DisplayPace is told, which may differ from the true rate below; 0 stands for unknown.
  int toldRate;
  double rate;
  int gameRate;
  bool hasQueue = false;
  bool isObeyed = true;
};

struct Played {
  int uneven = 0;  // pictures that stood for a refresh more or less
  double rate = 0;
};

/// Half a minute of the game, after a few seconds.
Played Play(const Display& display) {
  constexpr int Pictures = 1000;
  // Pictures up to this one are not judged, so that the pace has time to settle: 200 at 30 a
  // second are 6.7 seconds.
  constexpr int First = 200;
  const double refresh = 1 / display.rate;
  const double frame = 1.0 / display.gameRate;
  engine::DisplayPace pace;
  Played played;
  // An odd start, so that the game doesn't begin in step with the refreshes.
  double start = 0.0123;
  double shown = 0;
  double firstShown = 0;
  for (int i = 0; i < Pictures; ++i) {
    const int refreshes = pace.Refreshes(display.toldRate, display.gameRate);
    // Drawing takes 3 to 8 ms in a fixed, uneven pattern, and every 50th picture a quarter of a
    // frame more. Nothing is random, so a failure can be repeated.
    const double drawn = start + 0.003 + 0.0005 * (i * 7 % 11) + (i % 50 == 0 ? frame / 4 : 0);
    // The half refresh taken off keeps rounding errors from costing a whole one. With 2 refreshes
    // the display is free after 1.5, and rounding up to the next refresh gives exactly 2.
    const double free = display.isObeyed ? shown + (std::max(refreshes, 1) - 0.5) * refresh : 0;
    const double next = std::ceil(std::max(drawn, free) / refresh) * refresh;
    // With a queue the game waits just until the previous picture is shown; without one, until its
    // own is.
    double end = display.hasQueue ? std::max(drawn, shown) : next;
    end = display.isObeyed ? end : drawn;
    // With 0 refreshes the pace doesn't go by the display, so there is no wait to report.
    if (refreshes > 0) {
      pace.Follow(engine::DisplayPace::Time(std::lround((end - drawn) * 1e6)));
    }
    if (i == First) firstShown = next;
    // Off by more than half a refresh means that the picture stood for at least one refresh too
    // many or too few.
    played.uneven += i > First && std::abs(next - shown - frame) > refresh / 2;
    shown = next;
    const double sleep = frame + static_cast<double>(pace.TakeCorrection().count()) / 1e6;
    // A sleep overshoots by 50 to 150 microseconds here, and the next frame can't start before the
    // last one has been handed over.
    start = std::max(end, start + sleep + 0.00005 * (1 + i % 3));
  }
  // Counts the gaps between pictures, not the pictures: 799 from number 200 to number 999.
  played.rate = (Pictures - 1 - First) / (shown - firstShown);
  return played;
}

TEST(DisplayPace, EachPictureStandsForAWholeFrameWhereTheRatesAllowIt) {
  for (const Display& display : {Display{"usual", 60, 60, 30},
                                 {"with a queue", 60, 60, 30, true},
                                 {"of television", 59, 59.94, 30},
                                 {"as fast as the game", 60, 60.01, 60},
                                 {"as fast as the game, with a queue", 60, 59.97, 60, true}}) {
    const Played played = Play(display);
    EXPECT_EQ(played.uneven, 0) << display.name;
    // The display sets the pace, so the rate may be slightly off: two refreshes at 59.94 give
    // 29.97 pictures, not 30.
    EXPECT_NEAR(played.rate, display.gameRate, 0.01 * display.gameRate) << display.name;
  }
}

// At 75 refreshes a second, a frame of a 30th would be 2.5 refreshes, so pictures can't all stand
// equally long. Evenness is therefore not asked for, just the rate within 4 percent.
TEST(DisplayPace, ElsewhereTheGameKeepsItsRate) {
  for (const Display& display : {Display{"no multiple", 75, 75, 30},
                                 {"unknown", 0, 60, 30},
                                 {"fast", 120, 119.9, 30, true},
                                 {"slower than told", 60, 30, 30},
                                 {"a little slower than told", 60, 50, 30, true},
                                 {"faster than told", 60, 144, 30},
                                 {"without a wait", 60, 60, 30, false, false}}) {
    EXPECT_NEAR(Play(display).rate, display.gameRate, 0.04 * display.gameRate) << display.name;
  }
}

}  // namespace
