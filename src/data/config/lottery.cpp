// Prices and prizes of the lottery and of choice chests.
#include "data/config/lottery.h"

// Gives the price of a lottery round and lists the prizes of a group and rank or of a choice
// chest.
int32_t DiyLotteryGroupConfigCell::GetRoundSpend(int32_t round) const {
  const int32_t prices[] = {SpendNumber_1, SpendNumber_2, SpendNumber_3, SpendNumber_4, SpendNumber_5,
                            SpendNumber_6, SpendNumber_7, SpendNumber_8, SpendNumber_9};
  // Rounds count from 1, so round 1 reads prices[0]. Outside 1 to 9 the answer is -1, which keeps
  // "no such round" apart from a price of 0.
  return round >= 1 && round <= 9 ? prices[round - 1] : -1;
}

std::vector<DiyLotteryMainConfigCell*> DiyLotteryMainConfig::GetLotteryMainConfigCellByRank(
    int32_t groupId, int32_t rank) const {
  return All([=](const DiyLotteryMainConfigCell& row) { return row.Group == groupId && row.Rank == rank; });
}

std::vector<ChooseChestMainConfigCell*> ChooseChestMainConfig::GetChooseCellByGoup(int32_t group_id) const {
  return All([group_id](const ChooseChestMainConfigCell& row) { return row.GroupId == group_id; });
}
