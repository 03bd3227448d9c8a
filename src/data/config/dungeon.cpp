// Dungeon difficulties and rank bands.
#include "data/config/dungeon.h"

#include <limits>

#include "data/config/lookups.h"

// Looks up dungeon rows by difficulty and reward rows by rank, and derives the highest difficulty
// and the unlocking of beast slots from all rows.
DungeonDifficultConfigCell* DungeonDifficultConfig::GetByDifficulty(int32_t difficulty) const {
  return First([difficulty](const DungeonDifficultConfigCell& row) { return row.Difficult == difficulty; });
}

int32_t DungeonDifficultConfig::MaxDifficulty() const {
  // Without rows the answer is the smallest int32_t, not 0.
  return Largest(Rows(), &Row::Difficult, std::numeric_limits<int32_t>::min());
}

OrderedMap<int32_t, int32_t> DungeonDifficultConfig::GetUnlockDifficulties() const {
  OrderedMap<int32_t, int32_t> difficulties{{1, 0}};  // one slot is open from the start
  for (const DungeonDifficultConfigCell* row : Rows())
    if (row->UnlockBeastSlot > 0) difficulties[row->UnlockBeastSlot] = row->Difficult;
  return difficulties;
}

DungeonSecretConfigCell* DungeonSecretConfig::GetByDifficulty(int32_t difficulty) const {
  return First([difficulty](const DungeonSecretConfigCell& row) { return row.Difficult == difficulty; });
}

DungeonRankRewardConfigCell* DungeonRankRewardConfig::GetCellByRank(int64_t rank) const {
  // Both ends belong to the band: RankMin 4 and RankMax 10 take in ranks 4 and 10.
  return First(
      [rank](const DungeonRankRewardConfigCell& row) { return row.RankMin <= rank && row.RankMax >= rank; });
}
