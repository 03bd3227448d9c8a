// What a frame of the city costs the young player, and then the seasoned one with all that lives in his. Run it in the
// build folder.
//
// Times are those of the main thread. The seasoned player's frame should cost at most 1.5 times the young player's.
#include <GLES2/gl2.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>

#include "benchmarks/in_game.h"
#include "engine/frame.h"
#include "engine/render/renderer.h"

namespace {

constexpr float Frame = 1.0f / 60;

Driver* player = nullptr;

/// Each round is five seconds of the game, so that what happens once a second has its share.
void CityFrame(benchmark::State& state) {
  player->Frames().SetDrawing(true);
  std::vector<double> rounds;
  for ([[maybe_unused]] const auto _ : state) {
    const double start = ThreadMilliseconds();
    for (int frame = 0; frame < 300; ++frame) {
      engine::Step(Frame);
      glFinish();  // off screen no frame waits for the one before: a driver in software would save them up
    }
    rounds.push_back((ThreadMilliseconds() - start) / 300);
  }
  state.counters["frame ms"] = *std::ranges::min_element(rounds);  // the rest is the machine's
  state.counters["draw calls"] = engine::Renderer::Current()->LastFrame().drawCalls;
}
BENCHMARK(CityFrame)->Iterations(6)->Unit(benchmark::kMillisecond);

}  // namespace

/// A process plays one account.
int main(int count, char** arguments) {
  int failed = 0;
  for (const char* account : {"young", "seasoned"}) {
    std::printf("\n%s\n", account);
    std::fflush(stdout);
    if (const pid_t process = fork(); process == 0) {
      return RunBenchmarksInGame(count, arguments, player, account);
    }
    int status = 0;
    wait(&status);
    failed |= status;
  }
  return failed == 0 ? 0 : 1;
}
