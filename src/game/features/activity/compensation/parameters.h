// What the windows of the wounded compensation are opened with.
#pragma once

#include <string>

#include "base/delegate.h"
#include "framework/ui/kit/window_parameter.h"

class IActivityProgressItem;

DECLARE_WINDOW(WoundedCompensationUIMediator, void);
DECLARE_WINDOW(WoundedCompensationActivityUIMediator, void);

struct WoundedCompensationRewardParameter {
  const IActivityProgressItem* activityCell = nullptr;  // whose rewards are shown
  Delegate<void(const IActivityProgressItem& step)> onCliamClick;
  std::string title = "id_uppercase_points_rewards";
};
/// The rewards of one step of a score bar, with a button that claims them.
DECLARE_WINDOW(WoundedCompensationRewardUIMediator, WoundedCompensationRewardParameter);
