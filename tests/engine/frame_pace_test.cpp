/*
 * Runs real frames through FramePace and measures them with the clock, so the limits are wide
 * enough for a busy machine. Two frame tasks, registered for the whole program, take part in each
 * frame: one asks for hurry while a flag is set, the other counts the pictures drawn. The first
 * test compares hurried frames with ordinary ones, the second what a long stop does to game time
 * and to real time.
 */
#include "engine/frame_pace.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/frame.h"
#include "engine/system/application.h"
#include "engine/time.h"

namespace {

bool isHurrying = false;
int pictures = 0;

const engine::FrameTask hurrying(engine::Phase::Frame, [] {
  if (isHurrying) engine::FramePace::Hurry();
});
const engine::FrameTask drawing(engine::Phase::Draw, [] { ++pictures; });

TEST(FramePaceTest, HurriedFramesFollowAtOnceAndOnlySomeAreDrawn) {
  using Clock = std::chrono::steady_clock;
  constexpr int Frames = 20;
  constexpr std::chrono::milliseconds TimeOfFrame(250);
  // The target rate is global, so it is kept here and put back at the end.
  const int rate = engine::Application::TargetFrameRate();
  engine::Application::SetTargetFrameRate(4);
  engine::FramePace pace;
  pictures = 0;

  isHurrying = true;
  const auto start = Clock::now();
  for (int i = 0; i < Frames; ++i) pace.RunFrame();
  const auto hurried = Clock::now() - start;
  // Twenty frames at 4 a second would take 5 seconds; hurried ones must need less than half of
  // that.
  EXPECT_LT(hurried, Frames * TimeOfFrame / 2);
  EXPECT_GE(pictures, 1);
  // One picture at the start and one more for each full 250 ms that went by.
  EXPECT_LE(pictures, 1 + hurried / TimeOfFrame);

  isHurrying = false;
  pictures = 0;
  pace.RunFrame();  // at once, too
  const auto last = Clock::now();
  pace.RunFrame();
  // Without hurry both frames are drawn, none is left out.
  EXPECT_EQ(pictures, 2);
  EXPECT_GE(Clock::now() - last, TimeOfFrame / 2);
  engine::Application::SetTargetFrameRate(rate);
}

TEST(FramePaceTest, RealTimeRunsOnDuringAStopThatTheGameDoesNotMakeUpFor) {
  engine::FramePace pace;
  const float game = engine::Time::Now();
  const double real = engine::Time::RealSinceStartup();
  std::this_thread::sleep_for(std::chrono::milliseconds(600));
  pace.RunFrame();
  // Of the 0.6 seconds asleep, game time takes over 0.25 at most, while real time counts them all.
  EXPECT_NEAR(engine::Time::Now() - game, 0.25f, 0.001f);
  EXPECT_GE(engine::Time::RealSinceStartup() - real, 0.59);
}

}  // namespace
