// The radar: what is on its way to a player, as far as his watchtower sees it.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/ignored_attack.h"
#include "server/db/user_info.h"
#include "server/features/march/travel.h"
#include "server/features/military/findings.h"
#include "server/features/military/rallies.h"
#include "server/op/city.h"
#include "server/op/pvp.h"

namespace server {
namespace {

// Marches that are staying or on their way home don't count, nor do the player's own. A type that
// is absent from the list never shows on the radar.
bool IsComing(Call& call, const db::March& march) {
  static constexpr MarchType seen[] = {MarchType::attack, MarchType::scout,          MarchType::rally_attack,
                                       MarchType::trade,  MarchType::alliance_trade, MarchType::reinforce};
  return march.opp_uid == call.uid && march.uid != call.uid && march.state == MarchState::marching &&
         std::ranges::count(seen, march.type) > 0;
}

std::vector<const db::March*> MarchesTo(Call& call) {
  auto marches = call.All<db::March>(HomeOf(call).kid);
  std::erase_if(marches, [&](const db::March* march) { return !IsComing(call, *march); });
  return marches;
}

// A rally that has set out is left out because its rally_attack march is by then among MarchesTo.
// Otherwise the same attack would be listed twice.
std::vector<const db::Rally*> RalliesAgainst(Call& call) {
  auto rallies = call.All<db::Rally>(HomeOf(call).kid);
  std::erase_if(rallies, [&](const db::Rally* rally) {
    return rally->opp_uid != call.uid || rally->state == RallyState::marching ||
           rally->state == RallyState::done;
  });
  return rallies;
}

/// Rebels are no players: all that is known of them is their uid, which tells their wave.
Json EntryFor(Call& call, int64_t sender, int64_t entity) {
  // An empty row stands in for the missing player, so that the fields below can be read the same
  // way for both.
  static const db::UserInfo rebel;
  const auto* player = call.Find<db::UserInfo>(sender);
  const db::UserInfo& user = player ? *player : rebel;
  const auto* alliance = call.Find<db::Alliance>(user.alliance_id);
  // The entity is a march_id or a rally_id, depending on the caller. The same pair of sender and
  // entity is the key under which Ignore stores its mark.
  return Json::Object({{"uid", sender},
                       {"alliance_id", user.alliance_id},
                       {"name", user.name},
                       {"portrait", Json(user.portrait).AsInt()},
                       {"icon", user.icon},
                       {"acronym", alliance ? alliance->acronym : ""},
                       {"entity_id", entity},
                       {"end_time_show", InsightOf(call).arrivalTime ? 1 : 0},
                       {"mark_ignore", call.Find<db::IgnoredAttack>(call.uid, sender, entity) != nullptr}});
}

Json EntryOf(Call& call, const db::March& march) {
  Json entry = EntryFor(call, march.uid, march.march_id);
  AddWay(entry, march);
  return entry;
}

/// The march that a rally is to become. It arrives some time after the last troops have gathered.
db::March WayOf(Call& call, const db::Rally& rally) {
  // Speed and travel time are worked out for the leader, not for the player who looks at the
  // radar.
  Call leader = call.As(rally.uid);
  const Tile home = HomeOf(leader);
  Amounts troops;
  int64_t beast = 0;
  // Troops that are still walking to the leader count, too, so the estimate changes as members
  // join or leave. Of the beasts only the leader's counts, as in SetOut.
  for (const db::March* march : MarchesOf(call, rally)) {
    troops += march->troops;
    beast = march->uid == rally.uid ? march->i_beast : beast;
  }
  const int64_t way =
      TravelTime(leader, home, {rally.kid, rally.map_x, rally.map_y}, SpeedOf(leader, troops, beast, false));
  // The way starts when the rally was called and ends after gathering and travel: with time_end
  // 1000 and a travel time of 120 it ends at 1120. The row is only built for display and has no
  // march_id, which is why EntryOf passes the rally_id.
  return {.kid = rally.kid,
          .uid = rally.uid,
          .type = MarchType::rally,
          .sub_type = MarchSubType::rally,
          .start_x = home.x,
          .start_y = home.y,
          .end_x = rally.map_x,
          .end_y = rally.map_y,
          .start_time = rally.time_start,
          .end_time = rally.time_end + way};
}

Json EntryOf(Call& call, const db::Rally& rally) {
  Json entry = EntryFor(call, rally.uid, rally.rally_id);
  AddWay(entry, WayOf(call, rally));
  return entry;
}

// The row's existence is the whole mark: EntryFor merely asks whether it can be found.
void Ignore(Call& call, int64_t sender, int64_t entity) {
  call.Own<db::IgnoredAttack>(sender, entity);
}

/// What has arrived need not be remembered.
void ForgetOldAttacks(Call& call) {
  const auto marches = MarchesTo(call);
  const auto rallies = RalliesAgainst(call);
  // A mark stays as long as its entity is among the marches or the gathering rallies. When an
  // ignored rally sets out, it leaves the second list, and its attack comes under a march_id of
  // its own, so the player is alarmed anew.
  for (const db::IgnoredAttack* ignored : call.All<db::IgnoredAttack>(call.uid)) {
    if (std::ranges::find(marches, ignored->entity, &db::March::march_id) == marches.end() &&
        std::ranges::find(rallies, ignored->entity, &db::Rally::rally_id) == rallies.end()) {
      call.Remove(*ignored);
    }
  }
}

}  // namespace

// Old marks are cleared before the list is built. Rallies that still gather come first, then
// everything that is already walking.
OPERATION(Pvp, GetIncomingMarchList) {
  ForgetOldAttacks(call);
  call.payload = Json::Array();
  for (const db::Rally* rally : RalliesAgainst(call)) {
    call.payload.Add(EntryOf(call, *rally));
  }
  for (const db::March* march : MarchesTo(call)) {
    call.payload.Add(EntryOf(call, *march));
  }
}

OPERATION(Pvp, GetIncomingMarchDetail) {
  call.payload = Json::Array();
  if (in.type == "rally") {
    // RallyNumbered finds any rally in the player's kingdom, whoever it is aimed at, so the check
    // of opp_uid keeps him from reading about the rallies against others.
    const db::Rally& rally = RallyNumbered(call, in.entity_id);
    Require(rally.opp_uid == call.uid, refusal::NotAllowed);
    std::vector<SeenTroops> groups;
    // Each member becomes a group of his own, with his troops and beast, while the sender is the
    // leader, by way of the march from WayOf.
    for (const db::March* march : MarchesOf(call, rally)) {
      groups.push_back({march->uid, march->troops, march->i_beast});
    }
    call.payload.Add(SenderSection(call, WayOf(call, rally)));
    call.payload.Add(TroopsSection(call, groups));
    return;
  }
  // The client names sender and march, which together with the kingdom make up the key. The goal
  // has to be checked as well, or he could look into marches that don't concern him.
  const auto& march = call.Get<db::March>(HomeOf(call).kid, in.opp_uid, in.entity_id);
  Require(march.opp_uid == call.uid, refusal::NotAllowed);
  call.payload.Add(SenderSection(call, march));
  if (!march.resources.empty()) {
    call.payload.Add(LoadSection(march));
  }
  // Scouts and alliance trades get no section about troops. For the others each part is listed
  // under its own owner, so that a joint attack shows who takes part.
  if (march.type != MarchType::scout && march.type != MarchType::alliance_trade) {
    std::vector<SeenTroops> groups;
    for (const db::March* part : PartsOf(call, march)) {
      groups.push_back({part->uid, part->troops, part->i_beast});
    }
    call.payload.Add(TroopsSection(call, groups));
  }
}

/// Troops that have arrived or turned round meanwhile alarm him no more.
OPERATION(Pvp, IgnoreIncomingMarch) {
  const auto* march = call.Find<db::March>(HomeOf(call).kid, in.opp_uid, in.march_id);
  if (march && IsComing(call, *march)) {
    Ignore(call, in.opp_uid, in.march_id);
  }
  // The id goes back even if nothing was marked, so the client gets the same answer for a march
  // that is gone.
  call.payload.Set("entity_id", in.march_id);
}

/// Nor does a rally that has been called off.
OPERATION(Pvp, IgnoreIncomingRally) {
  const auto rallies = RalliesAgainst(call);
  const auto found = std::ranges::find(rallies, in.rally_id, &db::Rally::rally_id);
  if (found != rallies.end()) {
    // The mark is stored under the leader's uid from the rally itself, since EntryFor looks it up
    // by that one.
    Ignore(call, (*found)->uid, in.rally_id);
  }
  call.payload.Set("entity_id", in.rally_id);
}

// The answer is a plain list of ids, rallies before marches, without telling which is which.
OPERATION(Pvp, IgnoreAllIncomingMarch) {
  call.payload = Json::Array();
  for (const db::Rally* rally : RalliesAgainst(call)) {
    Ignore(call, rally->uid, rally->rally_id);
    call.payload.Add(rally->rally_id);
  }
  for (const db::March* march : MarchesTo(call)) {
    Ignore(call, march->uid, march->march_id);
    call.payload.Add(march->march_id);
  }
}

// The host turns away reinforcements before they reach him. The three checks tell apart troops
// that are gone or going home, marches that aren't reinforcements for him, and those that have
// already arrived.
OPERATION(Pvp, SendIncomingReinforceBack) {
  const auto* march = call.Find<db::March>(HomeOf(call).kid, in.opp_uid, in.march_id);
  Require(march && march->state != MarchState::goHome, "These troops are no longer on their way there.");
  Require(march->type == MarchType::reinforce && march->opp_uid == call.uid, refusal::NotFound);
  Require(!IsStaying(*march), "These troops have arrived already.");
  SendBack(call, *march);
  call.payload.Set("march_id", in.march_id);
}

}  // namespace server
