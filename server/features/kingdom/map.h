// The kingdom map, which all players share: a row of kingdom_map for each thing that stands on it.
#pragma once

#include "server/db/kingdom_map.h"
#include "server/rules/operation.h"

namespace server {

constexpr int64_t HomeKingdom = 1;
constexpr int64_t MapSide = TilesPerBlock * BlocksPerSide;

/// The values of kingdom_map.resource_type.
namespace tile_type {
constexpr int64_t City = 4, Camp = 5, Monster = 6, Mine = 7;
}

struct Tile {
  int64_t kid;
  int64_t x;
  int64_t y;
};

inline bool IsOnMap(const Tile& tile) {
  return tile.x >= 0 && tile.x < MapSide && tile.y >= 0 && tile.y < MapSide;
}

/// Whoever looks at this tile's block.
inline Audience ViewersOf(const Tile& tile) {
  return Audience::Tile(tile.kid, static_cast<int>(tile.x), static_cast<int>(tile.y));
}

/// What covers a tile; null for bare ground.
const db::KingdomMap* ThingAt(Call& call, const Tile& tile);
/// Whether a square that begins at this tile lies on the map and is bare.
bool IsFree(Call& call, const Tile& corner, int64_t side);
db::KingdomMap& PutOnMap(Call& call, const Tile& corner, int64_t type, int64_t side = 1);

}  // namespace server
