// Titles, the change of leaders, and the ways out of an alliance.
#include "server/db/alliance_info_stats.h"
#include "server/db/alliance_invite_apply.h"
#include "server/db/alliance_log.h"
#include "server/db/city.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/hospital.h"
#include "server/features/economy/goods.h"
#include "server/features/login/players.h"
#include "server/op/alliance.h"

namespace server {
namespace {

/// Refuses unless that player is a member whose title is below that of the call's player.
const db::AllianceRoster& Subordinate(Call& call, int64_t uid) {
  const auto* member = call.Find<db::AllianceRoster>(AllianceOf(call), uid);
  Require(member != nullptr, refusal::NoAlly);
  Require(member->title < TitleOf(call), refusal::RankTooLow);
  return *member;
}

// The rows are fetched once, before the first removal, so the loop walks a finished list. The
// caller names T; the prefix is the leading part of its key, such as the kingdom and the alliance
// for applications.
template <class T, class... Parts>
void RemoveRowsOf(Call& call, const Parts&... prefix) {
  for (const T* row : call.All<T>(prefix...)) {
    call.Remove(*row);
  }
}

}  // namespace

OPERATION(Alliance, GetAllianceMemberInfo) {
  ShowAlliance(call, in.alliance_id);
  for (const db::AllianceRoster* member : call.All<db::AllianceRoster>(in.alliance_id)) {
    call.Show(*member);
  }
}

OPERATION(Alliance, GetMembersPosition) {
  for (const int64_t uid : MembersOf(call, RequireTitle(call, title::Vassal).alliance_id)) {
    call.Show(call.Get<db::City>(uid));
  }
}

/// An officer names the rank that he has seen: another one may have changed it at the same moment. If both want
/// the same, it is done.
OPERATION(Alliance, SetMemberRank) {
  RequireTitle(call, title::Baron, in.alliance_id);
  const db::AllianceRoster& member = Subordinate(call, in.member_uid);
  // The rank arrives as text. "3" gives 3, while a text of any other length becomes title::None,
  // so "12" isn't taken for 1.
  const int64_t wanted = in.title.size() == 1 ? in.title.front() - '0' : title::None;
  // The leader's title can't be given here; it changes hands through MakeLeader.
  Require(wanted >= title::Vassal && wanted <= title::Duke, refusal::BadArgument);
  if (wanted == member.title) {
    return;
  }
  Require(in.seen == 0 || in.seen == member.title, "This member has another rank by now.");
  // Subordinate has checked the old title, this checks the new one: a Baron can't raise a Knight
  // to his own rank.
  Require(wanted < TitleOf(call), refusal::RankTooLow);
  // Up or down is judged against the old title, so this has to come before the edit.
  TellOfMembers(call, in.alliance_id, "alliance_rank", wanted > member.title ? "title_up" : "title_down",
                {call.uid, member.uid});
  call.Edit(member).title = wanted;
}

OPERATION(Alliance, KickUserFromAlliance) {
  RequireTitle(call, title::Duke, in.alliance_id);
  Call member = call.As(Subordinate(call, in.kick_uid).uid);
  // From here on the alliance is named by the request's id, as the player is no longer a member.
  Dismiss(member);
  TellByMail(member, in.alliance_id, "alliance_dismissal");
  TellOfMembers(call, in.alliance_id, "alliance_member", "kick", {call.uid, member.uid});
}

OPERATION(Alliance, TransferHighlord) {
  const db::Alliance& alliance = RequireTitle(call, title::Lord);
  // Subordinate also rules out the leader himself, whose title isn't below his own.
  MakeLeader(call, alliance, Subordinate(call, in.to_uid).uid);
}

OPERATION(Alliance, ApplyForHighlord) {
  const db::Alliance& alliance = RequireTitle(call, title::Duke);
  // The leader's title passes the test for a Duke as well, so he is excluded by his uid.
  Require(alliance.alliance_creator_id != call.uid && IsLeaderAbsent(call, alliance),
          "The leader has not been away for long enough.");
  // The price comes after the checks: who can't become leader isn't charged.
  PayDiamonds(call, WholeConstant("change_offline_leader_diamond_cost"));
  MakeLeader(call, alliance, call.uid);
}

OPERATION(Alliance, LeaveAlliance) {
  RequireTitle(call, title::Vassal, in.alliance_id);
  Require(TitleOf(call) != title::Lord, "Make another member the leader first.");
  Require(!LiesInAllianceHospital(call), "Your wounded still lie in the alliance's hospital.");
  Dismiss(call);
  TellOfMembers(call, in.alliance_id, "alliance_member", "leave", {call.uid});
}

OPERATION(Alliance, DisbandAlliance) {
  const db::Alliance& alliance = RequireTitle(call, title::Lord, in.alliance_id);
  // The one member left is the leader who is asking.
  Require(alliance.member_count == 1, "An alliance that has other members can't be disbanded.");
  Dismiss(call);
  // ForgetRefusals in neighbourly.cpp answers this deed, which is why the refusals are missing
  // from the removals below.
  Report(call, deed::Disbanded, in.alliance_id);
  RemoveRowsOf<db::AllianceInviteApply>(call, alliance.kid, in.alliance_id);
  RemoveRowsOf<db::AllianceInfoStats>(call, in.alliance_id);
  RemoveRowsOf<db::AllianceLog>(call, in.alliance_id);
  RemoveRowsOf<db::AllianceExt>(call, in.alliance_id);
  // The alliance's own row goes last, because its kingdom is still read above to find the
  // applications.
  call.Remove(alliance);
}

}  // namespace server
