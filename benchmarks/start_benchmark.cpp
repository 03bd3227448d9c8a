// The start of the whole program with 27 MB of tables on the device, against only reading those files.
// Run it in the build folder.
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "base/format.h"
#include "base/json.h"
#include "support/local_server.h"
#include "support/temporary_folder.h"

namespace {

namespace fs = std::filesystem;
using Clock = std::chrono::steady_clock;

constexpr size_t TableBytes = 27'000'000;
constexpr const char* LoadingScreen = "PreloadingUIMediator";
constexpr const char* CityScreen = "HudUpperLeftCityMediator";

/// A table's rows again and again, each time under other ids.
Json Repeat(Json rows, size_t times) {
  const size_t count = rows.Size();
  // The set is ordered, so its last element is the highest number so far. Each copied row takes
  // that plus one: rows with 3 and 7 get copies with 8 and 9, and the next round goes on with 10.
  std::set<int64_t> numbers;
  for (const Json& row : rows.Items()) numbers.insert(row["InternalId"].AsLong());
  for (size_t copy = 1; copy < times; ++copy) {
    // `count` was taken before any copy was added, so every round copies only the original rows
    // although `rows` grows.
    for (size_t i = 0; i < count; ++i) {
      Json row = rows[i];
      row.Set("Id", Format("{0}_copy{1}", row["Id"].Text(), copy));
      row.Set("InternalId", *numbers.insert(*numbers.rbegin() + 1).first);
      rows.Add(std::move(row));
    }
  }
  return rows;
}

/// The sample game with tables as large as a real one's.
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
    // The game processes that popen starts later inherit this variable, so it has to be set before
    // the first of them runs.
    setenv("GAME_SERVER", _server.Address().c_str(), 1);
    fs::copy("content/package", Package(), fs::copy_options::recursive);
    std::map<fs::path, Json> tables;
    size_t bytes = 0;
    for (const auto& file : fs::directory_iterator(Tables())) {
      std::string text(file.file_size(), '\0');
      std::ifstream(file.path()).read(text.data(), std::ssize(text));
      if (Json rows = Json::Parse(text); rows.IsArray() && !rows.IsEmpty()) {
        tables[file.path()] = std::move(rows);
        bytes += text.size();
      }
    }
    for (auto& [path, rows] : tables) {
      // The whole-number division gives the same factor to every table: 5 MB of rows are written 5
      // times, about 25 MB. Files that aren't filled arrays are neither counted nor rewritten.
      // `bytes` can't be zero here, as the loop only runs when a table was counted.
      std::ofstream(path) << Repeat(std::move(rows), TableBytes / bytes).Write();
    }
  }

  LocalServer _server;
  TemporaryFolder _folder;
};

void ReadTheTables(benchmark::State& state) {
  // The installation is built here on first use, outside the timed loop.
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
  // Leaving the function closes the pipe, and pclose waits for the program to end. The time is
  // taken before that, so shutting down isn't part of it. If popen fails, the loop is skipped and
  // there is no result.
  const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), &pclose);
  for (char line[256]; output && std::fgets(line, sizeof(line), output.get()) != nullptr;) {
    if (std::string_view(line) == "arrived\n") {
      return std::chrono::duration<double>(Clock::now() - start).count();
    }
  }
  return std::nullopt;
}

void Start(benchmark::State& state, const char* window) {
  // As a static it runs once for both benchmarks and all repetitions, and its time is never
  // reported.
  static const auto firstStart = SecondsUntil(CityScreen);  // it also downloads
  for ([[maybe_unused]] const auto _ : state) {
    const std::optional<double> seconds = SecondsUntil(window);
    if (!firstStart || !seconds) {
      state.SkipWithError("the game doesn't get there");
      break;
    }
    // UseManualTime makes this the reported time, which leaves out the wait for the program's end.
    state.SetIterationTime(*seconds);
  }
}
BENCHMARK_CAPTURE(Start, ToTheLoadingScreen, LoadingScreen)
    ->UseManualTime()
    ->Iterations(1)
    ->Repetitions(5)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Start, ToTheCity, CityScreen)
    ->UseManualTime()
    ->Iterations(1)
    ->Repetitions(5)
    ->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
