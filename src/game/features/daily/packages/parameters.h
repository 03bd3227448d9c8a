// What the window of the daily packages is opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"

struct DailyPackageParameter {
  enum class TabType { Daily = 0, Hot = 1 };
  TabType tab = TabType::Daily;
};
DECLARE_WINDOW(DailyPackageUIMediator, DailyPackageParameter);
