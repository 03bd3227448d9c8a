// What a frame of the kingdom map costs against one of the city. Run it in the build folder.
//
// Times are those of the main thread. While the map is dragged at its widest, its frame should cost at most
// twice the city's, its worst frame at most four times its median, and a crossing of the kingdom should leave
// no heap.
#include <malloc.h>

#include <algorithm>
#include <numbers>

#include "benchmarks/in_game.h"
#include "engine/frame.h"
#include "engine/render/renderer.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_scene.h"

namespace {

using engine::Vector3;

constexpr float Frame = 1.0f / 60;
constexpr size_t Round = 712;  // frames in which the dragged map comes back: a screen in two seconds

Driver* player = nullptr;

/// `move` runs before each frame, with the frame's number. After `round` frames all is as it was: what a
/// frame costs in every round is its own, and the rest is the machine's.
template <class Move>
void MeasureFrames(benchmark::State& state, size_t round, Move move) {
  std::vector<double> frames;
  for ([[maybe_unused]] const auto _ : state) {
    const double start = ThreadMilliseconds();
    move(static_cast<float>(frames.size()));
    engine::Step(Frame);
    frames.push_back(ThreadMilliseconds() - start);
  }
  for (size_t frame = round; frame < frames.size(); ++frame) {
    frames[frame % round] = std::min(frames[frame % round], frames[frame]);
  }
  frames.resize(round);
  std::ranges::sort(frames);
  state.counters["median ms"] = frames[frames.size() / 2];
  state.counters["worst ms"] = frames.back();
  state.counters["draw calls"] = engine::Renderer::Current()->LastFrame().drawCalls;
}

void WarmUp(int frames) {
  player->Frames().SetDrawing(true);
  for (int frame = 0; frame < frames; ++frame) engine::Step(Frame);
}

KingdomScene& WidestMap() {
  player->GoTo("KingdomScene");
  KingdomScene& map = *SceneRefer::KingdomScene();
  map.KingdomCamera()->SetSize(map.KingdomCamera()->maxSize);
  return map;
}

void CityFrame(benchmark::State& state) {
  player->GoTo("CityScene");
  WarmUp(60);
  MeasureFrames(state, 100, [](float) {});
}
BENCHMARK(CityFrame)->Iterations(300)->Unit(benchmark::kMillisecond);

/// Round and round among the neighbours' cities, through four blocks. The first round fills the pools.
void DraggedMapFrame(benchmark::State& state) {
  constexpr float Radius = 170;
  KingdomScene& map = WidestMap();
  const auto drag = [&map, home = map.ViewPointOf({1, 101, 100})](float frame) {
    const float angle = frame / Round * 2 * std::numbers::pi_v<float>;
    map.LookAt(home + Radius * Vector3(std::cos(angle), 0, std::sin(angle)));
  };
  for (int frame = -static_cast<int>(Round); frame < 0; ++frame) {
    drag(static_cast<float>(frame));
    WarmUp(1);
  }
  MeasureFrames(state, Round, drag);
}
BENCHMARK(DraggedMapFrame)->Iterations(3 * Round)->Unit(benchmark::kMillisecond);

/// From edge to edge and back, each time along another line. The first crossing fills the pools.
void HeapAfterCrossing(benchmark::State& state) {
  KingdomScene& map = WidestMap();
  player->Frames().SetDrawing(false);
  const auto cross = [&map](int32_t row) {
    for (int32_t step = 0; step <= 2000; step += 4) {
      map.LookAt(map.ViewPointOf({1, std::min(998, 1000 - std::abs(1000 - step)), row}));
      player->Pass(Driver::Seconds(4 * Frame));
    }
    map.LookAt(map.ViewPointOf({1, 101, 100}));
    player->Wait(Driver::Seconds(3));
    return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6;
  };
  cross(850);
  const double before = cross(450);
  for ([[maybe_unused]] const auto _ : state) state.counters["MB after"] = cross(650);
  state.counters["MB before"] = before;
}
BENCHMARK(HeapAfterCrossing)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace

int main(int count, char** arguments) {
  return RunBenchmarksInGame(count, arguments, player);
}
