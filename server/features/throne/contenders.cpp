// Neighbours want the throne. The strongest of their alliances occupies it as soon as the fights begin, and
// when players take it, they are stormed by whoever still has an army. They also seize super mines.
#include <algorithm>

#include "server/db/beast.h"
#include "server/db/city_ext.h"
#include "server/db/rally.h"
#include "server/db/super_mine.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/battle/battle_sections.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/march/marches.h"
#include "server/features/military/troops.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/throne/throne.h"
#include "server/op/neighbour.h"
#include "server/op/rally.h"
#include "server/table/unit_stats.h"

namespace server {
namespace {

/// The best soldiers who are at home, as many as march together.
Amounts BestTroops(Call& lord, int64_t beast = 0) {
  const Amounts& atHome = lord.Get<db::CityExt>(lord.uid).city_troop;
  std::vector<int64_t> kinds;
  for (const auto& [unit, count] : atHome) {
    kinds.push_back(unit);
  }
  std::ranges::stable_sort(kinds, std::greater(),
                           [](int64_t unit) { return Row<table::UnitStats>(unit).BattlePower; });
  Amounts troops;
  for (int64_t room = MarchCapacity(lord, beast); const int64_t unit : kinds) {
    if (const int64_t count = std::min(room, atHome.Get(unit)); count > 0) {
      troops[unit] = count;
      room -= count;
    }
  }
  return troops;
}

int64_t ReadyBeast(Call& lord) {
  const auto beasts = lord.All<db::Beast>(lord.uid);
  const auto ready = std::ranges::find_if(beasts, [](const db::Beast* beast) {
    return beast->is_unlock == 1 && beast->march_id == 0 && beast->is_healing == 0 && beast->is_defend == 0 &&
           beast->stamina > 0;
  });
  return ready == beasts.end() ? 0 : (*ready)->i_beast;
}

bool HasPlayers(Call& call, int64_t alliance) {
  return std::ranges::any_of(MembersOf(call, alliance), [&](int64_t uid) { return !IsNeighbour(call, uid); });
}

/// Of the alliances without players, the leader who can send the strongest march; 0 for none.
int64_t StrongestRival(Call& call, int64_t kid) {
  int64_t strongest = 0;
  int64_t power = 0;
  for (const db::Alliance* alliance : AlliancesIn(call, kid)) {
    Call leader = call.As(alliance->alliance_creator_id);
    if (const int64_t own = PowerOf(BestTroops(leader));
        own > power && !HasPlayers(call, alliance->alliance_id)) {
      strongest = leader.uid;
      power = own;
    }
  }
  return strongest;
}

/// He goes to war with nearly as many soldiers as the mightiest lord of his kingdom has.
void Arm(Call& rival) {
  constexpr int64_t Percent = 90;
  const int64_t kid = KingdomOf(rival);
  Amounts mightiest;
  for (const db::UserInfo* lord : rival.All<db::UserInfo>()) {
    const auto* city = lord->kid == kid ? rival.Find<db::CityExt>(lord->uid) : nullptr;
    if (city != nullptr && PowerOf(city->total_troop) > PowerOf(mightiest)) {
      mightiest = city->total_troop;
    }
  }
  Amounts recruits;
  for (const auto& [unit, count] : mightiest) {
    const int64_t lacking = count * Percent / 100 - rival.Get<db::CityExt>(rival.uid).city_troop.Get(unit);
    if (lacking > 0) {
      recruits[unit] = lacking;
    }
  }
  AddTroops(rival, recruits);
}

/// Whoever is at home in the leader's alliance follows him.
template <class MakeOrder>
void CallToArms(Call& leader, const MakeOrder& orderFor) {
  for (int64_t seconds = 0; const int64_t uid : MembersOf(leader, AllianceOf(leader))) {
    if (uid != leader.uid) {
      Call ally = leader.As(uid);
      Intend(leader, uid, seconds += 20, orderFor(BestTroops(ally)));
    }
  }
}

/// The strongest rival calls a rally, and his allies join it.
void RallyAgainst(Call& neighbour, const Tile& target) {
  Call rival = neighbour.As(StrongestRival(neighbour, target.kid));
  Require(rival.uid != 0, refusal::NotFound);
  const int64_t beast = ReadyBeast(rival);
  rival.Run(op::RallyStartRally{.x = target.x,
                                .y = target.y,
                                .rally_time = WholeConstant("rally_time_seconds_1"),
                                .troops = BestTroops(rival, beast),
                                .i_beast = beast,
                                .confirm = true});
  const int64_t rally = rival.All<db::Rally>(target.kid, AllianceOf(rival)).back()->rally_id;
  CallToArms(rival, [rally](const Amounts& troops) {
    return op::RallyJoinRally{.rally_id = rally, .troops = troops};
  });
}

/// Players are driven out, and a throne that its last holder has left doesn't stay empty.
void StormThrone(Call& neighbour) {
  const auto& throne = neighbour.Get<db::Wonder>(KingdomOf(neighbour));
  Require(throne.state == ThroneState::fighting, refusal::NotReady);
  if (throne.owner_alliance_id == 0) {
    CallRivalsToThrone(neighbour, throne.kid);
  } else if (HasPlayers(neighbour, throne.owner_alliance_id)) {
    RallyAgainst(neighbour, {throne.kid, throne.map_x, throne.map_y});
  }
}

/// An alliance holds one super mine, and the last free one is left to the players.
void SeizeMine(Call& neighbour) {
  auto mines = neighbour.All<db::SuperMine>(KingdomOf(neighbour));
  std::erase_if(mines, [](const db::SuperMine* mine) { return mine->owner_alliance_id != 0; });
  Require(mines.size() > 1, refusal::NotFound);
  const auto& mine = *mines[static_cast<size_t>(neighbour.Random(std::ssize(mines)))];
  RallyAgainst(neighbour, {mine.kid, mine.map_x, mine.map_y});
}

const Habit stormThrone("storm_throne", Hour, &StormThrone);
const Habit seizeMine("seize_super_mine", 3 * Hour, &SeizeMine);

}  // namespace

void CallRivalsToThrone(Call& call, int64_t kid) {
  if (const int64_t rival = StrongestRival(call, kid); rival != 0) {
    Intend(call, rival, 1, op::NeighbourOccupyThrone{});
  }
}

/// The leader seizes the throne, and his allies join him.
OPERATION(Neighbour, OccupyThrone) {
  Require(IsNeighbour(call, call.uid), refusal::NotAllowed);
  const auto& throne = call.Get<db::Wonder>(KingdomOf(call));
  const bool isFirst = throne.owner_alliance_id == 0;
  if (isFirst) {
    Arm(call);
    CallToArms(call, [](const Amounts&) { return op::NeighbourOccupyThrone{}; });
  }
  const int64_t beast = ReadyBeast(call);
  db::March& march =
      Dispatch(call, {.type = isFirst ? MarchType::attack : MarchType::reinforce,
                      .subType = isFirst ? MarchSubType::wonder_attack : MarchSubType::wonder_reinforce,
                      .goal = {throne.kid, throne.map_x, throne.map_y},
                      .troops = BestTroops(call, beast),
                      .beast = beast});
  march.end_time = call.Now() + 1;  // his troops have waited before the gates
}

}  // namespace server
