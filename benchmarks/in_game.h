// Runs benchmarks inside the game, which an account plays on a local server and draws off screen.
#pragma once

#include <benchmark/benchmark.h>

#include <ctime>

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

/// The program's exit code. `player` is set while the benchmarks run.
inline int RunBenchmarksInGame(int count, char** arguments, Driver*& player, const char* account = "young") {
  benchmark::Initialize(&count, arguments);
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
