// The state of the towers around each kingdom's throne.
#include "game/features/throne/wonders/wonder_tower_module.h"

#include "data/db/kingdom_map.h"
#include "data/db/wonder.h"
#include "game/base/module_catalogue.h"
#include "game/features/kingdom/tiles/map_tile.h"

REGISTER_MODULE(WonderTowerModule);

bool WonderTowerModule::CanShow(const MapTile& tile) const {
  const auto tower =
      tile.Row() ? DBRefer::WonderTowerDatabase().FindCell(tile.Row()->kid, tile.ResourceId()) : nullptr;
  return tower && tower->state == WonderTowerDatabaseCell::EnumState::protecte;
}
