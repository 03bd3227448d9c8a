// How long each window takes to open: from the call to the end of its first drawn frame. None should take
// longer than three frames of the young player's city (city_benchmark). Run it in the build folder.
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

double OpenOnce(const std::string& window) {
  int id = 0;
  player->CloseWindows().Frames().SetDrawing(true);
  // The scene's own pictures go to the graphics device.
  for (int frame = 0; frame < 10 || !engine::Renderer::Current()->IsFrameWhole(); ++frame) ShowFrame();
  const double start = ThreadMilliseconds();
  engine::Guarded(window, [&] { id = WindowCatalogue::OpenSample(window); });
  ShowFrame();
  const double time = ThreadMilliseconds() - start;
  player->Frames().SetDrawing(false);
  player->Wait(Driver::Seconds(0.3));
  UIManager::Instance().Close(id);
  UIManager::Instance().HandleLowMemory();  // cached windows go, too
  return time;
}

/// The first opening also loads the window's pictures, and makes what a quiet minute in the city hasn't yet.
void OpenWindow(benchmark::State& state, const ClassDescription* window) {
  static const bool hasLookedAround = (player->Pass(Driver::Seconds(60)), true);
  (void)hasLookedAround;
  player->GoTo(window->scene);
  std::vector<double> times;
  for ([[maybe_unused]] const auto _ : state) times.push_back(OpenOnce(window->name));
  state.counters["first ms"] = times.front();
  state.counters["opening ms"] = *std::ranges::min_element(times);
}

}  // namespace

int main(int count, char** arguments) {
  for (const ClassDescription* window : WindowTour::Choose({})) {
    benchmark::RegisterBenchmark(window->name.c_str(), &OpenWindow, window)->Iterations(3);
  }
  return RunBenchmarksInGame(count, arguments, player, "seasoned");
}
