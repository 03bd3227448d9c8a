// What the windows about timed events in general are opened with.
#pragma once

#include <memory>

#include "framework/ui/kit/window_parameter.h"

struct ActivityData;

DECLARE_WINDOW(ActivityCenterTableUIMediator, void);
DECLARE_WINDOW(ActivityCenterUIMediator, void);

struct ActivityGuideParameter {
  std::shared_ptr<ActivityData> activityData;
};
/// Introduces an event that has just begun.
DECLARE_WINDOW(ActivityGuideUIMediator, std::optional<ActivityGuideParameter>);
