// Loading tables, against the bare JSON parser over the same bytes.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <stdexcept>
#include <vector>

#include "base/json.h"
#include "data/config/config_refer.h"
#include "framework/assets/io_utils.h"
#include "framework/service/config_base.h"
#include "framework/service/config_manager.h"
#include "sample_rows.h"
#include "support/tables_folder.h"

using namespace Brimwork;

namespace {

/// All 252 tables, some 27 MB together.
class Tables {
 public:
  Tables() {
    _folder.WriteAllEmpty();
    ConfigManager::Instance().Initialize(nullptr);
    for (const std::string_view name : ConfigRefer::Names()) {
      auto& table = static_cast<ConfigTable&>(*ConfigRefer::GetConfig(name));
      _folder.Write(TablesFolder::FileOf(name), SampleRows::File(table.Layout(), 107'000));
      paths.push_back(table.GetConfigPath());
    }
  }

  std::vector<std::string> paths;

 private:
  TablesFolder _folder;
};

Tables& AllTables() {
  static Tables tables;
  return tables;
}

struct Ignore : JsonEvents {
  bool OnObjectBegin() override { return true; }
  bool OnObjectEnd() override { return true; }
  bool OnArrayBegin() override { return true; }
  bool OnArrayEnd() override { return true; }
  bool OnKey(std::string_view) override { return true; }
  bool OnText(std::string_view) override { return true; }
  bool OnInteger(int64_t) override { return true; }
  bool OnDouble(double) override { return true; }
  bool OnBool(bool) override { return true; }
  bool OnNull() override { return true; }
};

void ParseAllTables() {
  for (const std::string& path : AllTables().paths) {
    Ignore events;
    if (!ParseJson(IOUtils::ReadGameAssetAsText(path), events))
      throw std::logic_error(path + " doesn't parse");
  }
}

void LoadAllTables() {
  for (const std::string_view name : ConfigRefer::Names()) ConfigRefer::GetConfig(name);
}

void DropAllTables() {
  ConfigRefer::Reset();
  ConfigManager::Instance().Release();
  ConfigManager::Instance().Initialize(nullptr);
  // The allocator tidies up what was freed at the next large request; that is no part of loading.
  benchmark::DoNotOptimize(std::string(100'000, ' '));
}

double CpuMilliseconds(void (*work)()) {
  const std::clock_t start = std::clock();
  work();
  return 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

double Median(std::vector<double> values) {
  std::ranges::sort(values);
  return values[values.size() / 2];
}

/// Asked: within 1.5 times of the parser. The two take turns, so that a busy machine slows both alike. The
/// first load, which also gets its memory from the system, is told apart.
void LoadAgainstParse(benchmark::State& state) {
  AllTables();
  std::vector<double> parses, loads, ratios;
  for (auto _ : state) {
    DropAllTables();
    parses.push_back(CpuMilliseconds(&ParseAllTables));
    loads.push_back(CpuMilliseconds(&LoadAllTables));
    ratios.push_back(loads.back() / parses.back());
  }
  state.counters["first_load_ms"] = loads.front();
  state.counters["load_ms"] = Median(loads);
  state.counters["parse_ms"] = Median(parses);
  state.counters["ratio"] = Median(ratios);
}
BENCHMARK(LoadAgainstParse)->Iterations(41)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
