// What the talk over the intro is opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"

namespace engine {
class TimelineDirector;
}

struct HudCinematicParameter {
  Ref<engine::TimelineDirector> director;  // plays the cut scene
};
DECLARE_WINDOW(HudCinematic, std::optional<HudCinematicParameter>);
