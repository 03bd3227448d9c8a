// Finds monsters, camps and mines near a player's city.
#include <algorithm>
#include <map>

#include "server/features/march/marches.h"
#include "server/op/map.h"
#include "server/table/block_resource_tile.h"

namespace server {
namespace {

// Answers two searches of the map with tiles near the player's city. Each operation collects
// candidates with GoalsAround, strikes out those that don't fit, and passes the rest to Answer,
// which sorts them by distance and limits how many of a kind are listed. What counts as a kind is
// the caller's choice: the tile type for monsters and camps, the resource for mines.
constexpr int64_t Reach = 60;  // tiles
constexpr size_t MostOfAKind = 15;

using Things = std::vector<const db::KingdomMap*>;

// The square of the distance, which sorts as the distance does and stays a whole number: 3 tiles
// across and 4 down give 25. It can't be compared with Reach, which is in tiles.
int64_t DistanceFrom(const Tile& home, const db::KingdomMap& thing) {
  return (thing.map_x - home.x) * (thing.map_x - home.x) + (thing.map_y - home.y) * (thing.map_y - home.y);
}

/// The nearest come first, and no more than the list can use.
void Answer(Call& call, Things things, const std::function<int64_t(const db::KingdomMap&)>& kindOf) {
  const Tile home = HomeOf(call);
  std::ranges::sort(things, {}, [&](const db::KingdomMap* thing) { return DistanceFrom(home, *thing); });
  std::map<int64_t, size_t> found;
  // Set before the loop, so that a search without finds still answers with an empty list.
  call.payload = Json::Array();
  for (const db::KingdomMap* thing : things) {
    // A new kind starts at 0 and the old count is compared, so counts 0 to 14 pass and the
    // sixteenth of a kind is dropped. As the list is sorted, the nearest are kept.
    if (found[kindOf(*thing)]++ < MostOfAKind) {
      Json row = ToJson(*thing);
      row.Remove("scout_reports");  // other players' too
      call.payload.Add(std::move(row));
    }
  }
}

/// Only the highest of the levels that the player asks for is worth a march, wherever it begins.
Things UpToLevel(Call& call, int64_t type, int64_t maxLevel) {
  Things things = GoalsAround(call, HuntingGround(HomeOf(call), type, maxLevel), Reach);
  std::erase_if(things, [&](const db::KingdomMap* thing) {
    return thing->resource_type != type || thing->resource_level > maxLevel;
  });
  // The highest level is known only after all have been seen, hence the second pass. With a limit
  // of 8 and finds of levels 3, 6 and 6, the two of level 6 remain.
  int64_t highest = 0;
  for (const db::KingdomMap* thing : things) {
    highest = std::max(highest, thing->resource_level);
  }
  std::erase_if(things, [&](const db::KingdomMap* thing) { return thing->resource_level < highest; });
  return things;
}

// Free mines may always be listed; owned ones, the player's own included, only with withOwner.
// With onlyFull, a mine that holds less than its table row's AmountStored is left out.
Things Mines(Call& call, bool withOwner, bool onlyFull) {
  Things things = GoalsAround(call, HomeOf(call), Reach);
  std::erase_if(things, [&](const db::KingdomMap* thing) {
    if (thing->resource_type != tile_type::Mine || (thing->owner_id != 0 && !withOwner)) {
      return true;
    }
    return onlyFull && thing->resource_amt < Row<table::BlockResourceTile>(thing->resource_id).AmountStored;
  });
  return things;
}

int64_t TypeOf(const db::KingdomMap& thing) {
  return thing.resource_type;
}

}  // namespace

OPERATION(Map, FindNearbyTile) {
  if (in.type == "monster") {
    Answer(call, UpToLevel(call, tile_type::Monster, in.max_level), &TypeOf);
  } else if (in.type == "gve") {
    Answer(call, UpToLevel(call, tile_type::GveCamp, in.max_level), &TypeOf);
  } else {
    Require(in.type == "resource", refusal::BadArgument);
    // Counted by resource, so a common one can't crowd the others out of the list.
    Answer(call, Mines(call, in.have_owner, in.full_rss), [](const db::KingdomMap& mine) {
      return Row<table::BlockResourceTile>(mine.resource_id).ResourceType;
    });
  }
}

// Monsters and camps of all levels share one list, but each type has its own limit.
OPERATION(Map, FindNearbyMonster) {
  Things things = GoalsAround(call, HomeOf(call), Reach);
  std::erase_if(things, [](const db::KingdomMap* thing) {
    return thing->resource_type != tile_type::Monster && thing->resource_type != tile_type::GveCamp;
  });
  Answer(call, std::move(things), &TypeOf);
}

}  // namespace server
