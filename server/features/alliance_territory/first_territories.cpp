// The land that the neighbours' alliances hold when the first player comes, and who sees their buildings.
#include "server/db/alliance.h"
#include "server/db/alliance_fortress.h"
#include "server/db/alliance_hospital.h"
#include "server/db/alliance_portal.h"
#include "server/db/march.h"
#include "server/db/super_mine.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/territory.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/march.h"
#include "server/table/super_mine_refresh.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

/// Tiles from the first player's city to each alliance's fortress. Their zones don't touch.
constexpr std::pair<int64_t, int64_t> Seats[] = {{15, -15}, {-17, 17}, {-22, -22}, {36, 12}};

/// Near that tile; without room it is left out.
void Erect(Call& call, const db::Alliance& alliance, const char* id, const Tile& wish) {
  const auto& kind = Row<table::AllianceBuildings>(id);
  if (const std::optional<Tile> site = FreeSiteNear(call, wish, SideOf(kind))) {
    RaiseBuilding(call, alliance.alliance_id, kind, *site, true);
  }
}

void ClaimLand(Call& call, const db::Alliance& alliance, size_t seat) {
  const auto [dx, dy] = Seats[seat];
  const Tile middle{alliance.kid, FirstPlayersSite.x + dx, FirstPlayersSite.y + dy};
  const auto beside = [&middle](int64_t x, int64_t y) {
    return Tile{middle.kid, middle.x + x, middle.y + y};
  };
  Erect(call, alliance, "alliance_fortress", middle);
  Erect(call, alliance, "alliance_tower_1", beside(10, 0));
  Erect(call, alliance, "alliance_portal_1", beside(-3, 2));
  Erect(call, alliance, "alliance_hospital_1", beside(3, -2));
}

/// He is there as soon as the world's clock ticks.
void PostGuard(Call guard, const Tile& mine) {
  guard.Run(op::MarchStartMarch{.x = mine.x,
                                .y = mine.y,
                                .troops = {{IdOf<table::UnitStats>("infantry_t1"), 200}},
                                .type = "reinforce"});
  for (const db::March* march : guard.All<db::March>()) {
    if (march->uid == guard.uid) {
      guard.Edit(*march).end_time = guard.Now();
    }
  }
}

/// One waits within sight of the first player's city. Another one is held, and guarded, by rivals.
void OpenFirstMines(Call& call, int64_t kid, const std::vector<const db::Alliance*>& alliances) {
  const auto near = [kid](int64_t dx, int64_t dy) {
    return Tile{kid, FirstPlayersSite.x + dx, FirstPlayersSite.y + dy};
  };
  RaiseSuperMine(call, kid, IdOf<table::SuperMineRefresh>("super_mine_1"), near(9, 5));
  const auto held = RaiseSuperMine(call, kid, IdOf<table::SuperMineRefresh>("super_mine_2"), near(-10, 4));
  if (held && alliances.size() > 1) {
    const db::Alliance& rival = *alliances[1];
    auto& mine = call.Edit<db::SuperMine>(held->kid, held->x, held->y);
    mine.owner_alliance_id = rival.alliance_id;
    mine.owner_uid = rival.alliance_creator_id;
    mine.start_gather_time = call.Now();
    call.Edit<db::KingdomMap>(held->kid, held->x, held->y).alliance_id = rival.alliance_id;
    PostGuard(call.As(MembersOf(call, rival.alliance_id).back()), *held);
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

/// By then all of the neighbours' alliances have been founded.
const OnNewPlayer claimFirstTerritories(
    [](Call& call, Account) {
      if (!IsNeighbour(call, call.uid) && call.All<db::AllianceFortress>().empty()) {
        ClaimFirstTerritories(call, HomeKingdom);
      }
    },
    OnNewPlayer::Stage::Last);
const Shared<db::AllianceFortress> fortressViewers(&ShareWithPassersBy<db::AllianceFortress>);
const Shared<db::AlliancePortal> portalViewers(&ShareWithPassersBy<db::AlliancePortal>);
const Shared<db::AllianceHospital> hospitalViewers(&ShareWithPassersBy<db::AllianceHospital>);

}  // namespace

void ClaimFirstTerritories(Call& call, int64_t kid) {
  const auto alliances = AlliancesIn(call, kid);
  OpenFirstMines(call, kid, alliances);
  for (size_t seat = 0; seat < std::min(alliances.size(), std::size(Seats)); ++seat) {
    ClaimLand(call, *alliances[seat], seat);
  }
}

}  // namespace server
