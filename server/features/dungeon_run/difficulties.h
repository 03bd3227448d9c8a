// A difficulty of the normal or the secret dungeon.
#pragma once

#include <cstdint>
#include <vector>

namespace server {

struct DungeonDifficulty {
  int64_t id = 0;
  int64_t difficult = 0;
  std::vector<int64_t> floors;  // rows of dungeon_main
  int64_t monsterCoins = 0;
  int64_t bossCoins = 0;
  int64_t hiddenCoins = 0;
  double scoreFactor = 1;
};

/// By the InternalId of its row. Refuses an unknown one.
DungeonDifficulty DifficultyOf(int64_t id);

}  // namespace server
