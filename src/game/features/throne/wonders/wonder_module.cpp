// The state of the throne of each kingdom.
#include "game/features/throne/wonders/wonder_module.h"

#include "data/db/kingdom_map.h"
#include "data/db/wonder.h"
#include "game/base/module_catalogue.h"
#include "game/features/kingdom/tiles/map_tile.h"

REGISTER_MODULE(WonderModule);

bool WonderModule::CanShow(const MapTile& tile) const {
  const auto wonder = tile.Row() ? DBRefer::WonderDatabase().FindCell(tile.Row()->kid) : nullptr;
  return wonder && wonder->state == WonderDatabaseCell::EnumState::protecte;
}
