// What stands in every kingdom from the start: the throne and its towers, trade posts, mini wonders, super
// mines.
#include "server/db/alliance.h"
#include "server/db/mini_wonder.h"
#include "server/db/super_mine.h"
#include "server/db/trade.h"
#include "server/db/wonder.h"
#include "server/db/wonder_tower.h"
#include "server/features/kingdom/map.h"
#include "server/features/login/players.h"
#include "server/table/mini_wonder_config.h"
#include "server/table/super_mine_refresh.h"
#include "server/table/throne_site.h"
#include "server/table/trading_post_config.h"

namespace server {
namespace {

// Raises the fixed landmarks of a kingdom once, when they are first needed, and decides who else
// is told of their rows. A landmark consists of a tile from PutOnMap and a row of its own kind
// that carries its state. RaiseLandmarks takes the throne's tile as the sign that everything
// stands. Throne, towers, trade posts and mini wonders have their sites from tables, while super
// mines look for free ground and so come last.
constexpr int64_t ThroneSide = 4;
constexpr int64_t LandmarkSide = 3;
constexpr int64_t SuperMineSide = 2;

/// Their keys name only the kingdom, whose players see them anyway; visitors see them with their tiles.
template <class Landmark>
void ShareWithViewers(const Landmark& row, Sharing& sharing) {
  sharing.With(ViewersOf({row.kid, row.map_x, row.map_y}));
}

const Shared<db::Wonder> throneViewers(&ShareWithViewers<db::Wonder>);
const Shared<db::WonderTower> towerViewers(&ShareWithViewers<db::WonderTower>);
/// With those who hold it and those who have won it: banner and history name them.
const Shared<db::MiniWonder> miniWonderViewers([](const db::MiniWonder& wonder, Sharing& sharing) {
  ShareWithViewers(wonder, sharing);
  BringPlayer(sharing, wonder.owner_uid);
  BringPlayer(sharing, wonder.win_uid);
  sharing.Bring<db::Alliance>(wonder.owner_alliance_id);
  sharing.Bring<db::Alliance>(wonder.win_alliance_id);
});

void RaiseThrone(Call& call, int64_t kid) {
  for (const auto& site : Rows<table::ThroneSite>()) {
    // Serves both the throne and the towers, whose rows have the same fields but may have
    // different types for state, hence the decltype.
    const auto standThere = [&](auto& row) {
      row.map_x = site.X;
      row.map_y = site.Y;
      row.state = decltype(row.state)::protecte;
      row.protected_end_time = row.state_change_time = call.Today() + 7 * Day;
    };
    // Tower 0 marks the throne itself, whose row needs only the kingdom as its key. The others are
    // told apart by their number.
    if (site.Tower == 0) {
      PutOnMap(call, {kid, site.X, site.Y}, tile_type::Wonder, ThroneSide);
      standThere(call.Make<db::Wonder>(kid));
    } else {
      PutOnMap(call, {kid, site.X, site.Y}, tile_type::WonderTower, LandmarkSide).resource_id = site.Tower;
      standThere(call.Make<db::WonderTower>(kid, site.Tower));
    }
  }
}

/// The guards of the first post have been beaten.
void RaiseTradePosts(Call& call, int64_t kid) {
  for (const auto& post : Rows<table::TradingPostConfig>()) {
    PutOnMap(call, {kid, post.CoordinateX, post.CoordinateY}, tile_type::TradeHub, LandmarkSide).resource_id =
        post.InternalId;
    // Compares addresses, so post must stay a reference into the table: a copy would never equal
    // the first row, and no post would be unlocked.
    call.Make<db::Trade>(kid, post.InternalId).unlock = &post == &Rows<table::TradingPostConfig>().front();
  }
}

/// The war for them goes on in all kingdoms at once.
void RaiseMiniWonders(Call& call, int64_t kid) {
  for (const auto& site : Rows<table::MiniWonderConfig>()) {
    db::KingdomMap& thing =
        PutOnMap(call, {kid, site.CoordinateX, site.CoordinateY}, tile_type::MiniWonder, LandmarkSide);
    thing.resource_id = site.InternalId;
    thing.resource_level = site.Level;
    db::MiniWonder& wonder = call.Make<db::MiniWonder>(kid, site.InternalId);
    wonder.map_x = site.CoordinateX;
    wonder.map_y = site.CoordinateY;
    // In the home kingdom this finds the wonder just made and changes nothing. Elsewhere it gives
    // a kingdom that is raised later the same phase and end times as home.
    if (const auto* atHome = call.Find<db::MiniWonder>(HomeKingdom, site.InternalId)) {
      wonder.state = atHome->state;
      wonder.state_change_time = atHome->state_change_time;
      wonder.protected_end_time = atHome->protected_end_time;
    }
  }
}

Tile AnyTileInZones(Call& call, int64_t kid, int64_t lowest, int64_t highest) {
  Tile tile{};
  // The zones are a preference, not a promise: after 200 misses the last tile drawn is returned,
  // whatever its zone.
  for (int tries = 0; tries < 200; ++tries) {
    tile = {kid, call.Random(MapSide), call.Random(MapSide)};
    if (ResourceZoneOf(tile) >= lowest && ResourceZoneOf(tile) <= highest) {
      break;
    }
  }
  return tile;
}

}  // namespace

std::optional<Tile> RaiseSuperMine(Call& call, int64_t kid, int64_t kindId, std::optional<Tile> wish) {
  const auto& kind = Row<table::SuperMineRefresh>(kindId);
  // The search goes outwards from the tile, so the mine may end up beside the wish or just outside
  // its zones.
  const auto site = FreeSiteNear(
      call, wish ? *wish : AnyTileInZones(call, kid, kind.BlockLevelMin, kind.BlockLevelMax), SuperMineSide);
  // Nothing has been added by then, so a failed search leaves the map as it was.
  if (!site) {
    return {};
  }
  db::KingdomMap& thing = PutOnMap(call, *site, tile_type::SuperMine, SuperMineSide);
  thing.resource_id = kind.InternalId;
  thing.resource_level = kind.Level;
  // The key is the site that was found, not the one wished for, so that it matches the tile.
  db::SuperMine& mine = call.Make<db::SuperMine>(kid, site->x, site->y);
  mine.building_id = kind.InternalId;
  mine.start_idle_time = call.Now();
  mine.remain_idle_time = kind.InitTime;
  mine.remain_gather_time = kind.GatherTime;
  return site;
}

void RaiseLandmarks(Call& call, int64_t kid) {
  const auto& throne = Rows<table::ThroneSite>().front();
  // The first row alone will do, as all landmarks are raised in one go. FillBlock calls this for
  // each new block, and from the second time on it ends here.
  if (call.Find<db::KingdomMap>(kid, throne.X, throne.Y)) {
    return;
  }
  // These three put their things down without asking for room. Super mines or monsters placed
  // earlier could end up beneath them.
  RaiseThrone(call, kid);
  RaiseTradePosts(call, kid);
  RaiseMiniWonders(call, kid);
  for (const auto& kind : Rows<table::SuperMineRefresh>()) {
    // A mine that finds no site is skipped, so there may be fewer than Quantity.
    for (int64_t i = 0; i < kind.Quantity; ++i) {
      RaiseSuperMine(call, kid, kind.InternalId);
    }
  }
}

}  // namespace server
