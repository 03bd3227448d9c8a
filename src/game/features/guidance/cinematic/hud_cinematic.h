// HudCinematic: the talk that is laid over the intro, and its skip button.
#pragma once

#include "framework/ui/ui_mediator.h"

namespace engine {
class TimelineDirector;
}

class HudCinematic : public UIMediator {
 public:
  class Parameter : public UIParameter {
   public:
    Ref<engine::TimelineDirector> director;  // plays the cut scene, which the talk pauses
  };
};
