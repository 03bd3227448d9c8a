// What the window that hires the second builder is opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"

struct ExtraBuilderParameter {
  int64_t requireTime = 0;  // seconds that the waiting work takes; 0 without any
};
DECLARE_WINDOW(ExtraBuilderUIMediator, std::optional<ExtraBuilderParameter>);
