// What the gallery and the tests open the windows about a building or a mine with.
#pragma once

#include <memory>

#include "data/tile_type.h"

class KingdomMapDatabaseCell;

/// The row of a thing of that type that the map shows now; null for none.
std::shared_ptr<KingdomMapDatabaseCell> SampleTileOnMap(TileType type);
