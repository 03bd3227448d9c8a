// Loads of a loaded asset against look-ups in a hash map, and a start with 200 bundles.
#include <benchmark/benchmark.h>

#include "support/asset_world.h"
#include "support/read_counter.h"

namespace {

constexpr int Bundles = 200;

std::string AssetName(int number) {
  return "city_terrain_" + std::to_string(number);
}

void FillWithBundles(AssetWorld& world) {
  for (int i = 0; i < Bundles; ++i) {
    world.AddBundle("static+bundle" + std::to_string(i), {{AssetName(i) + ".txt", "text"}});
  }
  world.Start();
  engine::SetLogHook([](engine::LogKind, std::string_view, std::string_view) {});
}

void HashMapLookups10000(benchmark::State& state) {
  std::unordered_map<std::string, int> map;
  for (int i = 0; i < Bundles; ++i) {
    map[AssetName(i)] = i;
  }
  const std::string name = AssetName(7);
  for (auto _ : state) {
    for (int i = 0; i < 10'000; ++i) {
      benchmark::DoNotOptimize(map.find(name));
    }
  }
}
BENCHMARK(HashMapLookups10000)->Unit(benchmark::kMicrosecond);

/// Each with the making of its handle and its unloading.
void LoadsOfALoadedAsset10000(benchmark::State& state) {
  AssetWorld world;
  FillWithBundles(world);
  AssetManager& assets = AssetManager::Instance();
  for (int i = 0; i < Bundles; ++i) {
    assets.LoadAsset(AssetName(i));
  }
  const std::string path = "Prefab/City/" + AssetName(7);
  for (auto _ : state) {
    for (int i = 0; i < 10'000; ++i) {
      assets.UnloadAsset(assets.LoadAsset(path));
    }
  }
}
BENCHMARK(LoadsOfALoadedAsset10000)->Unit(benchmark::kMicrosecond);

/// A start with all bundles in place: the lists are read and compared, and no bundle is opened.
void ColdStartWith200Bundles(benchmark::State& state) {
  AssetWorld world;
  FillWithBundles(world);
  ReadCounter counter({world.device.path, world.package.path});
  for (auto _ : state) {
    world.Restart();
    const auto reads = counter.Take();
    state.counters["files read"] = static_cast<double>(reads.size());
    if (std::ranges::any_of(reads, [](const auto& file) { return file.second > 1; })) {
      state.SkipWithError("a file was read twice");
      break;
    }
  }
}
BENCHMARK(ColdStartWith200Bundles)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
