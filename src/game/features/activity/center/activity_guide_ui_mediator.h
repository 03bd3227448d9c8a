// ActivityGuideUIMediator: introduces a timed event that has just begun.
#pragma once

#include <memory>

#include "framework/ui/ui_mediator.h"

struct ActivityData;

class ActivityGuideUIMediator : public UIMediator {
 public:
  class Parameter : public UIParameter {
   public:
    std::shared_ptr<ActivityData> activityData;
  };
};
