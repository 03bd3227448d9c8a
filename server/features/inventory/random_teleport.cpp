// The random teleport, which is used straight from the bag.
#include "server/db/city.h"
#include "server/features/inventory/items.h"
#include "server/features/kingdom/cities.h"
#include "server/features/march/marches.h"

namespace server {
namespace {

// Moves the player's city to a random site within the kingdom where it already stands. Marches of
// his own, or marches at his city, refuse the item before anything is drawn, and MoveCity runs
// only on a site that has just passed HasRoomForCity.
constexpr int TriesForSite = 200;

void TeleportAtRandom(Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, 1);
  Require(OwnMarches(call).empty(), "Call your marches home first.");
  const auto& city = call.Get<db::City>(call.uid);
  Require(MarchesAt(call, {city.kid, city.map_x, city.map_y}).empty(),
          "Your city can't move while marches are on their way to it or stay in it.");
  // Tiles are drawn from the whole map, so an edge or occupied ground simply costs a try.
  for (int tries = 0; tries < TriesForSite; ++tries) {
    const Tile site{city.kid, call.Random(MapSide), call.Random(MapSide)};
    if (HasRoomForCity(call, site)) {
      return MoveCity(call, site);
    }
  }
  Refuse("No free place was found. Please try again.");
}

const OnItemUse teleportAtRandom("randomteleport", &TeleportAtRandom);

}  // namespace
}  // namespace server
