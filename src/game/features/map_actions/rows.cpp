// Members of this feature's table and database rows that need the game's modules.
#include "data/db/bookmark.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

Coordinate TreasureMapDatabaseCell::Location() const {
  return Coordinate(static_cast<int32_t>(ModuleRefer::PlayerModule().Kid()), map_x, map_y);
}
