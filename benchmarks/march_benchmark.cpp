// What a frame of the kingdom map costs with many marches, against one of the city. Run it in the build
// folder.
//
// Times are those of the main thread. With 20 formations in view and 200 marches known, a frame should cost
// at most twice the city's.
#include "benchmarks/in_game.h"
#include "data/config/beast.h"
#include "data/config/troops.h"
#include "data/db/city.h"
#include "engine/frame.h"
#include "engine/render/renderer.h"
#include "framework/core/server_time.h"
#include "game/base/amounts_json.h"
#include "game/base/module_refer.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/troops.h"
#include "game/features/player/player_module.h"

namespace {

constexpr float Frame = 1.0F / 60;
constexpr int MarchesInView = 20;
constexpr int MarchesKnown = 200;

Driver* player = nullptr;

void MeasureFrames(benchmark::State& state) {
  player->Wait(Driver::Seconds(5)).Frames().SetDrawing(true);
  for (int frame = 0; frame < 60; ++frame) {
    engine::Step(Frame);
  }
  for ([[maybe_unused]] const auto _ : state) {
    engine::Step(Frame);
  }
  state.counters["draw calls"] = engine::Renderer::Current()->LastFrame().drawCalls;
  state.counters["triangles"] =
      engine::Renderer::Current()->LastFrame().triangles;  // beasts as models have many
}

/// An army of middle size with a beast, which takes an hour to walk east from that tile.
void AddMarch(int64_t id, int32_t x, int32_t y) {
  MarchDatabaseCell march;
  march.kid = 1;
  march.uid = 101;
  march.march_id = id;
  march.type = MarchDatabaseCell::EnumType::attack;
  march.sub_type = MarchDatabaseCell::EnumSubType::city_attack;
  march.state = MarchDatabaseCell::EnumState::marching;
  march.start_x = x;
  march.start_y = march.end_y = y;
  march.end_x = x + 20;
  march.start_time = ServerTime::Now();
  march.end_time = march.start_time + 3600;
  march.i_beast = ConfigRefer::BeastConfig().s2i("beast_triceratops");
  Troops troops;
  for (const char* unit : {"infantry_t1", "infantry_t2", "ranged_t1", "cavalry_t1"}) {
    troops[ConfigRefer::UnitStatsConfig().s2i(unit)] = 1500;
  }
  march.troops = AmountsToJson(troops);
  MarchUtils::SetMarchCell(march);
}

void CityFrame(benchmark::State& state) {
  player->GoTo("CityScene");
  MeasureFrames(state);
}
BENCHMARK(CityFrame)->Iterations(300)->Unit(benchmark::kMillisecond);

void MapFrameWithoutMarches(benchmark::State& state) {
  player->GoTo("KingdomScene");
  MeasureFrames(state);
}
BENCHMARK(MapFrameWithoutMarches)->Iterations(300)->Unit(benchmark::kMillisecond);

void MapFrameWithMarches(benchmark::State& state) {
  player->GoTo("KingdomScene");
  const Coordinate home = ModuleRefer::PlayerModule().City()->Location();
  for (int march = 0; march < MarchesKnown; ++march) {
    const int away = march < MarchesInView ? 0 : 20;
    AddMarch(1000 + march, home.X - 1 + march % 5, home.Y - 2 + away + march / 5);
  }
  MeasureFrames(state);
}
BENCHMARK(MapFrameWithMarches)->Iterations(300)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int count, char** arguments) {
  return RunBenchmarksInGame(count, arguments, player);
}
