// Runs benchmarks inside the game, which an account plays on a local server.
//
// It draws off screen, and the graphics driver takes all calls without drawing anything: on a phone that is
// another chip's work, and here a driver in software does much of it on the main thread. GALLIUM_NOOP=0
// draws nevertheless, and shows what a player of this machine gets. Every frame is measured in the same way,
// that of a scene and that in which a window opens: all that the main thread does for it, the calls of the
// graphics library included.
#pragma once

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>
#include <dlfcn.h>

#include <algorithm>
#include <ctime>
#include <map>
#include <vector>

#include "engine/frame.h"
#include "engine/platform/window.h"
#include "engine/system/application.h"
#include "game/driver/driver.h"
#include "game/shell/game_wrapper.h"
#include "support/local_server.h"
#include "support/temporary_folder.h"

/// Takes the place of the library's own function. The driver that draws nothing never frees a buffer that was
/// drawn from: each frame would need fresh memory from the system, which took eight times as long as all the
/// rest of the city's frame, and a window would never get the memory of the last one. So here a buffer that
/// changes each frame keeps its own.
extern "C" [[gnu::used]] inline void glBufferData(GLenum target, GLsizeiptr size, const void* data,
                                                  GLenum usage) {
  static const auto makeBuffer = reinterpret_cast<PFNGLBUFFERDATAPROC>(dlsym(RTLD_NEXT, "glBufferData"));
  static const bool isDrawing = std::string_view(getenv("GALLIUM_NOOP")) == "0";
  static std::map<GLint, GLsizeiptr> sizes;
  static std::vector<std::byte> copied;
  GLint buffer = 0;
  glGetIntegerv(target == GL_ARRAY_BUFFER ? GL_ARRAY_BUFFER_BINDING : GL_ELEMENT_ARRAY_BUFFER_BINDING,
                &buffer);
  if (isDrawing || usage != GL_STREAM_DRAW || size > sizes[buffer]) {
    sizes[buffer] = size;
    makeBuffer(target, size, data, usage);
  } else {
    const auto* bytes = static_cast<const std::byte*>(data);
    copied.assign(bytes, bytes + size);  // as a driver does
  }
}

/// What the calling thread has worked so far.
inline double ThreadMilliseconds() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

/// What a frame costs the main thread. Each round is five seconds of the game, so that what happens once a
/// second has its share; the least of them counts, because the rest is the machine's.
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
  setenv("GALLIUM_THREAD", "0", 0);  // on a thread of its own, the driver would keep all uniforms for ever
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
    driver.Arrive().CloseWindows().Pass(Driver::Seconds(30));  // windows are made ready in a quiet moment
    benchmark::RunSpecifiedBenchmarks();
  }
  engine::UnloadScene();
  return 0;
}
