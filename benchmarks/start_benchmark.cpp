// The start of the whole program with 27 MB of tables on the device, against only reading those files.
// Run it in the build folder.
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "data/config/config_refer.h"
#include "framework/service/config_base.h"
#include "framework/service/config_manager.h"
#include "sample_rows.h"
#include "support/local_server.h"
#include "support/tables_folder.h"
#include "support/temporary_folder.h"

namespace {

namespace fs = std::filesystem;
using Clock = std::chrono::steady_clock;

constexpr size_t TableBytes = 27'000'000;
constexpr const char* LoadingScreen = "PreloadingUIMediator";
constexpr const char* CityScreen = "HudUpperLeftCityMediator";

/// The sample game, whose empty tables are filled up to the size of a real one.
class Installation {
 public:
  static Installation& Get() {
    static Installation installation;
    return installation;
  }

  std::string Package() const { return _folder.path + "/package"; }
  std::string Data() const { return _folder.path + "/data"; }
  fs::path Tables() const { return Package() + "/GameAssets/Config"; }

 private:
  Installation() {
    setenv("GAME_SERVER", _server.Address().c_str(), 1);
    fs::copy("content/package", Package(), fs::copy_options::recursive);
    const TablesFolder empty;
    empty.WriteAllEmpty();
    ConfigManager::Instance().Initialize(nullptr);
    std::vector<std::string_view> unused;
    std::ranges::copy_if(ConfigRefer::Names(), std::back_inserter(unused),
                         [this](std::string_view name) { return fs::file_size(FileOf(name)) < 8; });
    for (const std::string_view name : unused) {
      const auto& table = static_cast<ConfigTable&>(*ConfigRefer::GetConfig(name));
      std::ofstream(FileOf(name)) << SampleRows::File(table.Layout(), TableBytes / unused.size());
    }
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
  }

  fs::path FileOf(std::string_view table) const { return Tables() / (TablesFolder::FileOf(table) + ".json"); }

  LocalServer _server;
  TemporaryFolder _folder;
};

void ReadTheTables(benchmark::State& state) {
  const fs::path tables = Installation::Get().Tables();
  int64_t bytes = 0;
  for ([[maybe_unused]] const auto _ : state) {
    for (const auto& file : fs::directory_iterator(tables)) {
      std::string text(file.file_size(), '\0');
      bytes += std::ifstream(file.path()).read(text.data(), std::ssize(text)).gcount();
    }
  }
  state.SetBytesProcessed(bytes);
}
BENCHMARK(ReadTheTables)->Unit(benchmark::kMillisecond);

/// Seconds from starting the program until the window is there; none when it never comes.
std::optional<double> SecondsUntil(const std::string& window) {
  const Installation& game = Installation::Get();
  const std::string command = "bin/game --offscreen --package " + game.Package() + " --data " + game.Data() +
                              " --until " + window + " 2>/dev/null";
  const auto start = Clock::now();
  const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), &pclose);
  for (char line[256]; output && std::fgets(line, sizeof(line), output.get()) != nullptr;) {
    if (std::string_view(line) == "arrived\n") {
      return std::chrono::duration<double>(Clock::now() - start).count();
    }
  }
  return std::nullopt;
}

void Start(benchmark::State& state, const char* window) {
  SecondsUntil(window);  // the first start on a device also downloads
  for ([[maybe_unused]] const auto _ : state) {
    const std::optional<double> seconds = SecondsUntil(window);
    if (!seconds) {
      state.SkipWithError("the game doesn't get there");
      break;
    }
    state.SetIterationTime(*seconds);
  }
}
BENCHMARK_CAPTURE(Start, ToTheLoadingScreen, LoadingScreen)
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Start, ToTheCity, CityScreen)
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
