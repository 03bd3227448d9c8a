/*
 * Searches the kingdom map's database rows and returns the first whose resource_type matches the
 * tile type.
 */
#include "game/features/alliance_territory/sample_tile.h"

#include "data/db/kingdom_map.h"

std::shared_ptr<KingdomMapDatabaseCell> SampleTileOnMap(TileType type) {
  return DBRefer::KingdomMapDatabase().First(
      [type](const KingdomMapDatabaseCell& row) { return row.resource_type == static_cast<int32_t>(type); });
}
