// The land that the neighbours' alliances hold when the first player comes, and who sees their buildings.
#include "server/db/alliance.h"
#include "server/db/alliance_fortress.h"
#include "server/db/alliance_hospital.h"
#include "server/db/alliance_portal.h"
#include "server/db/mini_wonder.h"
#include "server/features/kingdom/map.h"
#include "server/features/neighbours/neighbours.h"
#include "server/table/alliance_buildings.h"
#include "server/table/block_tile.h"

namespace server {
namespace {

/// Tiles from the first player's city to each alliance's fortress. Their zones don't touch.
constexpr std::pair<int64_t, int64_t> Seats[] = {{15, -15}, {-17, 17}, {-22, -22}, {36, 12}};

int64_t SideOf(const table::AllianceBuildings& kind) {
  return Row<table::BlockTile>(kind.KingdomBuildingInfo).Radius;
}

/// A square around the building, without its four corner tiles: a number for each row, a bit for each column.
Json ZoneOf(const table::AllianceBuildings& kind) {
  const int64_t length = 2 * kind.EffectiveArea + SideOf(kind);
  const int64_t whole = (int64_t{1} << length) - 1;
  Json rows = Json::Array();
  for (int64_t row = 0; row < length; ++row) {
    rows.Add(row == 0 || row == length - 1 ? whole >> 2 << 1 : whole);
  }
  return Json::Object({{"area", std::move(rows)}});
}

/// Puts a finished building near that tile; without room it is left out.
template <class Building>
Building* Erect(Call& call, const db::Alliance& alliance, const char* id, int64_t type, const Tile& wish) {
  const auto& kind = Row<table::AllianceBuildings>(id);
  const std::optional<Tile> site = FreeSiteNear(call, wish, SideOf(kind));
  if (!site) {
    return nullptr;
  }
  db::KingdomMap& thing = PutOnMap(call, *site, type, SideOf(kind));
  thing.alliance_id = alliance.alliance_id;
  thing.resource_id = kind.InternalId;
  Building building{.alliance_id = alliance.alliance_id,
                    .i_alliance_building = kind.InternalId,
                    .kid = site->kid,
                    .map_x = site->x,
                    .map_y = site->y,
                    .durability = kind.MaxDurability,
                    .state = Building::EnumState::complete};
  if constexpr (std::is_same_v<Building, db::AllianceFortress>) {
    building.zone_border = ZoneOf(kind);
  }
  return &call.Add(std::move(building));
}

void ClaimLand(Call& call, const db::Alliance& alliance, const Tile& seat) {
  const auto beside = [&seat](int64_t dx, int64_t dy) { return Tile{seat.kid, seat.x + dx, seat.y + dy}; };
  Erect<db::AllianceFortress>(call, alliance, "alliance_fortress", tile_type::AllianceFortress, seat);
  Erect<db::AllianceFortress>(call, alliance, "alliance_tower_1", tile_type::AllianceTower, beside(10, 0));
  Erect<db::AlliancePortal>(call, alliance, "alliance_portal_1", tile_type::AlliancePortal, beside(-3, 2));
  Erect<db::AllianceHospital>(call, alliance, "alliance_hospital_1", tile_type::AllianceHospital,
                              beside(3, -2));
}

void WinMiniWonder(Call& call, const db::Alliance& alliance, db::MiniWonder& wonder) {
  wonder.state = db::MiniWonder::EnumState::protecte;
  wonder.win_alliance_id = alliance.alliance_id;
  wonder.win_uid = alliance.alliance_creator_id;
  wonder.protected_end_time = wonder.state_change_time = call.Today() + 7 * Day;
}

/// By then all of the neighbours' alliances have been founded.
void ClaimFirstTerritories(Call& call, Account) {
  if (IsNeighbour(call, call.uid) || !call.All<db::AllianceFortress>().empty()) {
    return;
  }
  const auto wonders = call.All<db::MiniWonder>(HomeKingdom);
  size_t count = 0;
  for (const db::Alliance* alliance : call.All<db::Alliance>()) {
    if (count < std::size(Seats)) {
      const auto [dx, dy] = Seats[count];
      ClaimLand(call, *alliance, {HomeKingdom, FirstPlayersSite.x + dx, FirstPlayersSite.y + dy});
      WinMiniWonder(call, *alliance, call.Edit(*wonders.at(count++)));
    }
  }
}

/// Whoever sees a part of the building's zone.
template <class Building>
void ShareWithPassersBy(const Building& building, Sharing& sharing) {
  const auto& kind = Row<table::AllianceBuildings>(building.i_alliance_building);
  for (const int64_t dx : {-kind.EffectiveArea, kind.EffectiveArea + SideOf(kind) - 1}) {
    for (const int64_t dy : {-kind.EffectiveArea, kind.EffectiveArea + SideOf(kind) - 1}) {
      if (const Tile corner{building.kid, building.map_x + dx, building.map_y + dy}; IsOnMap(corner)) {
        sharing.With(ViewersOf(corner));
      }
    }
  }
  sharing.Bring<db::Alliance>(building.alliance_id);
}

const OnNewPlayer claimFirstTerritories(&ClaimFirstTerritories, OnNewPlayer::Stage::Last);
const Shared<db::AllianceFortress> fortressViewers(&ShareWithPassersBy<db::AllianceFortress>);
const Shared<db::AlliancePortal> portalViewers(&ShareWithPassersBy<db::AlliancePortal>);
const Shared<db::AllianceHospital> hospitalViewers(&ShareWithPassersBy<db::AllianceHospital>);

}  // namespace
}  // namespace server
