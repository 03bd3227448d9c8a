// The kingdom map, which all players share: a row of kingdom_map for each thing that stands on it.
#pragma once

#include <algorithm>
#include <optional>

#include "base/march_way.h"
#include "server/db/kingdom_map.h"
#include "server/rules/operation.h"

namespace server {

constexpr int64_t HomeKingdom = 1;
constexpr int64_t MapSide = TilesPerBlock * BlocksPerSide;

/// The values of kingdom_map.resource_type.
namespace tile_type {
constexpr int64_t City = 4, Camp = 5, Monster = 6, Mine = 7, GveCamp = 10, TradeHub = 11, Wonder = 12,
                  WonderTower = 13, MiniWonder = 14, AllianceFortress = 16, AllianceTower = 17,
                  AlliancePortal = 18, AllianceHospital = 19, SuperMine = 1000;
}

struct Tile {
  int64_t kid;
  int64_t x;
  int64_t y;
};

/// Where the first player of a world finds his city, with his neighbours around it.
constexpr Tile FirstPlayersSite{HomeKingdom, 101, 100};

inline bool IsOnMap(const Tile& tile) {
  return tile.x >= 0 && tile.x < MapSide && tile.y >= 0 && tile.y < MapSide;
}

/// Marches are slow there, and nobody camps on it.
inline bool IsBlackEarth(const Tile& tile) {
  return MapUtils::IsBlackEarth(tile.x, tile.y);
}

/// Whoever looks at this tile's block.
inline Audience ViewersOf(const Tile& tile) {
  return Audience::Tile(tile.kid, static_cast<int>(tile.x), static_cast<int>(tile.y));
}

/// What covers a tile; null for bare ground.
const db::KingdomMap* ThingAt(Call& call, const Tile& tile);
/// The things in a square of the map, also in blocks that nobody has looked at yet.
std::vector<const db::KingdomMap*> ThingsAround(Call& call, const Tile& middle, int64_t reach);
/// Whether a mountain or a lake lies there, the same in all kingdoms. Woods make way for whatever is built.
bool IsBlockedGround(const Tile& tile);
/// Whether a square that begins at this tile lies on the map, on open ground, and is bare.
bool IsFree(Call& call, const Tile& corner, int64_t side);
/// The first tile of the nearest such square within `reach` tiles, of those that `suits` agrees to.
std::optional<Tile> FreeSiteNear(Call& call, const Tile& wish, int64_t side, int64_t reach = 20,
                                 bool (*suits)(Call&, const Tile& corner) = nullptr);
db::KingdomMap& PutOnMap(Call& call, const Tile& corner, int64_t type, int64_t side = 1);
/// Takes a monster, a mine or a rebel camp away. Another one comes to the same part of the land, so that each
/// stays as rich as it was, however much is hunted there.
void ReplaceOnMap(Call& call, const db::KingdomMap& gone);

/// From 1 at a kingdom's edge to 8 in its middle, where the monsters are strong and the mines rich.
int64_t ResourceZoneOf(const Tile& tile);
/// The place nearest to a city where monsters or rebel camps of a level are found.
Tile HuntingGround(const Tile& city, int64_t type, int64_t level);
/// Puts up a kingdom's throne, towers, trade posts, mini wonders and super mines, unless they stand.
void RaiseLandmarks(Call& call, int64_t kid);
/// Opens a super mine of a kind, a row of super_mine_refresh: near a wish, or anywhere in its zones. Gives
/// its first tile, none without room.
std::optional<Tile> RaiseSuperMine(Call& call, int64_t kid, int64_t kind, std::optional<Tile> wish = {});

}  // namespace server
