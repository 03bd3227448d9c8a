// Parameters to try the windows of buildings with: they are about the player's own city.
#pragma once

#include "game/features/city/window_parameters.h"

namespace BuildingSamples {

BuildingTileParameter Tile(const char* buildingType);
BuildingWorkParameter Work(const char* buildingType);
BuildingConstructionParameter Upgrade(const char* buildingType);

}  // namespace BuildingSamples
