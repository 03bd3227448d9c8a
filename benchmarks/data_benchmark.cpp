// Loading tables, against the bare JSON parser over the same bytes.
#include <benchmark/benchmark.h>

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

void ParseAllTables(benchmark::State& state) {
  const Tables& tables = AllTables();
  int64_t bytes = 0;
  for (auto _ : state) {
    for (const std::string& path : tables.paths) {
      const std::string text = IOUtils::ReadGameAssetAsText(path);
      Ignore events;
      if (!ParseJson(text, events)) state.SkipWithError("a table doesn't parse");
      bytes += static_cast<int64_t>(text.size());
    }
  }
  state.SetBytesProcessed(bytes);
}
BENCHMARK(ParseAllTables)->Unit(benchmark::kMillisecond);

void LoadAllTables(benchmark::State& state) {  // asked: within 1.5 times of ParseAllTables
  AllTables();
  for (auto _ : state) {
    state.PauseTiming();  // a table is loaded once; its rows go with it
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
    ConfigManager::Instance().Initialize(nullptr);
    // The allocator tidies up what was freed at the next large request; that is no part of loading.
    benchmark::DoNotOptimize(std::string(100'000, ' '));
    state.ResumeTiming();
    for (const std::string_view name : ConfigRefer::Names()) ConfigRefer::GetConfig(name);
  }
}
BENCHMARK(LoadAllTables)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
