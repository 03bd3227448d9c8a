// Path finding against a search over plain arrays, and loads of a loaded asset against look-ups in a hash map.
#include <benchmark/benchmark.h>

#include <queue>

#include "support/asset_world.h"
#include "util/pathfinding/simple_astar.h"

namespace {

// A grid as large as a kingdom's block, with walls that force long ways round.
constexpr int kWidth = 281;
constexpr int kHeight = 209;

bool IsWall(int x, int y) { return x % 20 == 10 && (x % 40 == 10 ? y < kHeight - 9 : y > 8); }

constexpr std::pair<int, int> kSteps[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

struct Cell {
  bool isWall = false;
  bool IsWalkable(int) const { return !isWall; }
};

class GridSearch : public SimpleAStar<Cell*, int> {
 public:
  GridSearch() : SimpleAStar(0), _cells(kWidth * kHeight) { GeneratePathNode(); }

  size_t Way() { return SearchInternal(&_nodes.front(), &_nodes.back(), 0).size(); }

 protected:
  void GeneratePathNode() override {
    for (int i = 0; i < kWidth * kHeight; ++i) {
      const int x = i % kWidth, y = i / kWidth;
      _cells[i].isWall = IsWall(x, y);
      _nodes.emplace_back(Point{static_cast<float>(x), static_cast<float>(y), 0}, &_cells[i]);
    }
    for (int i = 0; i < kWidth * kHeight; ++i) {
      for (const auto& [dx, dy] : kSteps) {
        const int x = i % kWidth + dx, y = i / kWidth + dy;
        if (x >= 0 && x < kWidth && y >= 0 && y < kHeight) {
          _nodes[i].Neighbours.push_back(&_nodes[y * kWidth + x]);
        }
      }
    }
  }

 private:
  std::vector<Cell> _cells;
};

/// The same search written for nothing but this grid.
size_t PlainWay() {
  const auto estimate = [](int i) { return std::hypot(kWidth - 1 - i % kWidth, kHeight - 1 - i / kWidth); };
  std::vector<double> cost(kWidth * kHeight, 1e9);
  std::vector<int> from(kWidth * kHeight, -1);
  std::vector<char> isDone(kWidth * kHeight);
  std::priority_queue<std::pair<double, int>, std::vector<std::pair<double, int>>, std::greater<>> open;
  cost[0] = 0;
  open.emplace(estimate(0), 0);
  while (!open.empty()) {
    const int at = open.top().second;
    open.pop();
    if (at == kWidth * kHeight - 1) {
      break;
    }
    if (std::exchange(isDone[at], 1)) {
      continue;
    }
    for (const auto& [dx, dy] : kSteps) {
      const int x = at % kWidth + dx, y = at / kWidth + dy, next = y * kWidth + x;
      if (x < 0 || x >= kWidth || y < 0 || y >= kHeight || IsWall(x, y) || cost[at] + 1 >= cost[next]) {
        continue;
      }
      cost[next] = cost[at] + 1;
      from[next] = at;
      open.emplace(cost[next] + estimate(next), next);
    }
  }
  size_t length = 0;
  for (int at = kWidth * kHeight - 1; at >= 0; at = from[at]) {
    ++length;
  }
  return length;
}

void GridWithPlainArrays(benchmark::State& state) {
  for (auto _ : state) {
    benchmark::DoNotOptimize(PlainWay());
  }
}
BENCHMARK(GridWithPlainArrays)->Unit(benchmark::kMillisecond);

void GridWithSimpleAStar(benchmark::State& state) {
  GridSearch search;
  if (search.Way() != PlainWay()) {
    state.SkipWithError("the ways are not equally long");
  }
  for (auto _ : state) {
    benchmark::DoNotOptimize(search.Way());
  }
}
BENCHMARK(GridWithSimpleAStar)->Unit(benchmark::kMillisecond);

void HashMapLookups10000(benchmark::State& state) {
  std::unordered_map<std::string, int> map{{"city_terrain", 1}, {"city_tiles", 2}};
  const std::string name = "city_terrain";
  for (auto _ : state) {
    for (int i = 0; i < 10'000; ++i) {
      benchmark::DoNotOptimize(map.find(name));
    }
  }
}
BENCHMARK(HashMapLookups10000)->Unit(benchmark::kMicrosecond);

void LoadsOfALoadedAsset10000(benchmark::State& state) {
  AssetWorld world;
  world.AddBundle("static+city", {{"city_terrain.txt", "ground"}});
  world.Start();
  AssetManager& assets = AssetManager::Instance();
  const auto held = assets.LoadAsset("city_terrain");
  for (auto _ : state) {
    for (int i = 0; i < 10'000; ++i) {
      assets.UnloadAsset(assets.LoadAsset("Prefab/City/city_terrain"));
    }
  }
}
BENCHMARK(LoadsOfALoadedAsset10000)->Unit(benchmark::kMicrosecond);

/// A start with all bundles in place: the lists are read and compared, and no bundle is opened.
void ColdStartWith200Bundles(benchmark::State& state) {
  AssetWorld world;
  for (int i = 0; i < 200; ++i) {
    world.AddBundle("static+bundle" + std::to_string(i), {{"asset" + std::to_string(i) + ".txt", "text"}});
  }
  for (auto _ : state) {
    AssetBundleSynchro::DestroyInstance();
    world.Start();
  }
  if (!world.server->requests.empty()) {
    state.SkipWithError("something was downloaded");
  }
}
BENCHMARK(ColdStartWith200Bundles)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
