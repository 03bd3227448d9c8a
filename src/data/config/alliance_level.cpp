// Alliance levels, and the rewards of donations.
#include "data/config/alliance_level.h"

#include "data/config/lookups.h"

// Finds the rows for alliance levels and for ranks, where ranks past the singled-out ones share a
// row.
AllianceLevelsConfigCell* AllianceLevelsConfig::GetByAllianceLevel(int32_t level) const {
  return First([level](const AllianceLevelsConfigCell& row) { return row.Level == level; });
}

AllianceDonateRewardConfigCell* AllianceDonateRewardConfig::GetByRank(int32_t rank) const {
  // Rank 2 reads alliance_reward_2, while 0, 7 and -1 all read alliance_reward_0.
  const int32_t place = rank >= 1 && rank <= 3 ? rank : 0;  // all others share one reward
  return FindLoaded("alliance_reward_" + std::to_string(place));
}

SubsidizeDefianceRankConfigCell* SubsidizeDefianceRankConfig::GetRankConfigCell(
    int32_t allianceRank, int32_t rankInAlliance) const {
  // Members ranked 4 and beyond share the row with MemberRank 4; the alliance's own rank has to
  // match exactly.
  const int32_t member = std::min(rankInAlliance, 4);
  return First([=](const SubsidizeDefianceRankConfigCell& row) {
    return row.AllianceRank == allianceRank && row.MemberRank == member;
  });
}

int32_t SubsidizeDefianceRankConfig::GetMaxAllianceRankCount() const {
  return Largest(Rows(), &Row::AllianceRank);
}
