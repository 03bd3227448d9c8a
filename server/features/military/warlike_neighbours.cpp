// Neighbours in war: allies join a player's rallies and call their own, enemies scout, attack and rally.
#include "server/features/military/warlike_neighbours.h"

#include "server/db/city_ext.h"
#include "server/db/gve_camp.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/march/peace_shield.h"
#include "server/features/march/reinforcement.h"
#include "server/features/military/rallies.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/march.h"
#include "server/op/rally.h"

namespace server {
namespace {

// Has neighbours deal with players through the same march and rally orders that operations take.
// Two habits act from a neighbour's side: one attacks, scouts or reinforces, the other calls a
// rally against a camp. Two triggers start from somebody else's act: a called rally draws in
// allies, and a login may have an ally call a rally. Orders are either run at once or left with
// Intend for some seconds later.
constexpr int64_t SoldiersSent = 150;  // of each kind
// Both PlayersInReach and IsSpared use this: a city of level 10 qualifies, one of level 9 doesn't.
// Through PlayersInReach it also keeps reinforcements from smaller cities of allies.
constexpr int64_t LowestCityAttacked = 10;

/// Two allies come, one after the other. They leave half of the room to friends.
void JoinAllies(Call& call, const Deed& called) {
  constexpr int64_t MostAllies = 2, SecondsBetween = 20;
  const auto* rally = call.Find<db::Rally>(HomeOf(call).kid, AllianceOf(call), called.subject);
  // The rally may be gone by now. One that a neighbour has called draws no allies here, so
  // neighbours don't fill up each other's rallies.
  if (rally == nullptr || IsNeighbour(call, call.uid)) {
    return;
  }
  // What is left after the troops of all its marches, the leader's included.
  int64_t room = RallyCapacity(call, *rally);
  for (const db::March* march : MarchesOf(call, *rally)) {
    room -= Sum(march->troops);
  }
  int64_t allies = 0;
  for (const int64_t uid : MembersOf(call, AllianceOf(call))) {
    if (Call ally = call.As(uid); allies < MostAllies && CanFollow(ally)) {
      // The first ally is due after 20 seconds, the second after 40. With room for 1000, half is
      // 500, and each may bring up to 250; since the share is already divided by two, room needn't
      // be lowered after the first.
      Intend(call, uid, ++allies * SecondsBetween,
             op::RallyJoinRally{.rally_id = called.subject,
                                .troops = SomeTroops(ally, SoldiersSent, room / 2 / MostAllies)});
    }
  }
}

// Reach means the same kingdom, not a distance. Neighbours themselves and users without a city are
// passed over, and areAllies chooses which side is returned.
std::vector<int64_t> PlayersInReach(Call& neighbour, bool areAllies) {
  std::vector<int64_t> uids;
  for (const db::UserInfo* user : neighbour.All<db::UserInfo>()) {
    const auto* city = neighbour.Find<db::City>(user->uid);
    if (!IsNeighbour(neighbour, user->uid) && city != nullptr && city->kid == HomeOf(neighbour).kid &&
        city->level >= LowestCityAttacked && IsAlly(neighbour, user->uid) == areAllies) {
      uids.push_back(user->uid);
    }
  }
  return uids;
}

/// A march of its own: if one player's city refuses it, the others still get theirs.
void SendTo(Call& neighbour, int64_t uid, const char* type, const Amounts& troops = {}) {
  Call player = neighbour.As(uid);
  const Tile city = HomeOf(player);
  Intend(neighbour, neighbour.uid, 1,
         op::MarchStartMarch{.x = city.x, .y = city.y, .troops = troops, .type = type});
}

void MeddleWithPlayers(Call& neighbour) {
  const Amounts troops = SomeTroops(neighbour, SoldiersSent);
  for (const int64_t uid : PlayersInReach(neighbour, false)) {
    // Drawn anew for each player: 0 means an attack, 1 a scout, and anything else leaves him
    // alone. If a 0 meets a spared player, nothing is sent, not even a scout.
    const int64_t mood = neighbour.Random(3);
    if (mood == 0 && !IsSpared(neighbour, uid, Sum(troops))) {
      SendTo(neighbour, uid, "attack", troops);
    } else if (mood == 1) {
      SendTo(neighbour, uid, "scout");
    }
  }
  for (const int64_t uid : PlayersInReach(neighbour, true)) {
    Call host = neighbour.As(uid);
    // With 700 free of 1000, up to 200 may be sent. With 400 free the result is -100, and nobody
    // goes.
    const int64_t room = RoomInEmbassy(host) - EmbassyCapacity(host) / 2;  // friends may want to come, too
    if (room > 0) {
      SendTo(neighbour, uid, "reinforce", SomeTroops(neighbour, SoldiersSent, room));
    }
  }
}

/// The first leader whom no rally of the neighbour's alliance is already after.
std::optional<int64_t> FreeBossOf(Call& neighbour, const db::GveCamp& camp) {
  const auto rallies = neighbour.All<db::Rally>(camp.kid, AllianceOf(neighbour));
  for (const auto& [index, boss] : camp.boss) {
    // Position and index must both match, because the leaders of another camp may have the same
    // indexes.
    if (std::ranges::none_of(rallies, [&, index = index](const db::Rally* rally) {
          return rally->map_x == camp.map_x && rally->map_y == camp.map_y && rally->boss_index == index;
        })) {
      return index;
    }
  }
  return {};
}

/// Against a camp near his city, if there is one.
std::optional<op::RallyStartGveRally> PlanOfRally(Call& neighbour) {
  for (const db::KingdomMap* thing : ThingsAround(neighbour, HomeOf(neighbour), 20)) {
    // Stays null for other things, and for a camp's tile without a row of its own; both are
    // skipped. The first camp with a free leader is taken, in the order in which ThingsAround
    // lists them.
    const auto* camp = thing->resource_type == tile_type::GveCamp
                           ? neighbour.Find<db::GveCamp>(thing->kid, thing->map_x, thing->map_y)
                           : nullptr;
    if (const auto boss = camp ? FreeBossOf(neighbour, *camp) : std::nullopt) {
      return op::RallyStartGveRally{.x = camp->map_x,
                                    .y = camp->map_y,
                                    .rally_time = WholeConstant("rally_time_seconds_2"),
                                    .troops = SomeTroops(neighbour, SoldiersSent),
                                    .boss_index = *boss};
    }
  }
  return {};
}

void CallOwnRally(Call& neighbour) {
  // Without a camp or a free leader nothing happens until the habit's next turn.
  if (const auto plan = PlanOfRally(neighbour)) {
    neighbour.Run(*plan);
  }
}

/// Whoever comes back soon finds a rally that he can join.
void InviteToRally(Call& call) {
  const int64_t alliance = AllianceOf(call);
  // One rally of the alliance in this kingdom is enough to call no other, whoever leads it and
  // however full it is.
  if (alliance == 0 || !call.All<db::Rally>(HomeOf(call).kid, alliance).empty()) {
    return;
  }
  for (const int64_t uid : MembersOf(call, alliance)) {
    Call ally = call.As(uid);
    // The camp is sought around the ally's city, not the player's. The first member who can follow
    // and finds a camp gets the order, and the search ends there, so a login brings one rally at
    // most.
    if (const auto plan = CanFollow(ally) ? PlanOfRally(ally) : std::nullopt) {
      return Intend(call, uid, 15, *plan);
    }
  }
}

const OnDeed joinAllies(deed::CalledRally, &JoinAllies);
const OnLogin inviteToRally(&InviteToRally);
const Habit meddleWithPlayers("meddle_with_players", 10 * Minute, &MeddleWithPlayers);
const Habit callOwnRally("call_rally", 8 * Minute, &CallOwnRally);

}  // namespace

// Besides shielded and small cities, weakly held ones are spared: against 300 attackers a garrison
// of 599 is left alone, while one of 600 may be attacked. Only the owner's troops at home are
// counted, not reinforcements or those on a march.
bool IsSpared(Call& call, int64_t uid, int64_t attackers) {
  constexpr int64_t Advantage = 2;
  return HasPeaceShield(call, uid) || call.Get<db::City>(uid).level < LowestCityAttacked ||
         Sum(call.Get<db::CityExt>(uid).city_troop) < Advantage * attackers;
}

}  // namespace server
