/*
 * Puts alliance buildings on the map and tells which land an alliance owns. PlaceBuilding checks
 * title, level and site before RaiseBuilding writes two records that belong together: the thing on
 * the map and a row in the building's own table. Fortresses and towers share one table, and land
 * is worked out from that table alone. The first fortress is therefore the only kind that needs no
 * land of its own, and the others must stand on land won before. Leaders whom neighbours follow
 * get theirs through a habit that uses the same operation.
 */
#include "server/features/alliance_territory/territory.h"

#include "server/db/alliance_fortress.h"
#include "server/db/alliance_hospital.h"
#include "server/db/alliance_portal.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/neighbourly.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/march/marches.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_building.h"
#include "server/table/block_tile.h"

namespace server {
namespace {

/// The values of alliance_buildings.Type.
enum class BuildingType { Fortress, Tower, Portal, Hospital };

/// A square around the building, without its four corner tiles: a number for each row, a bit for each column.
Json ZoneOf(const table::AllianceBuildings& kind) {
  // An EffectiveArea of 3 around a side of 2 gives a length of 8. The length must stay below 63
  // for the bits to fit.
  const int64_t length = 2 * kind.EffectiveArea + SideOf(kind);
  const int64_t whole = (int64_t{1} << length) - 1;
  Json rows = Json::Array();
  for (int64_t row = 0; row < length; ++row) {
    // Shifting right by two and back by one clears the bits at both ends: 255 becomes 126 for a
    // length of 8. IsOwnLand leaves out the same corners, so the two must change together.
    rows.Add(row == 0 || row == length - 1 ? whole >> 2 << 1 : whole);
  }
  return Json::Object({{"area", std::move(rows)}});
}

template <class Building>
void AddBuilding(Call& call, int64_t allianceId, const table::AllianceBuildings& kind, const Tile& site,
                 bool isComplete) {
  constexpr bool isFortress = std::is_same_v<Building, db::AllianceFortress>;
  Building building{.alliance_id = allianceId,
                    .i_alliance_building = kind.InternalId,
                    .kid = site.kid,
                    .map_x = site.x,
                    .map_y = site.y,
                    .durability = isComplete ? kind.MaxDurability : kind.InitDurability,
                    .state = isComplete ? Building::EnumState::complete : Building::EnumState::un_complete,
                    .complete_time = isComplete ? call.Now() - 1 : 0};
  // Only the fortress table has to have these fields, since this branch isn't compiled for the
  // other types. A finished fortress starts as un_defend instead of complete.
  if constexpr (isFortress) {
    building.zone_border = ZoneOf(kind);
    building.state = isComplete ? Building::EnumState::un_defend : building.state;
  }
  call.Add(std::move(building));
}

// An alliance has one portal and one hospital, whatever their kind. Fortresses and towers are
// looked up by InternalId, so it can have several, but each kind once.
bool IsBuilt(Call& call, int64_t allianceId, const table::AllianceBuildings& kind) {
  switch (static_cast<BuildingType>(kind.Type)) {
    case BuildingType::Portal:
      return !call.All<db::AlliancePortal>(allianceId).empty();
    case BuildingType::Hospital:
      return !call.All<db::AllianceHospital>(allianceId).empty();
    default:
      return call.Find<db::AllianceFortress>(allianceId, kind.InternalId) != nullptr;
  }
}

// The site is the corner with the lowest coordinates: a side of 2 at 10, 20 covers 10 to 11 and 20
// to 21. All of these tiles are checked, not just the corner.
void RequireSite(Call& call, int64_t allianceId, const table::AllianceBuildings& kind, const Tile& site) {
  Require(IsFree(call, site, SideOf(kind)), "There is no room for it.");
  const bool isFirst = kind.Id == "alliance_fortress";
  for (int64_t x = site.x; x < site.x + SideOf(kind); ++x) {
    for (int64_t y = site.y; y < site.y + SideOf(kind); ++y) {
      Require(!IsBlackEarth({site.kid, x, y}), "Alliances can't build on black earth.");
      Require(isFirst || IsOwnLand(call, allianceId, {site.kid, x, y}),
              "Your alliance doesn't own that land.");
    }
  }
}

/// Where a player follows a neighbour, their alliance gets a headquarters near its leader's city.
void BuildHeadquarters(Call& neighbour) {
  const auto& kind = Row<table::AllianceBuildings>("alliance_fortress");
  for (const int64_t uid : LeadersOfPlayers(neighbour)) {
    Call leader = neighbour.As(uid);
    if (IsBuilt(leader, AllianceOf(leader), kind)) {
      continue;
    }
    const auto site = FreeSiteNear(leader, HomeOf(leader), SideOf(kind));
    // Without a site nothing is intended, and a later round tries again. Only one tile is looked
    // at here; RequireSite goes through the rest when the operation runs.
    if (site && !IsBlackEarth(*site)) {
      Intend(neighbour, uid, 1,
             op::AllianceBuildingPlaceBuilding{
                 .map_x = site->x, .map_y = site->y, .i_alliance_building = kind.InternalId});
    }
  }
}

const Habit buildHeadquarters("build_headquarters", 10 * Minute, &BuildHeadquarters);

}  // namespace

// Radius serves as the full length of a side, not as half of it.
int64_t SideOf(const table::AllianceBuildings& kind) {
  return Row<table::BlockTile>(kind.KingdomBuildingInfo).Radius;
}

void RaiseBuilding(Call& call, int64_t allianceId, const table::AllianceBuildings& kind, const Tile& site,
                   bool isComplete) {
  // Indexed by kind.Type, so the order must match BuildingType, and a new type needs an entry in
  // both.
  constexpr int64_t TileTypes[] = {tile_type::AllianceFortress, tile_type::AllianceTower,
                                   tile_type::AlliancePortal, tile_type::AllianceHospital};
  db::KingdomMap& thing = PutOnMap(call, site, TileTypes[kind.Type], SideOf(kind));
  thing.alliance_id = allianceId;
  thing.resource_id = kind.InternalId;
  switch (static_cast<BuildingType>(kind.Type)) {
    case BuildingType::Portal:
      return AddBuilding<db::AlliancePortal>(call, allianceId, kind, site, isComplete);
    case BuildingType::Hospital:
      return AddBuilding<db::AllianceHospital>(call, allianceId, kind, site, isComplete);
    default:
      return AddBuilding<db::AllianceFortress>(call, allianceId, kind, site, isComplete);
  }
}

// Moves the tile into the fortress's zone, where rows and columns run from 0 to last. For a
// fortress at x 100 with an EffectiveArea of 3 and a side of 2, last is 7 and columns 0 to 7 are x
// 97 to 104. The corner tiles don't count.
bool IsOwnLand(Call& call, int64_t allianceId, const Tile& tile) {
  return std::ranges::any_of(
      call.All<db::AllianceFortress>(allianceId), [&](const db::AllianceFortress* fortress) {
        const auto& kind = Row<table::AllianceBuildings>(fortress->i_alliance_building);
        const int64_t last = 2 * kind.EffectiveArea + SideOf(kind) - 1;
        const int64_t column = tile.x - fortress->map_x + kind.EffectiveArea;
        const int64_t row = tile.y - fortress->map_y + kind.EffectiveArea;
        const bool isCorner = (column == 0 || column == last) && (row == 0 || row == last);
        return fortress->kid == tile.kid && std::min(column, row) >= 0 && std::max(column, row) <= last &&
               !isCorner;
      });
}

OPERATION(AllianceBuilding, PlaceBuilding) {
  const auto& kind = Row<table::AllianceBuildings>(in.i_alliance_building);
  const bool isPortal = static_cast<BuildingType>(kind.Type) == BuildingType::Portal;
  const auto& alliance = RequireTitle(call, isPortal ? title::Duke : title::Lord);
  // The kingdom is the alliance's own; the player chooses only the coordinates.
  const Tile site{alliance.kid, in.map_x, in.map_y};
  Require(alliance.level >= kind.ReqAllianceLv, refusal::Locked);
  Require(!IsBuilt(call, alliance.alliance_id, kind), refusal::AlreadyDone);
  RequireSite(call, alliance.alliance_id, kind, site);
  // Raised unfinished: it starts with InitDurability and has no complete_time yet.
  RaiseBuilding(call, alliance.alliance_id, kind, site, false);
  WriteLog(call, alliance.alliance_id, LogCategory::Building, "building_place",
           {NameOf(call, call.uid), kind.InternalId}, PlaceInLog(site));
  CallNeighboursTo(call, site, "build", 2);
}

}  // namespace server
