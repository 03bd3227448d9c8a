// Rewards of the alliance's boss and of its ceremony.
#include "data/config/alliance_building.h"

// Turns each possible reward into one that carries its largest amount and the text of its count,
// and hands out the ceremony's rows as progress items.
std::vector<RewardEx> AllianceBossMainConfigCell::GetRandomRewards() const {
  std::vector<RewardEx> rewards;
  for (const RandomReward& possible : RewardCollect) {
    RewardEx& reward = rewards.emplace_back();
    reward.i_id = possible.i_id;
    reward.num = possible.max_num;
    reward.customNum = possible.CountStr();
  }
  return rewards;
}

std::vector<IActivityProgressItem*> AllianceCeremonyRewardConfig::GetAllianceReward() const {
  // Built from an iterator pair, as a vector of row pointers does not itself convert to one of
  // interface pointers.
  return {Rows().begin(), Rows().end()};
}
