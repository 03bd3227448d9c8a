// What stands where, and who looks at it. A block gets its monsters and mines when it is first looked at.
#include "server/features/kingdom/map.h"

#include <algorithm>

#include "server/db/filled_block.h"
#include "server/db/kingdom_lookup.h"
#include "server/features/login/players.h"
#include "server/op/map.h"
#include "server/table/block_resource_tile.h"
#include "server/table/monster.h"

namespace server {
namespace {

constexpr int64_t LargestSide = 4;  // of a thing on the map
constexpr int ThingsPerBlock = 90;
constexpr int MonstersInHundred = 55;
constexpr int64_t HighestLevel = 10;

const Shared<db::KingdomMap> ownerOfTile([](const db::KingdomMap& thing, Sharing& sharing) {
  BringPlayer(sharing, thing.owner_id);
});

void FoundKingdom(Call& call) {
  db::KingdomLookup& kingdom = call.Make<db::KingdomLookup>(HomeKingdom);
  kingdom.is_open = 1;
  kingdom.open_time = call.Today() - 30 * Day;
  kingdom.push_channel = 900001;
  kingdom.chat_channel = 900002;
}

const OnNewWorld foundKingdom(&FoundKingdom, OnNewWorld::Stage::Land);

/// The middle of the kingdom holds the strong monsters and the rich mines.
int64_t LevelAt(Call& call, const Tile& tile) {
  const int64_t fromEdge = std::min({tile.x, tile.y, MapSide - tile.x, MapSide - tile.y});
  return std::clamp<int64_t>(fromEdge / 100 + call.Random(4), 1, HighestLevel);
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

void FillBlock(Call& call, int64_t kid, int64_t block) {
  if (call.Find<db::FilledBlock>(kid, block)) {
    return;
  }
  call.Make<db::FilledBlock>(kid, block);
  const int64_t left = (block - 1) % BlocksPerSide * TilesPerBlock;
  const int64_t top = (block - 1) / BlocksPerSide * TilesPerBlock;
  for (int i = 0; i < ThingsPerBlock; ++i) {
    const Tile tile{kid, left + call.Random(TilesPerBlock), top + call.Random(TilesPerBlock)};
    if (!ThingAt(call, tile)) {
      PutMonsterOrMine(call, tile);
    }
  }
}

Audience ViewersOfBlock(const std::vector<int64_t>& kingdomAndBlock) {
  Require(kingdomAndBlock.size() == 2 && kingdomAndBlock[1] >= 1 &&
              kingdomAndBlock[1] <= BlocksPerSide * BlocksPerSide,
          refusal::BadArgument);
  return Audience::Block(kingdomAndBlock[0], static_cast<int>(kingdomAndBlock[1]));
}

}  // namespace

const db::KingdomMap* ThingAt(Call& call, const Tile& tile) {
  for (int64_t x = tile.x; x > tile.x - LargestSide; --x) {
    for (const db::KingdomMap* thing : call.All<db::KingdomMap>(tile.kid, x)) {
      if (tile.x < x + thing->size_x && tile.y >= thing->map_y && tile.y < thing->map_y + thing->size_y) {
        return thing;
      }
    }
  }
  return nullptr;
}

bool IsFree(Call& call, const Tile& corner, int64_t side) {
  for (int64_t x = corner.x; x < corner.x + side; ++x) {
    for (int64_t y = corner.y; y < corner.y + side; ++y) {
      if (const Tile tile{corner.kid, x, y}; !IsOnMap(tile) || ThingAt(call, tile)) {
        return false;
      }
    }
  }
  return true;
}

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

OPERATION(Map, EnterKingdomBlock) {
  for (const auto& entry : in.leave) {
    call.Unwatch(ViewersOfBlock(entry));
  }
  for (const auto& entry : in.enter) {
    const Audience viewers = ViewersOfBlock(entry);
    if (call.Find<db::KingdomLookup>(
            viewers.id)) {  // the camera also looks into kingdoms that are not open yet
      FillBlock(call, viewers.id, viewers.block);
      call.Watch(viewers);
    }
  }
}

}  // namespace server
