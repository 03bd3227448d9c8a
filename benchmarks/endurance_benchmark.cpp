// Whether hours of play leave something behind: the heap and the city's frame after each round through all
// scenes, and after each restart in place. From the fourth line of each kind on, both have to stay as they
// are. Run it in the build folder.
#include <algorithm>
#include <array>

#include "benchmarks/in_game.h"
#include "engine/frame.h"
#include "framework/service/service_manager.h"
#include "game/ui/restart_dialogs.h"
#include "support/heap.h"

namespace {

constexpr int Rounds = 15;  // more than a hundred changes of scene
constexpr int Restarts = 10;

Driver* player = nullptr;

/// The main thread's usual work for a frame, in milliseconds.
double FrameTime() {
  std::array<double, 101> times{};
  player->Frames().SetDrawing(true);
  for (double& time : times) {
    const double start = ThreadMilliseconds();
    engine::Step(1.0f / 60);
    time = ThreadMilliseconds() - start;
  }
  player->Frames().SetDrawing(false);
  std::ranges::nth_element(times, times.begin() + times.size() / 2);
  return times[times.size() / 2];
}

void Measure(benchmark::State& state) {
  player->GoTo("CityScene").CloseWindows().Wait(Driver::Seconds(2));  // the city's last pictures
  state.counters["heap MB"] = static_cast<double>(AllocatedBytes()) / 1e6;
  state.counters["frame ms"] = FrameTime();
}

void AllScenes(benchmark::State& state) {
  for ([[maybe_unused]] const auto _ : state) {
    for (const std::string& scene : Driver::Scenes()) {
      player->GoTo(scene);
    }
  }
  Measure(state);
}
BENCHMARK(AllScenes)->DenseRange(1, Rounds)->Iterations(1)->Unit(benchmark::kSecond);

void Restart(benchmark::State& state) {
  for ([[maybe_unused]] const auto _ : state) {
    Utils::RestartGame();
    player->Until("the city is left", [] { return !Driver::HasArrived(); }).Arrive();
    player->Until("the game is connected", [] { return ServiceManager::Instance().IsLyrReady(); });
  }
  Measure(state);
}
BENCHMARK(Restart)->DenseRange(1, Restarts)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace

int main(int count, char** arguments) {
  setenv("GALLIUM_NOOP", "0", 0);  // the driver that draws nothing keeps all that it is given
  return RunBenchmarksInGame(count, arguments, player, "seasoned");
}
