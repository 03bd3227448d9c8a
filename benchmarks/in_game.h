// Runs benchmarks inside the game, which an account plays on a local server.
//
// It draws off screen, and the graphics driver takes all calls without drawing anything: on a phone that is another chip's
// work, and here a driver in software would do much of it on the main thread. GALLIUM_NOOP=0 draws nevertheless.
#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "engine/frame.h"
#include "engine/platform/window.h"
#include "engine/system/application.h"
#include "game/driver/driver.h"
#include "game/shell/game_wrapper.h"
#include "support/local_server.h"
#include "support/temporary_folder.h"

/// What the calling thread has worked so far.
inline double ThreadMilliseconds() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

/// What a frame costs the main thread. Each round is five seconds of the game, so that what happens once a second has its
/// share; the least of them counts, because the rest is the machine's.
inline double FrameMilliseconds(Driver& player, int rounds = 6) {
  constexpr int Frames = 300;
  player.Frames().SetDrawing(true);
  std::vector<double> times;
  for (int round = 0; round < rounds; ++round) {
    const double start = ThreadMilliseconds();
    for (int frame = 0; frame < Frames; ++frame) engine::Step(1.0f / 60);
    times.push_back((ThreadMilliseconds() - start) / Frames);
  }
  player.Frames().SetDrawing(false);
  return *std::ranges::min_element(times);
}

/// The program's exit code. `player` is set while the benchmarks run.
inline int RunBenchmarksInGame(int count, char** arguments, Driver*& player, const char* account = "young") {
  benchmark::Initialize(&count, arguments);
  setenv("GALLIUM_NOOP", "1", 0);
  const LocalServer server("content", account, {"--still"});
  const TemporaryFolder data;
  setenv("GAME_SERVER", server.Address().c_str(), 1);
  engine::Application::SetPackagePath("content/package");
  engine::Application::SetPersistentDataPath(data.path);
  const auto window = engine::Window::Open({.title = "", .isOffscreen = true});
  if (!window) return 1;
  {
    Driver driver;
    player = &driver;
    engine::SceneObject::Create("Game").Add<GameWrapper>();
    driver.Arrive().CloseWindows().Pass(Driver::Seconds(3));
    benchmark::RunSpecifiedBenchmarks();
  }
  engine::UnloadScene();
  return 0;
}
