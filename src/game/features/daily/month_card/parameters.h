// What the month card's windows are opened with.
#pragma once

#include <optional>

#include "base/delegate.h"
#include "framework/ui/kit/window_parameter.h"

struct DailyMonthParameter {
  Delegate<void()> callBack;  // runs when today's reward has been taken
};
DECLARE_WINDOW(DailyMonthUIMediator, std::optional<DailyMonthParameter>);

/// For how many days it can be bought.
DECLARE_WINDOW(DailyMonthIAPUIMediator, void);
