// Neighbours greet, invite, apply and ask for help.
#include "server/features/alliance/neighbourly.h"

#include "server/db/alliance_invite_apply.h"
#include "server/db/alliance_refusal.h"
#include "server/db/city.h"
#include "server/db/neighbour.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/buildings/buildings.h"
#include "server/features/chat/chat.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance.h"
#include "server/record/construction_trace.h"
#include "server/world/transaction.h"

namespace server {
namespace {

/// In the kingdom of the call's player.
std::vector<int64_t> RealPlayers(Call& call) {
  std::vector<int64_t> uids;
  for (const db::UserInfo* user : call.All<db::UserInfo>()) {
    if (!IsNeighbour(call, user->uid) && user->kid == KingdomOf(call)) {
      uids.push_back(user->uid);
    }
  }
  return uids;
}

/// The members who are neighbours and online.
std::vector<int64_t> WakefulNeighbours(Call& call, int64_t allianceId) {
  // This is a list of uids of our own, so erasing from it leaves the roster alone.
  std::vector<int64_t> uids = MembersOf(call, allianceId);
  std::erase_if(uids, [&](int64_t uid) { return !IsNeighbour(call, uid) || !IsOnline(call, uid); });
  return uids;
}

/// Only officers can take the place of a leader who has gone. Where no player is one who still comes, whoever
/// joins or comes back is made one.
void AppointHeir(Call& call) {
  const auto* alliance = call.Find<db::Alliance>(AllianceOf(call));
  // The null test has to stay first, as IsLeaderAbsent needs the alliance.
  if (alliance == nullptr || IsNeighbour(call, call.uid) || !IsLeaderAbsent(call, *alliance)) {
    return;
  }
  const auto members = call.All<db::AllianceRoster>(alliance->alliance_id);
  // An heir is a player, not a neighbour, who holds at least the rank of Duke and still comes.
  // Duke is what ApplyForHighlord asks for; without such a member nobody could claim the lead.
  const bool hasHeir = std::ranges::any_of(members, [&](const db::AllianceRoster* member) {
    return member->title >= title::Duke && !IsNeighbour(call, member->uid) && !IsAbsent(call, member->uid);
  });
  // The second test keeps a higher title from being lowered to Duke.
  if (!hasHeir && TitleOf(call) < title::Duke) {
    call.Edit<db::AllianceRoster>(alliance->alliance_id, call.uid).title = title::Duke;
  }
}

/// Who joins a player stays awake: an alliance that is only just founded has nobody else to help him. Whoever
/// greets a player asks for his help, as that is the first thing that he is told to do.
void WelcomePlayer(Call& call, const Deed& joined) {
  const auto& alliance = call.Get<db::Alliance>(joined.subject);
  if (IsNeighbour(call, call.uid)) {
    // Only an alliance led by a player needs this; a neighbour who joins another neighbour's
    // alliance keeps his hours.
    if (!IsNeighbour(call, alliance.alliance_creator_id)) {
      call.Own<db::Neighbour>().is_online = true;
    }
    return;
  }
  AppointHeir(call);
  // With no neighbour awake, nobody greets and no building is begun. Otherwise the first one found
  // does both, acting through a call of his own.
  if (const auto hosts = WakefulNeighbours(call, alliance.alliance_id); !hosts.empty()) {
    Call host = call.As(hosts.front());
    SayInGroup(host, alliance.chat_channel, "Welcome, " + call.Get<db::UserInfo>(call.uid).name + "!");
    if (!AreNeighboursStill(call)) {
      BuildAndAskForHelp(host);
    }
  }
}

/// Neighbours take no for an answer.
void RememberNo(Call& call, const Deed& no) {
  // There is one row for each alliance and player, so a second refusal only renews the time. It
  // serves both for staying outside and for leaving, and lasts until the alliance is disbanded.
  call.Make<db::AllianceRefusal>(no.subject, call.uid).time = call.Now();
}

void ForgetRefusals(Call& call, const Deed& disbanded) {
  for (const db::AllianceRefusal* each : call.All<db::AllianceRefusal>(disbanded.subject)) {
    call.Remove(*each);
  }
}

// The day runs from the refusal, not from midnight: a no at 23:00 counts until 23:00 on the next
// day.
bool WasToday(Call& call, const db::AllianceRefusal& no) {
  return call.Now() < no.time + Day;
}

/// Two alliances whose leaders are neighbours ask a player who has none.
void InvitePlayer(Call& call) {
  constexpr int64_t SecondsBetweenInvitations = 90;
  if (AllianceOf(call) != 0 ||
      call.Get<db::City>(call.uid).level < WholeConstant("alliance_create_free_level")) {
    return;
  }
  int64_t invitations = 0;
  for (const db::Alliance* alliance : AlliancesIn(call, KingdomOf(call))) {
    if (IsNeighbour(call, alliance->alliance_creator_id) && alliance->is_private == 0 && invitations < 2 &&
        !IsLeaderAbsent(call, *alliance) && CanBeAsked(call, alliance->alliance_id)) {
      // The counter rises before it is multiplied, so the first invitation comes after 90 seconds
      // and the second after 180. Each is sent in the name of the leader who invites.
      Intend(call, alliance->alliance_creator_id, ++invitations * SecondsBetweenInvitations,
             op::AllianceSendAllianceInvite{.alliance_id = alliance->alliance_id, .invite_uid = call.uid});
    }
  }
}

void ApplyToPlayers(Call& call) {
  for (const db::Alliance* alliance : AlliancesIn(call, KingdomOf(call))) {
    if (!IsNeighbour(call, alliance->alliance_creator_id)) {
      SendApplicant(call, *alliance);
    }
  }
}

// Each player gets one randomly chosen ally, so an alliance with two players may be asked for help
// twice in a round. BuildAndAskForHelp does nothing for an ally whose builder is busy.
void AskPlayersForHelp(Call& call) {
  for (const int64_t uid : RealPlayers(call)) {
    const auto allies = WakefulNeighbours(call, call.Get<db::UserInfo>(uid).alliance_id);
    if (!allies.empty()) {
      Call ally = call.As(allies[static_cast<size_t>(call.Random(std::ssize(allies)))]);
      BuildAndAskForHelp(ally);
    }
  }
}

const OnDeed welcomePlayer(deed::JoinedAlliance, &WelcomePlayer);
const OnDeed rememberRefusal(deed::StayedOutside, &RememberNo);
const OnDeed rememberLeaver(deed::LeftAlliance, &RememberNo);
const OnDeed forgetRefusals(deed::Disbanded, &ForgetRefusals);
// Objects in one file are constructed in the order of their definition. This one stands ahead of
// the two below because they ask who is absent, which forgiven days can change.
const OnLogin forgiveQuietDays(&ForgiveQuietDays);
const OnLogin appointHeir(&AppointHeir);
const OnLogin invitePlayer(&InvitePlayer);
const Habit applyToPlayers("apply_to_alliance", 2 * Minute, &ApplyToPlayers);
const Habit askPlayersForHelp("ask_for_help", 3 * Minute, &AskPlayersForHelp);

}  // namespace

bool CanBeAsked(Call& player, int64_t allianceId) {
  // The refusals of all alliances are needed: a no to this one counts for good, but a no to any
  // other also gives a day's peace.
  const auto refusals = player.All<db::AllianceRefusal>();
  return std::ranges::none_of(refusals, [&](const db::AllianceRefusal* each) {
    return each->uid == player.uid && (each->alliance_id == allianceId || WasToday(player, *each));
  });
}

void SendApplicant(Call& call, const db::Alliance& alliance) {
  constexpr int64_t EnoughMembers = 8;  // the other free lords stay free, to be invited
  const auto refusals = call.All<db::AllianceRefusal>(alliance.alliance_id);
  // Only the neighbours' rows tell that the alliance turned one away or lost one; a player's row
  // is his own no.
  const bool isUnwelcome = std::ranges::any_of(refusals, [&](const db::AllianceRefusal* each) {
    return IsNeighbour(call, each->uid) && WasToday(call, *each);
  });
  if (alliance.member_count >= EnoughMembers || isUnwelcome ||
      !call.All<db::AllianceInviteApply>(alliance.kid, alliance.alliance_id).empty()) {
    return;
  }
  for (const int64_t uid : Neighbours(call, alliance.kid)) {
    Call applicant = call.As(uid);
    // Unlike the day's pause above, a neighbour's own refusal has no time limit here: he doesn't
    // apply again to an alliance that he left or that turned him down.
    if (AllianceOf(applicant) == 0 && MeetsRequirements(applicant, alliance) &&
        !call.Find<db::AllianceRefusal>(alliance.alliance_id, uid)) {
      // The application comes first, since the comment belongs to it. The return below keeps it to
      // one applicant at a time.
      applicant.Run(op::AllianceApplyAlliance{.alliance_id = alliance.alliance_id});
      applicant.Run(op::AllianceApplyComment{.alliance_id = alliance.alliance_id,
                                             .comment = "My city is small, but I help every day."});
      return;
    }
  }
}

void ForgiveQuietDays(Call& call) {
  std::vector<const db::UserInfo*> players;
  int64_t lastSeen = 0;
  for (const db::UserInfo* user : call.All<db::UserInfo>()) {
    if (!IsNeighbour(call, user->uid)) {
      players.push_back(user);
      // The player who is logging in doesn't count as present, or the quiet time would always come
      // out as nearly none. His last login is used instead.
      const bool isThere = user->uid != call.uid && IsOnline(call, user->uid);
      lastSeen = std::max(lastSeen, isThere ? call.Now() : user->last_login);
    }
  }
  const int64_t quiet = call.Store().ClockTime() - lastSeen;
  for (const db::UserInfo* player : players) {
    if (quiet > Day && player->uid != call.uid) {
      // Everybody moves by the same amount, so differences between players remain. With last
      // logins on days 10 and 12 and a return on day 15, quiet is 3 days: they become 13 and 15,
      // and the first is still two days behind.
      call.Edit(*player).last_login += quiet;
    }
  }
}

std::vector<int64_t> LeadersOfPlayers(Call& call) {
  std::vector<int64_t> leaders;
  for (const db::Alliance* alliance : AlliancesIn(call, KingdomOf(call))) {
    // One player online is enough, whatever his rank.
    const bool hasPlayer = std::ranges::any_of(MembersOf(call, alliance->alliance_id), [&](int64_t uid) {
      return !IsNeighbour(call, uid) && IsOnline(call, uid);
    });
    if (hasPlayer && IsNeighbour(call, alliance->alliance_creator_id) && !IsLeaderAbsent(call, *alliance)) {
      leaders.push_back(alliance->alliance_creator_id);
    }
  }
  return leaders;
}

void BuildAndAskForHelp(Call& call) {
  constexpr int64_t Duration = 20 * Minute;
  auto buildings = call.All<db::CityTile>(call.uid);
  // What remains can be raised: it is finished, stands at level 1 or higher, and has a next level
  // in the table. A building at its highest level drops out here.
  std::erase_if(buildings, [](const db::CityTile* each) {
    return !IsReady(*each) || each->level < 1 || !BuildingLevel(each->i_building_type, each->level + 1);
  });
  // An empty list has to end here, before a random index is drawn from its size.
  if (buildings.empty() || FindJob(call, JobKind::Construction)) {
    return;
  }
  const db::CityTile* building = buildings[static_cast<size_t>(call.Random(std::ssize(buildings)))];
  // The trace names the building by the level it has now, not by the one it is being raised to.
  const ConstructionTrace trace{
      .i_slot = building->i_slot,
      .i_building = BuildingLevel(building->i_building_type, building->level)->InternalId,
      .is_upgrade = true,
      .queue = "free"};
  // The job is started directly, without a payment, and has to exist first because the request for
  // help carries its id.
  call.Run(op::AllianceAskHelp{.job_id = StartJob(call, JobKind::Construction, Duration, ToJson(trace))});
}

}  // namespace server
