// BeastDungeonRankData: the weekly ranking of the dungeon, as the server lists it.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"

struct BeastDungeonRankItemBeastData {
  int64_t uid = 0;
  int32_t i_beast = 0;
  int32_t rank = 0;
  int32_t star = 0;

  void ReadJson(const Json& token);
};

/// One player. What the server leaves out stays empty.
struct BeastDungeonRankItemData {
  int64_t uid = 0;
  int64_t kid = 0;
  std::string tag;  // of the alliance
  std::optional<std::string> name;
  std::string portrait;  // a row of LordProfileConfig
  std::string icon;      // a picture of the player's own
  int32_t rank = 0;
  int64_t score = 0;
  std::vector<int32_t> squad;
  OrderedMap<int32_t, BeastDungeonRankItemBeastData> beast;  // the squad's beasts by their ids

  BeastDungeonRankItemData() = default;
  explicit BeastDungeonRankItemData(const Json& item);
};

class BeastDungeonRankData {
 public:
  std::optional<std::vector<BeastDungeonRankItemData>> ranks;
  BeastDungeonRankItemData mine;  // by the module's own knowledge where the answer has none

  explicit BeastDungeonRankData(const Json& answer);
  /// By rank, then the higher score, then the name.
  void Sort();

 private:
  void ParseRanks(const Json& list);
};
