// Opening a bag of 1,000 kinds of items, which is to take at most twice as long as one of 20. Run it in the
// build folder. An opening lasts until the first cells have been laid out.
#include <benchmark/benchmark.h>

#include "data/config/items.h"
#include "engine/frame.h"
#include "engine/system/application.h"
#include "framework/assets/io_utils.h"
#include "framework/service/database_manager.h"
#include "game/base/module_refer.h"
#include "game/driver/driver.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/player/player_module.h"
#include "game/shell/game_wrapper.h"
#include "game/shell/preparation.h"
#include "game/ui/kit.h"
#include "support/local_server.h"
#include "support/temporary_folder.h"

namespace {

constexpr float Frame = 1.0f / 60;
constexpr int MostKinds = 1000;
constexpr int FirstAddedItem = 298'000;

/// The sample content has too few items: its first one is copied.
void AddKindsOfItems() {
  auto& table = ConfigRefer::ItemlistConfig();
  Json rows = Json::Parse(IOUtils::ReadGameAssetAsText(table.GetConfigPath()));
  Json copy = table.ToJson(*table.Find("item_energy_10k"));
  for (int i = 0; i < MostKinds; ++i) {
    copy.Set("InternalId", FirstAddedItem + i);
    copy.Set("Id", "item_copy_" + std::to_string(i));
    rows.Add(copy);
  }
  IOUtils::WriteGameAsset(table.GetConfigPath(), rows.Write());
  table.OnRegister();
}

void FillBagUpTo(size_t kinds) {
  static int added = 0;
  while (ModuleRefer::InventoryModule().GetAllInventoryData().size() < kinds && added < MostKinds) {
    const Json row = Json::Object(
        {{"uid", ModuleRefer::PlayerModule().Uid()}, {"i_item", FirstAddedItem + added++}, {"quantity", 3}});
    DatabaseManager::Instance().ReceiveData(
        Json::Object({{"set", Json::Object({{"package", Json::Array({row})}})}}),
        ServerTime::Instance().ServerTimestampInMilliseconds());
  }
}

void OpenBag(benchmark::State& state) {
  FillBagUpTo(static_cast<size_t>(state.range(0)));
  engine::Step(Frame);  // the city answers to the new items
  for ([[maybe_unused]] const auto _ : state) {
    Open<InventoryMediator>();
    engine::Step(Frame);
    engine::Step(Frame);
    state.PauseTiming();
    if (!engine::FindActive("InventoryRow")) {
      state.SkipWithError("the bag shows no cells");
    }
    CloseWindow<InventoryMediator>();
    engine::Step(Frame);
    state.ResumeTiming();
  }
  state.counters["kinds"] = static_cast<double>(ModuleRefer::InventoryModule().GetAllInventoryData().size());
}
BENCHMARK(OpenBag)->Arg(20)->Arg(MostKinds)->Iterations(30)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  const LocalServer server;
  const TemporaryFolder data;
  setenv("GAME_SERVER", server.Address().c_str(), 1);
  engine::Application::SetPackagePath("content/package");
  engine::Application::SetPersistentDataPath(data.path);
  engine::SceneObject::Create("Game").Add<GameWrapper>();
  Driver().Arrive().Open("InventoryMediator").CloseWindows();  // the first opening also makes the template
  Preparation::isOn = false;                                   // it would fall into some of the openings
  AddKindsOfItems();
  benchmark::RunSpecifiedBenchmarks();
  engine::UnloadScene();
}
