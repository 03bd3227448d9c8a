// What the server says of a run besides its rows: its state, the player's place in the ranking, and the
// summary.
#pragma once

#include <cstdint>
#include <string>

#include "base/json.h"
#include "base/ordered_map.h"

enum class DungeonState : int32_t {
  Defeat = -1,
  Playing = 0,
  Victory = 1,
  Settled = 2,  // a reset must come before the next run
  PlunderDone = 3,
  // The client's own, for what other columns say.
  NotStart = 10000,
  Plunder = 20000,  // a sweep is under way
};

/// The last ranking.
struct DungeonRankRewardInfo {
  int64_t rank = 0;
  int64_t score = 0;
  bool reward = false;  // waits to be claimed

  void ReadJson(const Json& token);
};

/// This week's ranking.
struct DungeonEntryInfo {
  int64_t rank = 0;
  int64_t score = 0;
  int64_t expire_time = 0;  // when the ranking is decided, in seconds
};

/// The answer to "BeastDungeon:GetInfo".
struct DungeonEntryInfoPayload : DungeonEntryInfo {
  DungeonRankRewardInfo rank_reward;

  void ReadJson(const Json& token);
};

/// What the answer that ends a run carries.
struct DungeonSummaryPayload {
  int64_t score = 0;
  int32_t rank = 0;
  DungeonRankRewardInfo rank_reward;
  OrderedMap<std::string, int32_t> stats;        // by score type: how many of each
  OrderedMap<std::string, int32_t> stats_score;  // and the points of a single one

  void ReadJson(const Json& token);
};
