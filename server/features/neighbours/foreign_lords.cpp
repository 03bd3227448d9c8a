// Life in the other kingdoms. A few of their lords are there from the start: the boards of all kingdoms name
// them, and anybody can visit them. All others come when the first player settles in their kingdom.
#include "server/db/peopled_kingdom.h"
#include "server/features/activity/mini_wonders.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/territory.h"
#include "server/features/economy/goods.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/throne/throne.h"
#include "server/op/alliance.h"
#include "server/op/kingdom_war.h"
#include "server/op/neighbour.h"
#include "server/table/kingdom_alliance.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

// Fills the kingdoms beyond the home one in two steps. A new world gets four lords and two
// alliances abroad, without a PeopledKingdom row, so those kingdoms still count as unpeopled.
// PeopleKingdom later makes that row, adds lords up to the number here, founds the alliances of
// the table that are still absent, and then sets up territories, the past war and its king. Its
// order matters, since each step builds on lords or alliances of the one before.
constexpr size_t LordsOfKingdom = 8;
constexpr size_t FirstMembers = 3;  // of an alliance

/// Gives the alliance's id.
int64_t FoundAbroad(Call leader, const table::KingdomAlliance& first) {
  // Pays beforehand for the creation, which runs as the ordinary operation of a player.
  Grant(leader, DiamondId(), WholeConstant("alliance_create_diamond_cost"));
  leader.Run(op::AllianceCreateAlliance{.name = first.Name, .public_message = first.Motto});
  db::Alliance& alliance = leader.Edit<db::Alliance>(AllianceOf(leader));
  alliance.acronym = first.Tag;
  // The flag takes the low 16 bits and the pattern those above: flag 5 with pattern 2 gives 2 *
  // 65536 + 5 = 131077. A flag must stay below 65536.
  alliance.symbol_code = first.Flag | first.Pattern << 16;
  return alliance.alliance_id;
}

void PeopleOtherKingdoms(Call& call) {
  constexpr int64_t Lyonesse = 2, Benwick = 4;
  Call singer = call.As(AddNeighbour(call, Account::Seasoned, Lyonesse));
  Call fisher = call.As(AddNeighbour(call, Account::Young, Lyonesse));
  Call guard = call.As(AddNeighbour(call, Account::Young, Benwick));
  // Joins no alliance, so FoundAlliances can still choose this lord.
  AddNeighbour(call, Account::Young, Benwick);
  Admit(fisher, FoundAbroad(singer, Row<table::KingdomAlliance>("sunken_bells")));
  FoundAbroad(guard, Row<table::KingdomAlliance>("lake_guard"));
  AddTroops(singer, {{IdOf<table::UnitStats>("infantry_t5"), 2500}});
  AddTroops(guard, {{IdOf<table::UnitStats>("infantry_t3"), 4000}});
}

const OnNewWorld peopleOtherKingdoms(&PeopleOtherKingdoms);

/// Some lords stay free, to be invited.
void FoundAlliances(Call& call, int64_t kid) {
  std::vector<int64_t> free = Neighbours(call, kid);
  std::erase_if(free, [&call](int64_t uid) {
    Call lord = call.As(uid);
    return AllianceOf(lord) != 0;
  });
  // Each alliance takes the next three lords from this list, and nothing checks for its end. The
  // table may thus name at most a third as many new alliances for a kingdom as it has free lords:
  // eight are enough for two, and leave two lords free.
  auto next = free.begin();
  for (const auto& first : Rows<table::KingdomAlliance>()) {
    if (first.Kid != kid || std::ranges::count(AlliancesIn(call, kid), first.Name, &db::Alliance::name) > 0) {
      continue;
    }
    const int64_t alliance = FoundAbroad(call.As(*next++), first);
    // Starts at 1, as the founder is the first member.
    for (size_t members = 1; members < FirstMembers; ++members) {
      Call member = call.As(*next++);
      Admit(member, alliance);
    }
  }
}

}  // namespace

void PeopleKingdom(Call& call, int64_t kid) {
  // Makes a second call for the same kingdom harmless, so each new settler may trigger it.
  if (call.Find<db::PeopledKingdom>(kid)) {
    return;
  }
  call.Make<db::PeopledKingdom>(kid);
  RaiseLandmarks(call, kid);
  // Lords from the start of the world count too: a kingdom that has two gets six more.
  while (Neighbours(call, kid).size() < LordsOfKingdom) {
    LiveALife(call, AddNeighbour(call, Account::Young, kid));
  }
  FoundAlliances(call, kid);
  ClaimFirstTerritories(call, kid);
  // Needs an alliance in the kingdom, so it must come after FoundAlliances, and the table needs a
  // row for each kingdom that can be peopled.
  Call king = call.As(AlliancesIn(call, kid).front()->alliance_creator_id);
  RememberWar(call, kid, king.uid);
  king.Run(op::KingdomWarSetAnnouncement{.announcement = "There is land for everybody. Mind the monsters."});
  RememberOwners(call, kid);
  Intend(call, king.uid, Minute, op::NeighbourSay{.text = "A new banner in the valley! Welcome, neighbour."});
}

}  // namespace server
