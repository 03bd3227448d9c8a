// What the windows of the daily sign-in are opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"

class DailySignInMainConfigCell;

DECLARE_WINDOW(DailySigninUIMediator, void);

/// What a day with several rewards holds.
struct DailySigninBagParameter {
  const DailySignInMainConfigCell* rewardConfig = nullptr;
};
DECLARE_WINDOW(DailySigninBagUIMediator, DailySigninBagParameter);
