// What stands where, and who looks at it. A block gets its monsters, mines and camps when it is first looked
// at.
#include "server/features/kingdom/map.h"

#include <algorithm>
#include <cmath>

#include "server/db/alliance.h"
#include "server/db/filled_block.h"
#include "server/db/gve_camp.h"
#include "server/db/kingdom_lookup.h"
#include "server/db/user_info.h"
#include "server/features/login/players.h"
#include "server/op/map.h"
#include "server/table/block_resource_tile.h"
#include "server/table/blocked_ground.h"
#include "server/table/gve_tile_config.h"
#include "server/table/monster.h"

namespace server {
namespace {

// Keeps the things on the map, finds what covers a tile, and fills a block with camps, monsters
// and mines the first time it is needed. Each thing is one row, placed by the corner with its
// lowest x and y, so a search for what covers a tile must also look at corners before it. Levels
// rise with the zones, from the edge to the middle. EnterKingdomBlock and ThingsAround both go
// through FillBlock, which marks the block, raises the landmarks and then scatters the rest.
constexpr int64_t LargestSide = 4;   // of a thing on the map
constexpr int ThingsPerBlock = 220;  // tries; about half of them find room
constexpr int CampsPerBlock = 6;
constexpr int64_t CampSide = 2;
constexpr int64_t ResourceZones = 8;
constexpr int MonstersInHundred = 55;
constexpr int64_t HighestLevel = 10;

const Shared<db::KingdomMap> ownerOfTile([](const db::KingdomMap& thing, Sharing& sharing) {
  BringPlayer(sharing, thing.owner_id);
});

/// A city's banner shows its owner's alliance.
const Shared<db::UserInfo> allianceOfOwner([](const db::UserInfo& user, Sharing& sharing) {
  if (user.alliance_id != 0) {
    sharing.Bring<db::Alliance>(user.alliance_id);
  }
});

constexpr int64_t LevelsInZone = 4;

int64_t LevelAt(Call& call, const Tile& tile) {
  // Zone 1 draws 0 to 3, and the 0 becomes 1; zone 8 draws 7 to 10.
  return std::clamp<int64_t>(ResourceZoneOf(tile) - 1 + call.Random(LevelsInZone), 1, HighestLevel);
}

const table::GveTileConfig& CampOfZone(int64_t zone) {
  const auto& kinds = Rows<table::GveTileConfig>();
  // Spreads the kinds evenly over the zones in table order. With four kinds, zones 1 and 2 get the
  // first, 7 and 8 the last.
  return kinds[static_cast<size_t>((zone - 1) * std::ssize(kinds) / ResourceZones)];
}

/// The middle of the land has the highest level that there is.
bool IsFoundInZone(int64_t type, int64_t level, int64_t zone) {
  if (type == tile_type::GveCamp) {
    return CampOfZone(zone).TileLevel == std::min(level, CampOfZone(ResourceZones).TileLevel);
  }
  const int64_t lowest = zone - 1;
  // The counterpart of LevelAt: zone 3 has levels 2 to 5. A level above 10 counts as 10, which
  // only zone 8 has.
  return lowest <= level && std::min(level, HighestLevel) < lowest + LevelsInZone;
}

/// Zones are square rings. Each begins so many tiles from the map's edge.
int64_t BeginOfZone(int64_t zone) {
  // The reverse of ResourceZoneOf, rounded up. Were MapSide 1000, zone 2 would begin at (500 + 7)
  // / 8 = 63, since 62 * 8 / 500 is still 0.
  return ((zone - 1) * (MapSide / 2) + ResourceZones - 1) / ResourceZones;
}

Tile NearestInZone(const Tile& city, int64_t zone) {
  const int64_t first = BeginOfZone(zone);
  const int64_t last = BeginOfZone(zone + 1) - 1;
  // Pulls a city that lies outside the ring inwards to its outer border. A city further inside
  // stays where it is for now.
  const auto inside = [first](int64_t place) { return std::clamp(place, first, MapSide - 1 - first); };
  Tile tile{city.kid, inside(city.x), inside(city.y)};
  // The order matters below: even places belong to x, odd ones to y, and the first two count from
  // the low edges.
  const int64_t outwards[] = {tile.x, tile.y, MapSide - 1 - tile.x, MapSide - 1 - tile.y};
  const auto side = std::ranges::min_element(outwards) - outwards;
  // Only the coordinate nearest to an edge has to change. Were MapSide 1000, zone 2 would reach
  // from 63 to 124, and a city at 300, 400 would give 124, 400.
  if (outwards[side] > last) {  // the city lies further inside
    (side % 2 == 0 ? tile.x : tile.y) = side < 2 ? last : MapSide - 1 - last;
  }
  return tile;
}

/// Null when the table has no row of this level.
template <class T>
const T* AnyOfLevel(Call& call, int64_t level) {
  std::vector<const T*> rows;
  for (const T& row : Rows<T>()) {
    if (row.Level == level) {
      rows.push_back(&row);
    }
  }
  return rows.empty() ? nullptr : rows[static_cast<size_t>(call.Random(std::ssize(rows)))];
}

void PutMonsterOrMine(Call& call, const Tile& tile) {
  const int64_t level = LevelAt(call, tile);
  // 0 to 54 make a monster, 55 to 99 a mine. The tile stays empty when the table has nothing of
  // that level.
  if (call.Random(100) < MonstersInHundred) {
    if (const auto* monster = AnyOfLevel<table::Monster>(call, level)) {
      db::KingdomMap& thing = PutOnMap(call, tile, tile_type::Monster);
      thing.resource_id = monster->InternalId;
      thing.resource_level = level;
    }
  } else if (const auto* mine = AnyOfLevel<table::BlockResourceTile>(call, level)) {
    db::KingdomMap& thing = PutOnMap(call, tile, tile_type::Mine);
    thing.resource_id = mine->InternalId;
    thing.resource_level = level;
    thing.resource_amt = mine->AmountStored;
  }
}

/// What stands right behind something else can't be seen: two tiles stay free in front, one behind.
bool IsInTheOpen(Call& call, const Tile& corner, int64_t side) {
  constexpr int64_t Clearance = 2;
  // For a single tile at 10, 10 this asks for tiles 8 to 11 each way.
  return IsFree(call, {corner.kid, corner.x - Clearance, corner.y - Clearance}, Clearance + side + 1);
}

/// The things that begin in one column of the map, from this tile down to `lastY`.
std::vector<const db::KingdomMap*> ColumnOf(Call& call, const Tile& first, int64_t lastY) {
  // Works because the rows are ordered by kingdom, x and y, which makes a column one unbroken
  // range of keys.
  return call.Between<db::KingdomMap>({first.kid, first.x, first.y}, {first.kid, first.x, lastY});
}

/// The first thing that reaches into the square that begins at this tile.
const db::KingdomMap* ThingIn(Call& call, const Tile& corner, int64_t side) {
  // A thing that begins up to three tiles before the square can still reach into it, so the search
  // starts that far back. Anything larger than LargestSide would be missed.
  for (int64_t x = corner.x + side - 1; x > corner.x - LargestSide; --x) {
    for (const db::KingdomMap* thing :
         ColumnOf(call, {corner.kid, x, corner.y - LargestSide + 1}, corner.y + side - 1)) {
      // The ranges already rule out things that begin beyond the square, so only their far edges
      // are left to compare. For a corner at x 10, a thing at 7 reaches in with size 4 but not
      // with size 3.
      if (corner.x < x + thing->size_x && corner.y < thing->map_y + thing->size_y) {
        return thing;
      }
    }
  }
  return nullptr;
}

void PutRebelCamp(Call& call, const Tile& corner) {
  const table::GveTileConfig& kind = CampOfZone(ResourceZoneOf(corner));
  db::KingdomMap& thing = PutOnMap(call, corner, tile_type::GveCamp, CampSide);
  thing.resource_id = kind.InternalId;
  thing.resource_level = kind.TileLevel;
  db::GveCamp& camp = call.Make<db::GveCamp>(corner.kid, corner.x, corner.y);
  camp.block_id = thing.block_id;
  camp.internal_id = kind.InternalId;
  camp.knight_amount = call.Random(3);
  for (const int64_t boss : kind.BossId) {
    // The keys count from 1: an empty map gives 1, then 2 and so on.
    camp.boss[std::ssize(camp.boss) + 1] = boss;
  }
}

void FillBlock(Call& call, int64_t kid, int64_t block) {
  if (call.Find<db::FilledBlock>(kid, block)) {
    return;
  }
  // The mark outlasts what is put here, so a block whose monsters have been beaten is not filled
  // again.
  call.Make<db::FilledBlock>(kid, block);
  // Landmarks take their sites without looking, so they must stand before anything is scattered
  // around them.
  RaiseLandmarks(call, kid);
  // Blocks are numbered from 1, row by row: block 1 begins at 0, 0, and block BlocksPerSide + 1 at
  // the left edge one block further down.
  const int64_t left = (block - 1) % BlocksPerSide * TilesPerBlock;
  const int64_t top = (block - 1) / BlocksPerSide * TilesPerBlock;
  const auto anywhere = [&] {
    return Tile{kid, left + call.Random(TilesPerBlock), top + call.Random(TilesPerBlock)};
  };
  // Camps go first, while there is still room for their larger squares.
  for (int i = 0; i < CampsPerBlock; ++i) {
    if (const Tile corner = anywhere(); IsInTheOpen(call, corner, CampSide)) {
      PutRebelCamp(call, corner);
    }
  }
  for (int i = 0; i < ThingsPerBlock; ++i) {
    if (const Tile tile = anywhere(); IsInTheOpen(call, tile, 1)) {
      PutMonsterOrMine(call, tile);
    }
  }
}

Audience ViewersOfBlock(const std::vector<int64_t>& kingdomAndBlock) {
  // Each entry is a pair of kingdom and block. It comes from the client, so both its length and
  // the block's range are checked before the numbers are used.
  Require(kingdomAndBlock.size() == 2 && kingdomAndBlock[1] >= 1 &&
              kingdomAndBlock[1] <= BlocksPerSide * BlocksPerSide,
          refusal::BadArgument);
  return Audience::Block(kingdomAndBlock[0], static_cast<int>(kingdomAndBlock[1]));
}

}  // namespace

const db::KingdomMap* ThingAt(Call& call, const Tile& tile) {
  return ThingIn(call, tile, 1);
}

std::vector<const db::KingdomMap*> ThingsAround(Call& call, const Tile& middle, int64_t reach) {
  const auto onMap = [](int64_t place) { return std::clamp<int64_t>(place, 0, MapSide - 1); };
  const Tile from{middle.kid, onMap(middle.x - reach), onMap(middle.y - reach)};
  const Tile to{middle.kid, onMap(middle.x + reach), onMap(middle.y + reach)};
  // Fills each block that the square touches before any rows are read, or ground that nobody has
  // seen would look empty.
  for (int64_t x = from.x / TilesPerBlock; x <= to.x / TilesPerBlock; ++x) {
    for (int64_t y = from.y / TilesPerBlock; y <= to.y / TilesPerBlock; ++y) {
      FillBlock(call, middle.kid, ViewersOf({middle.kid, x * TilesPerBlock, y * TilesPerBlock}).block);
    }
  }
  std::vector<const db::KingdomMap*> things;
  for (int64_t x = from.x; x <= to.x; ++x) {
    // Lists things by their corner: one that begins outside the square and only reaches into it is
    // not included.
    std::ranges::copy(ColumnOf(call, {middle.kid, x, from.y}, to.y), std::back_inserter(things));
  }
  return things;
}

bool IsBlockedGround(const Tile& tile) {
  const auto& squares =
      Rows<table::BlockedGround>().at(static_cast<size_t>(ViewersOf(tile).block - 1)).Squares;
  // The list is flat, with x, y and side for each square. An incomplete group at its end is
  // ignored.
  for (size_t i = 0; i + 2 < squares.size(); i += 3) {
    const int64_t dx = tile.x - squares[i];
    const int64_t dy = tile.y - squares[i + 1];
    // A square at 20, 30 with side 3 covers x 20 to 22 and y 30 to 32.
    if (std::min(dx, dy) >= 0 && std::max(dx, dy) < squares[i + 2]) {
      return true;
    }
  }
  return false;
}

bool IsFree(Call& call, const Tile& corner, int64_t side) {
  for (int64_t x = corner.x; x < corner.x + side; ++x) {
    for (int64_t y = corner.y; y < corner.y + side; ++y) {
      // IsOnMap has to be asked first, because IsBlockedGround looks up a table row by the tile's
      // block.
      if (const Tile tile{corner.kid, x, y}; !IsOnMap(tile) || IsBlockedGround(tile)) {
        return false;
      }
    }
  }
  return ThingIn(call, corner, side) == nullptr;
}

std::optional<Tile> FreeSiteNear(Call& call, const Tile& wish, int64_t side, int64_t reach,
                                 bool (*suits)(Call&, const Tile& corner)) {
  for (int64_t ring = 0; ring <= reach; ++ring) {
    for (int64_t dx = -ring; dx <= ring; ++dx) {
      // Visits only the border of the ring: the outer columns in full, the others just at both
      // ends. Ring 0 takes the step of 1, as 2 * ring would be 0 and never end. Since rings grow
      // from the wish outwards, the first match is in the nearest ring.
      for (int64_t dy = -ring; dy <= ring; dy += std::abs(dx) == ring ? 1 : 2 * ring) {
        const Tile site{wish.kid, wish.x + dx, wish.y + dy};
        if (IsFree(call, site, side) && (suits == nullptr || suits(call, site))) {
          return site;
        }
      }
    }
  }
  return std::nullopt;
}

int64_t ResourceZoneOf(const Tile& tile) {
  const int64_t fromEdge = std::min({tile.x, tile.y, MapSide - 1 - tile.x, MapSide - 1 - tile.y});
  // Gives 1 at the edge and 8 in the middle. Were MapSide 1000, the largest distance of 499 would
  // give 1 + 3992 / 500 = 8.
  return 1 + fromEdge * ResourceZones / (MapSide / 2);
}

Tile HuntingGround(const Tile& city, int64_t type, int64_t level) {
  const auto distance = [&city](const Tile& tile) { return std::hypot(tile.x - city.x, tile.y - city.y); };
  std::optional<Tile> nearest;
  for (int64_t zone = 1; zone <= ResourceZones; ++zone) {
    const Tile tile = NearestInZone(city, zone);
    // Compares the nearest tile of each zone that has such things. The result only shows where to
    // look, as nothing here checks that the tile is free.
    if (IsFoundInZone(type, level, zone) && (!nearest || distance(tile) < distance(*nearest))) {
      nearest = tile;
    }
  }
  return nearest.value_or(city);
}

// Doesn't ask whether there is room; that is up to the caller. The block is that of the corner,
// even if the thing reaches into the next one. Callers set the kind and level on the row that is
// returned.
db::KingdomMap& PutOnMap(Call& call, const Tile& corner, int64_t type, int64_t side) {
  return call.Add(db::KingdomMap{.kid = corner.kid,
                                 .block_id = ViewersOf(corner).block,
                                 .map_x = corner.x,
                                 .map_y = corner.y,
                                 .resource_type = type,
                                 .mtime = call.Now(),
                                 .size_x = side,
                                 .size_y = side});
}

void ReplaceOnMap(Call& call, const db::KingdomMap& gone) {
  constexpr int64_t Part = 10;  // tiles on each side
  constexpr int TriesInPart = 100, Tries = 200;
  for (int tries = 0; tries < Tries; ++tries) {
    const int64_t around = tries < TriesInPart ? 0 : Part;  // next door, if it is full
    // A thing at x 47 is first sought a place in 40 to 49, and after 100 tries in 30 to 59.
    const Tile corner{gone.kid, gone.map_x - gone.map_x % Part - around + call.Random(Part + 2 * around),
                      gone.map_y - gone.map_y % Part - around + call.Random(Part + 2 * around)};
    if (!IsInTheOpen(call, corner, gone.size_x)) {
      continue;
    }
    // A camp is drawn anew for the zone of its new corner. Other things keep their kind and level,
    // and a mine gets its full amount again.
    if (gone.resource_type == tile_type::GveCamp) {
      PutRebelCamp(call, corner);
    } else {
      db::KingdomMap& thing = PutOnMap(call, corner, gone.resource_type, gone.size_x);
      thing.resource_id = gone.resource_id;
      thing.resource_level = gone.resource_level;
      if (const auto* mine = FindRow<table::BlockResourceTile>(gone.resource_id)) {
        thing.resource_amt = mine->AmountStored;
      }
    }
    break;
  }
  // Comes last because gone is read until then, which also means that the new thing can't overlap
  // the old one. When no place was found, the old one goes without a successor.
  call.Remove(gone);
}

OPERATION(Map, EnterKingdomBlock) {
  // Leaving comes before entering, so a block that is in both lists ends up watched.
  for (const auto& entry : in.leave) {
    call.Unwatch(ViewersOfBlock(entry));
  }
  for (const auto& entry : in.enter) {
    const Audience viewers = ViewersOfBlock(entry);
    // The camera also looks into kingdoms that are not open yet.
    if (call.Find<db::KingdomLookup>(viewers.id)) {
      // Filled before it is watched, so that a viewer never joins a block that is still empty for
      // want of a first look.
      FillBlock(call, viewers.id, viewers.block);
      call.Watch(viewers);
    }
  }
}

}  // namespace server
