// What a frame of the city costs the main thread: `city_benchmark young` or `city_benchmark seasoned`, who
// has all that lives in a city. The seasoned player's frame should cost at most 1.5 times the young player's.
// Run it in the build folder.
#include "benchmarks/in_game.h"
#include "engine/render/renderer.h"

namespace {

Driver* player = nullptr;

void CityFrame(benchmark::State& state) {
  for ([[maybe_unused]] const auto _ : state) {
    state.counters["frame ms"] = FrameMilliseconds(*player);
  }
  state.counters["draw calls"] = engine::Renderer::Current()->LastFrame().drawCalls;
}
BENCHMARK(CityFrame)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace

int main(int count, char** arguments) {
  const std::string account = count > 1 && arguments[1][0] != '-' ? arguments[1] : "young";
  return RunBenchmarksInGame(count, arguments, player, account.c_str());
}
