// CommonRewardsUIMediator: what the ranks of a ranking win.
#pragma once

#include <string>
#include <vector>

#include "data/config/records.h"
#include "framework/ui/kit/window_parameter.h"

/// The rewards of one range of ranks.
struct CommonReward {
  int32_t Min = 0;
  int32_t Max = 0;
  std::vector<Reward> Rewards;
};

struct CommonRewardsParameter {
  std::string uiTitle;  // both are texts, not keys
  std::string panelTitle;
  std::vector<CommonReward> RewardItemDatas;
};
DECLARE_WINDOW(CommonRewardsUIMediator, CommonRewardsParameter);
