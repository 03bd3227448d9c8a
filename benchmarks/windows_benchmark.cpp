// How long each window takes to open: from the call to the end of its first drawn frame. None should take
// longer than three frames of the young player's city (city_benchmark). Run it in the build folder.
#include <functional>

#include "benchmarks/in_game.h"
#include "engine/log.h"
#include "engine/render/renderer.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/driver/window_tour.h"

namespace {

Driver* player = nullptr;

[[gnu::noinline]] void ShowFrame() {
  engine::Step(1.0f / 60);
}

/// How long the main thread works for a frame.
double Measure(const std::function<void()>& work) {
  const double start = ThreadMilliseconds();
  work();
  ShowFrame();
  return ThreadMilliseconds() - start;
}

struct Opening {
  double first;    // its first frame
  double longest;  // of all until the last picture has arrived
};

/// What the window shows is there before a player opens it: rows from the server, and a march on the map.
Opening OpenOnce(const ClassDescription& window) {
  const auto isWhole = [] { return engine::Renderer::Current()->IsFrameWhole(); };
  std::shared_ptr<UIMediator::UIParameter> sample;
  int id = 0;
  player->CloseWindows().Frames().SetDrawing(true);
  if (window.sample) engine::Guarded(window.name, [&] { sample = window.sample(); });
  for (int frame = 0; frame < 10 || !isWhole(); ++frame) ShowFrame();  // the scene's own pictures arrive
  const auto open = [&] {
    engine::Guarded(window.name, [&] { id = UIManager::Instance().Open(window.name, sample); });
  };
  const double first = Measure(open);
  double longest = first;
  while (!isWhole()) longest = std::max(longest, Measure([] {}));
  player->Frames().SetDrawing(false);
  player->Wait(Driver::Seconds(0.3));
  UIManager::Instance().Close(id);
  UIManager::Instance().HandleLowMemory();  // cached windows go, too
  return {first, longest};
}

/// The first opening also loads the window's pictures.
void OpenWindow(benchmark::State& state, const ClassDescription* window) {
  static std::string scene;
  player->GoTo(window->scene);
  if (std::exchange(scene, window->scene) != window->scene) {
    player->Pass(Driver::Seconds(5));  // he looks around first, and the icons' lists are read meanwhile
  }
  std::vector<Opening> openings;
  for ([[maybe_unused]] const auto _ : state) openings.push_back(OpenOnce(*window));
  state.counters["first ms"] = openings.front().first;
  state.counters["longest frame ms"] = openings.front().longest;
  state.counters["opening ms"] = std::ranges::min(openings, {}, &Opening::first).first;
}

}  // namespace

int main(int count, char** arguments) {
  for (const ClassDescription* window : WindowTour::Choose({})) {
    benchmark::RegisterBenchmark(window->name.c_str(), &OpenWindow, window)->Iterations(3);
  }
  return RunBenchmarksInGame(count, arguments, player, "seasoned");
}
