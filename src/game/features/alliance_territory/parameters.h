// What the windows about an alliance's buildings on the map are opened with.
#pragma once

#include <optional>

#include "framework/ui/kit/window_parameter.h"
#include "util/coordinate.h"

struct AllianceBuildingParameter {
  WorldCoordinate mapTileParam;  // where a new building is first shown
};
/// Without a parameter it only lists the buildings.
DECLARE_WINDOW(AllianceBuildingUIMediator, std::optional<AllianceBuildingParameter>);
