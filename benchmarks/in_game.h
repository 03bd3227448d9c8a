// Runs benchmarks inside the game, which a young account plays on a local server and draws off screen.
#pragma once

#include <benchmark/benchmark.h>

#include "engine/platform/window.h"
#include "engine/system/application.h"
#include "game/driver/driver.h"
#include "game/shell/game_wrapper.h"
#include "support/local_server.h"
#include "support/temporary_folder.h"

/// The program's exit code. `player` is set while the benchmarks run.
inline int RunBenchmarksInGame(int count, char** arguments, Driver*& player) {
  benchmark::Initialize(&count, arguments);
  const LocalServer server("content", "young", {"--still"});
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
