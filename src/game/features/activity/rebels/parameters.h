// What the windows of the rebels' event are opened with.
#pragma once

#include <memory>

#include "framework/ui/kit/window_parameter.h"

struct ActivityData;

struct RebelParameter {
  std::shared_ptr<ActivityData> activityData;
};
DECLARE_WINDOW(RebelUIMediator, RebelParameter);
