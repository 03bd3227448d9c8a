// A few lords of other kingdoms, whom the boards of all kingdoms name and anybody can visit.
#include "server/db/neighbour.h"
#include "server/features/alliance/alliances.h"
#include "server/features/economy/goods.h"
#include "server/features/kingdom/cities.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

constexpr int64_t RoomForCity = 4;  // its side, with bare ground all round

int64_t SettleAbroad(Call& call, int64_t kid, Account account) {
  Call lord = call.As(AddNeighbour(call, account));
  lord.Own<db::Neighbour>().is_abroad = true;
  const auto site = FreeSiteNear(call, {kid, FirstPlayersSite.x, FirstPlayersSite.y}, RoomForCity);
  Require(site.has_value(), "The kingdom has no room for a city.");
  MoveCity(lord, {kid, site->x + 1, site->y + 1});
  return lord.uid;
}

void FoundAbroad(Call leader, const char* name, const char* tag, int64_t symbol) {
  Grant(leader, DiamondId(), WholeConstant("alliance_create_diamond_cost"));
  leader.Run(op::AllianceCreateAlliance{.name = name, .public_message = "We greet all kingdoms."});
  db::Alliance& alliance = leader.Edit<db::Alliance>(AllianceOf(leader));
  alliance.acronym = tag;
  alliance.symbol_code = symbol;
}

void PeopleOtherKingdoms(Call& call) {
  constexpr int64_t Lyonesse = 2, Benwick = 4;
  Call singer = call.As(SettleAbroad(call, Lyonesse, Account::Seasoned));
  Call fisher = call.As(SettleAbroad(call, Lyonesse, Account::Young));
  Call guard = call.As(SettleAbroad(call, Benwick, Account::Young));
  SettleAbroad(call, Benwick, Account::Young);
  FoundAbroad(singer, "Sunken Bells", "BEL", 1 | 3 << 16);
  Admit(fisher, AllianceOf(singer));
  FoundAbroad(guard, "Lake Guard", "LAK", 2 | 7 << 16);
  AddTroops(singer, {{IdOf<table::UnitStats>("infantry_t5"), 2500}});
  AddTroops(guard, {{IdOf<table::UnitStats>("infantry_t3"), 4000}});
}

const OnNewWorld peopleOtherKingdoms(&PeopleOtherKingdoms);

}  // namespace
}  // namespace server
