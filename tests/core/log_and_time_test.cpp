// The way of log lines to their sinks; clocks; work between threads.
#include <gtest/gtest.h>

#include <thread>

#include "engine/frame.h"
#include "engine/log.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/logging/logger_handler.h"
#include "framework/core/server_time.h"
#include "framework/core/task_manager.h"

namespace {

// Tests the log, the server clock, local time, background tasks and coroutines, each on the thread
// that steps the engine or calls Tick. Log lines wait until LoggerHandler::Update hands them to
// the sinks, and main-thread work waits until Tick runs it. The log severity, the TZ variable and
// the registered sink belong to the whole process, so the tests that change them put them back.
struct Sink : ILogger {
  std::vector<std::string> lines;
  void Log(const LogInfo& info) override {
    lines.push_back(info.Channel() + "|" + info.MessageWithoutChannel());
    // Writes from inside a sink: the expected lines hold no trace of this one, so logging during
    // delivery must neither recurse nor queue more.
    NLogger::Error("a sink that writes is not heard");
  }
};

TEST(NLogger, LinesOfAllThreadsReachTheSinksWithTheirChannel) {
  const auto sink = std::make_shared<Sink>();
  // Hands out what was queued earlier, so that the new sink starts with nothing but this test's
  // lines.
  LoggerHandler::Update();
  LoggerHandler::AddLogger(sink, false);
  std::thread([] { NLogger::WarnChannel("Net", "{0} of {1}", 1, "two"); }).join();
  // Without arguments the text is not treated as a format, and its braces survive.
  NLogger::Log("{0} stays");
  engine::Log(engine::LogKind::Error, "engine");
  NLogger::Log("a <color=\"x\"></color> b");
  NLogger::Log("a <color=\"x\"></color>\nb");
  // Index 1 needs a second argument; the call throws and leaves no line behind.
  EXPECT_THROW(NLogger::Log("{1}", 1), std::exception);
  NLogger::SetSeverity(static_cast<int>(LogSeverity::Error));
  NLogger::Warn("too light");
  NLogger::Assert(true, "holds");
  NLogger::SetSeverity(0);
  EXPECT_TRUE(sink->lines.empty());
  LoggerHandler::Update();
  EXPECT_EQ(sink->lines, (std::vector<std::string>{"Net|1 of two", "|{0} stays", "|engine", "|a ",
                                                   "|a <color=\"x\"></color>\nb"}));
  LoggerHandler::RemoveLogger(sink);
}

TEST(ServerTime, OnlyMovesForward) {
  ServerTime time;
  EXPECT_NEAR(time.ServerTimestampInMilliseconds(), TimeUtils::LocalTimestamp(), 50);
  time.SetServerTime(1'500);
  // A time before the current one is ignored: 1500 ms stays, which is 1 in whole seconds and 1.5
  // as a fraction.
  time.SetServerTime(1'000);
  EXPECT_EQ(time.ServerTimestampInSeconds(), 1);
  EXPECT_NEAR(time.UpdateTimestampInSeconds(), 1.5, 0.001);
  engine::Step(10);
  EXPECT_NEAR(time.UpdateTimestampInSeconds(), 11.5, 0.001);
  EXPECT_EQ(TimeUtils::UnixTimeStmapToUtcDateTime(0), "1970-01-01 00:00:00");
}

TEST(ServerTime, WrapsAroundAtTheEndOfItsRange) {
  ServerTime time;
  time.SetServerTime(INT64_MAX);
  engine::Step(1);
  std::this_thread::sleep_for(std::chrono::milliseconds(2));
  EXPECT_LT(time.ServerTimestampInMilliseconds(), 0);
}

TEST(TimeUtils, FollowsTheDeviceIntoAnotherTimeZone) {
  const char* before = std::getenv("TZ");
  // Copied before the loop, because setenv may invalidate the pointer that getenv returned.
  const std::optional<std::string> zone = before ? std::optional<std::string>(before) : std::nullopt;
  std::vector<std::string> times;
  // POSIX counts zones westward, so HERE-5:30 lies five and a half hours ahead of UTC.
  for (const char* here : {"UTC0", "HERE-5:30"}) {
    setenv("TZ", here, 1);
    times.push_back(TimeUtils::UnixTimeStmapToLocalDateTime(86'400));
  }
  zone ? setenv("TZ", zone->c_str(), 1) : unsetenv("TZ");
  EXPECT_EQ(times, (std::vector<std::string>{"1970-01-02 00:00:00", "1970-01-02 05:30:00"}));
}

TEST(TaskManager, RunsInTheBackgroundOneByOneAndComesBackToTheMainThread) {
  const auto main = std::this_thread::get_id();
  std::atomic<int> done = 0;
  std::vector<int> order;
  for (int i = 0; i < 3; ++i) {
    TaskManager::RunAsync([&, i] {
      EXPECT_NE(std::this_thread::get_id(), main);
      // Queued ahead of the push, so order fills up only if a throwing task does not stop the next
      // one.
      TaskManager::QueueOnMainThread([] { throw std::runtime_error("it ends nobody else's work"); });
      TaskManager::QueueOnMainThread([&, i] { order.push_back(i); });
      ++done;
      if (i == 0) {
        throw std::runtime_error("nobody hears this");
      }
    });
  }
  // Waits for done as well as order: a task counts itself after queueing, and its lambda refers to
  // locals that must outlive it. About two seconds is the limit.
  for (int i = 0; i < 2000 && (order.size() < 3 || done < 3); ++i) {
    TaskManager::Instance().Tick(0);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(order, (std::vector{0, 1, 2}));
}

TEST(CoroutineTask, PausesGoesOnAndStartsOver) {
  int steps = 0;
  CoroutineTask task([&steps]() -> engine::Routine {
    for (int i = 0; i < 3; ++i) {
      ++steps;
      co_await engine::NextFrame();
    }
  });
  task.Start();
  // Start only schedules the routine; its body first runs in a later engine step.
  EXPECT_EQ(steps, 0);
  engine::Step(0.1f);
  engine::Step(0.1f);
  task.Pause();
  const int paused = steps;
  EXPECT_GT(paused, 0);
  for (int i = 0; i < 10; ++i) {
    engine::Step(0.1f);
  }
  EXPECT_EQ(steps, paused);
  task.Resume();
  for (int i = 0; i < 10; ++i) {
    engine::Step(0.1f);
  }
  EXPECT_EQ(steps, 3);
  EXPECT_FALSE(task.Running());
  // Runs the body from the top; steps is captured by reference, so it goes on from 3 to 4.
  task.Restart();
  engine::Step(0.1f);
  EXPECT_EQ(steps, 4);
}

}  // namespace
