// CommonRewardsInfoUIMediator: what a reward may bring, as a table of icons under a title.
#pragma once

#include <string>
#include <vector>

#include "data/config/records.h"
#include "framework/ui/kit/window_parameter.h"

struct CommonRewardsInfoParameter {
  std::string title;  // both are texts, not keys
  std::string tips;
  std::vector<RewardEx> rewards;

  /// Adds to the rewards: once for items and once for resources, to show both.
  void SetReward(const std::vector<Reward>& more, bool isResource);
  void SetReward(const std::vector<RandomReward>& more);
};
DECLARE_WINDOW(CommonRewardsInfoUIMediator, CommonRewardsInfoParameter);
