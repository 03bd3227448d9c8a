// Parameters to try the windows of buildings with: they are about the player's own city.
#pragma once

#include <memory>

#include "game/features/city/window_parameters.h"

namespace BuildingSamples {

std::shared_ptr<BuildingTileParameter> Tile(const char* buildingType);
std::shared_ptr<BuildingWorkParameter> Work(const char* buildingType);
std::shared_ptr<BuildingConstructionParameter> Upgrade(const char* buildingType);

}  // namespace BuildingSamples
