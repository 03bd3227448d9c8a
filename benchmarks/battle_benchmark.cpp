// A replay's frame against the young account's city, early and after two minutes; it should cost at most
// twice as much. The column CPU is the main thread's time. Run it in the build folder.
#include "benchmarks/in_game.h"
#include "data/config/beast.h"
#include "engine/frame.h"
#include "framework/assets/asset_manager.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/scene/battle_ex_scene.h"
#include "game/features/battle/scene/battle_scene.h"
#include "game/features/battle/timeline/battle_timeline.h"
#include "game/shell/goto_utils.h"

namespace {

constexpr float Frame = 1.0f / 60;
constexpr Driver::Seconds LongestLoading(60);
Driver* player = nullptr;

/// 240 soldiers and two beasts. Every round is like `round`, and the last has a kill.
Json LongBattle(int rounds, const Json& round) {
  const auto beast = [](const char* id) {
    return Json::Object({{"1", Json::Object({{"i_beast", ConfigRefer::BeastConfig().s2i(id)}})}});
  };
  Json battle = Json::Parse(AssetManager::Instance().LoadText("testbattle"))["data"];
  Json& log = *battle.Find("battle_log");
  Json all = Json::Array();
  for (int i = 1; i < rounds; ++i) {
    all.Add(round);
  }
  all.Add(log["round"].Items().back());
  log.Set("round", std::move(all));
  log.Set("beast",
          Json::Object({{"attacker", beast("beast_tyrannosaurus")}, {"defender", beast("beast_pterosaur")}}));
  return battle;
}

/// Nobody falls, so that all are still fighting at the end.
void FightFor(Driver::Seconds time) {
  player->Frames().SetDrawing(false);
  if (!SceneRefer::BattleScene()->IsReady()) {
    ModuleRefer::BattleModule().InitializeBattle(LongBattle(3000, Json::Object()));
    GotoUtils::GotoBattleState();  // the driver's own way there plays another battle
    player->Until("the battle is there", [] { return SceneRefer::BattleScene()->IsReady(); }, LongestLoading);
    ModuleRefer::BattleModule().SetPlaySpeed(2);
  }
  player->Pass(time);
}

void Frames(benchmark::State& state, Driver::Seconds fighting) {
  if (fighting.count() > 0) {
    FightFor(fighting);
  }
  player->Frames().SetDrawing(true);
  for (int frame = 0; frame < 3; ++frame) {  // the driver prepares itself
    engine::Step(Frame);
  }
  for ([[maybe_unused]] const auto _ : state) {
    engine::Step(Frame);
  }
  if (fighting.count() > 0 && SceneRefer::BattleScene()->Field()->IsEnd()) {
    state.SkipWithError("the battle is over");
  }
}

#define FRAMES(name, seconds) \
  BENCHMARK_CAPTURE(Frames, name, Driver::Seconds(seconds))->Iterations(300)->Unit(benchmark::kMillisecond)
FRAMES(City, 0);
FRAMES(BattleEarly, 10);
FRAMES(BattleAfterTwoMinutes, 110);

void ReadALogOf240Rounds(benchmark::State& state) {
  const Json army = LongBattle(1, {})["battle_log"]["start_troops"]["attacker"];
  const Json kills = Json::Object({{"army_kill", army}, {"beast_kill", army}});
  const Json log = LongBattle(240, Json::Object({{"attacker", kills}, {"defender", kills}}));
  for ([[maybe_unused]] const auto _ : state) {
    BattleData data;
    data.Init(log);
    BattleTimeline timeline;
    timeline.Init(data.battleLog);
    benchmark::DoNotOptimize(timeline.GetLastFrame());
  }
}
BENCHMARK(ReadALogOf240Rounds)->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int count, char** arguments) {
  return RunBenchmarksInGame(count, arguments, player);
}
