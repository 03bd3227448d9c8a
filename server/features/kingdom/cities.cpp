// The players' cities on the map. They stand close together, so that everybody sees neighbours at once.
#include "server/features/kingdom/cities.h"

#include "server/db/city.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/neighbours/neighbours.h"

namespace server {
namespace {

// Finds sites for new cities, moves cities and keeps their tiles on the map up to date. A new
// player's city takes the same way through MoveCity as a later move. The city's row and its tile
// both hold place and level, so a Built deed copies the new level to the tile.
constexpr int64_t CitySide = 2;
constexpr int64_t NearestNeighbour = 5;  // tiles from the first player's site

void ShowCityLevel(Call& call, const Deed&) {
  const auto& city = call.Get<db::City>(call.uid);
  if (const auto* thing = call.Find<db::KingdomMap>(city.kid, city.map_x, city.map_y)) {
    call.Edit(*thing).resource_level = city.level;
  }
}

/// Near the first cities of his kingdom.
const OnNewPlayer putCityOnMap([](Call& call, Account) {
  MoveCity(call, SiteForNewCity(call, KingdomOf(call)));
});
const OnDeed showCityLevel(deed::Built, &ShowCityLevel);

}  // namespace

Tile SiteForNewCity(Call& call, int64_t kid) {
  const Tile first{kid, FirstPlayersSite.x, FirstPlayersSite.y};
  if (!IsNeighbour(call, call.uid) && HasRoomForCity(call, first)) {
    return first;
  }
  // One draw for each reach of 10, 12, 14 and so on, so cities settle close in while there is room
  // and further out later.
  for (int64_t reach = 2 * NearestNeighbour; reach < MapSide; reach += 2) {
    const int64_t dx = call.Random(2 * reach + 1) - reach;
    const int64_t dy = call.Random(2 * reach + 1) - reach;
    const Tile site{kid, first.x + dx, first.y + dy};
    // Keeps other cities away from the first site: an offset of 3 and -4 is too near, 5 and 0 will
    // do.
    if (std::max(std::abs(dx), std::abs(dy)) >= NearestNeighbour && HasRoomForCity(call, site)) {
      return site;
    }
  }
  Refuse("The kingdom has no room for another city.");
}

bool HasRoomForCity(Call& call, const Tile& site) {
  // For a site at 10, 10 this looks at tiles 9 to 12 each way, while the city covers 10 and 11.
  return IsFree(call, {site.kid, site.x - 1, site.y - 1}, CitySide + 2);
}

void MoveCity(Call& call, const Tile& site) {
  db::City& city = call.Own<db::City>();
  // A city that has not been placed yet may point at somebody else's tile, which must stay.
  if (const auto* before = call.Find<db::KingdomMap>(city.kid, city.map_x, city.map_y);
      before != nullptr && before->owner_id == call.uid) {
    call.Remove(*before);
  }
  JoinKingdom(call, site.kid);
  city.kid = city.current_kid = site.kid;
  city.map_x = site.x;
  city.map_y = site.y;
  db::KingdomMap& thing = PutOnMap(call, site, tile_type::City, CitySide);
  thing.owner_id = call.uid;
  thing.resource_level = city.level;
  if (!IsNeighbour(call, call.uid)) {
    PeopleKingdom(call, site.kid);
  }
}

}  // namespace server
