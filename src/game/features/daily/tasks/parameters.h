// What the windows of the daily tasks are opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"

class DailyRewardConfigCell;
class IActivityItemCell;

DECLARE_WINDOW(DailyActivityUIMediator, void);

struct DailyActivityDetailParameter {
  const IActivityItemCell* cell = nullptr;
};
DECLARE_WINDOW(DailyActivityDetailUIMediator, DailyActivityDetailParameter);

struct DailyActivityRewardsParameter {
  const DailyRewardConfigCell* cell = nullptr;
};
DECLARE_WINDOW(DailyActivityRewardsUIMediator, DailyActivityRewardsParameter);
