// What a frame costs the main thread in each scene, for the young player. No scene's should cost more than
// twice the city's. Run it in the build folder.
#include "benchmarks/in_game.h"
#include "data/config/beast.h"
#include "engine/render/renderer.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

namespace {

constexpr std::array Scenes{"CityScene",     "KingdomScene",      "MiniMapScene", "WorldMapScene",
                            "BattleExScene", "BeastDungeonScene", "CityPVEScene"};

Driver* player = nullptr;

/// The young player has no beast yet, and nobody enters the caves without one.
void GiveBeast() {
  player->Put("beast", Json::Object({{"uid", ModuleRefer::PlayerModule().Uid()},
                                     {"i_beast", ConfigRefer::BeastConfig().s2i("beast_tyrannosaurus")},
                                     {"rank", 1},
                                     {"is_unlock", 1}}));
}

void SceneFrame(benchmark::State& state, const std::string& scene) {
  if (scene == "BeastDungeonScene") GiveBeast();
  player->GoTo(scene).CloseWindows().Wait(Driver::Seconds(3));
  for ([[maybe_unused]] const auto _ : state) {
    state.counters["frame ms"] = FrameMilliseconds(*player);
  }
  state.counters["draw calls"] = engine::Renderer::Current()->LastFrame().drawCalls;
}

}  // namespace

int main(int count, char** arguments) {
  for (const char* scene : Scenes) {
    benchmark::RegisterBenchmark(scene, &SceneFrame, scene)->Iterations(1)->Unit(benchmark::kSecond);
  }
  return RunBenchmarksInGame(count, arguments, player);
}
