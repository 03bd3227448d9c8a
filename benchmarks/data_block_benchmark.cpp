// Applying a data block of 1 MB to the databases, which is to take at most twice as long as parsing it.
#include <benchmark/benchmark.h>

#include "base/format.h"
#include "base/json.h"
#include "data/db/db_refer.h"
#include "framework/service/database_manager.h"

using namespace Brimwork;

namespace {

/// Rows after `pattern`, in which {0} is the row's number, until they fill `bytes`.
std::string RowsLike(std::string_view pattern, size_t bytes) {
  std::string rows;
  // The size is checked before a row is added, so the text passes `bytes` by less than one row and
  // its comma. With `bytes` at 0 the result is an empty array.
  for (int64_t row = 1; rows.size() < bytes; ++row) {
    rows += (row == 1 ? "" : ",") + Format(pattern, row);
  }
  return "[" + rows + "]";
}

/// Tiles and marches, as the kingdom map sends them.
const std::string& MapBlock() {
  // Format turns doubled braces into single ones, so literal braces have to be doubled here. For
  // row 12, 1800{0} becomes 180012, which is also the uid of march 12.
  constexpr std::string_view Tile =
      R"({{"kid":7,"block_id":12,"map_x":{0},"map_y":{0},"resource_type":4,"owner_id":1800{0},)"
      R"("alliance_id":9000{0},"march_id":0,"resource_id":3500001,"resource_level":12,"resource_amt":120000,)"
      R"("magic_id":null,"mtime":1700000001}})";
  constexpr std::string_view March =
      R"({{"kid":7,"uid":1800{0},"march_id":{0},"type":"attack","sub_type":"city_attack","state":"marching",)"
      R"("start_x":10,"start_y":20,"end_x":30,"end_y":40,"start_time":1700000000,"end_time":1700000900,)"
      R"("troops":{{"4300001":{0},"4300002":50}},"mtime":1700000001}})";
  // Built at the first call and kept, so that parsing and applying work on the same text. The
  // closing braces at the end are not doubled, because they don't pass through Format.
  static const std::string block = R"({"set":{"kingdom_map":)" + RowsLike(Tile, 700'000) + R"(,"march":)" +
                                   RowsLike(March, 300'000) + "}}";
  return block;
}

void EmptyAllDatabases() {
  DatabaseManager::Instance().Release();
  DBRefer::Reset();
  DatabaseRegister::RegisterAllDatabase();
}

void ParseBlock(benchmark::State& state) {
  for (auto _ : state) {
    if (Json::Parse(MapBlock()).IsNull()) {
      state.SkipWithError("the block doesn't parse");
    }
  }
}
BENCHMARK(ParseBlock)->Unit(benchmark::kMillisecond);

void ApplyNewRows(benchmark::State& state) {
  const Json block = Json::Parse(MapBlock());
  for (auto _ : state) {
    // Emptying is kept out of the time. It has to happen in each turn, or from the second one on
    // the rows would already be known.
    state.PauseTiming();
    EmptyAllDatabases();
    state.ResumeTiming();
    DatabaseManager::Instance().ReceiveData(block, 1);
  }
}
BENCHMARK(ApplyNewRows)->Unit(benchmark::kMillisecond);

void ApplyKnownRows(benchmark::State& state) {
  const Json block = Json::Parse(MapBlock());
  EmptyAllDatabases();
  // Rises with every block: the filling gets 1 and the measured ones 2, 3 and so on, so no block
  // carries the time of an earlier one.
  int64_t time = 1;
  DatabaseManager::Instance().ReceiveData(block, time);
  for (auto _ : state) {
    DatabaseManager::Instance().ReceiveData(block, ++time);
  }
}
BENCHMARK(ApplyKnownRows)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
