// What the research building's windows are opened with.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/ui/kit/window_parameter.h"
#include "game/features/city/window_parameters.h"

struct ResearchTreeParameter {
  int32_t TreeId = 1;  // its position among the trees
  std::string Title;
};

/// What the windows about one group take.
struct ResearchGroupParameter {
  int32_t GroupId = 0;
};

DECLARE_WINDOW(ResearchMainMediator, std::optional<BuildingTileParameter>);
DECLARE_WINDOW(ResearchMediator, std::optional<ResearchTreeParameter>);
/// A group whose next level can be started.
DECLARE_WINDOW(ResearchDetailMediator, ResearchGroupParameter);
/// A group that is researched now, or that has nothing left to research.
DECLARE_WINDOW(ResearchingMediator, ResearchGroupParameter);
DECLARE_WINDOW(ResearchBonusMediator, ResearchGroupParameter);
