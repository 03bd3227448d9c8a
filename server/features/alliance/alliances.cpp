// The rows of an alliance and its members, and who sees them.
#include "server/features/alliance/alliances.h"

#include "server/db/alliance_invite_apply.h"
#include "server/db/user_info.h"
#include "server/db/user_info_ext.h"
#include "server/db/user_status.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/login/players.h"
#include "server/features/mail/mail.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance.h"
#include "server/table/alliance_levels.h"

namespace server {
namespace {

// Keeps alliance membership, which is stored in three places that must agree: the player's
// alliance_id, his roster row and the alliance's member_count. Admit and Dismiss change all three,
// then have CountPower add up the alliance's power again from the roster. AllianceOf and TitleOf
// answer for the call's player, and RequireTitle builds on them to guard what needs a rank. The
// diamonds for joining are paid once per player, since leaving does not reset the alliance_join
// mark.
void RewardFirstJoining(Call& call) {
  if (std::exchange(call.Own<db::UserStatus>().alliance_join, 1) == 0) {
    Grant(call, DiamondId(), WholeConstant("alliance_join_reward_diamond"));
  }
}

// Adds up what the sources in the alliance's row give for one benefit: two sources of 5 and 3 make
// 8. Without such a row the benefit is 0.
double BenefitOfAlliance(Call& call, int64_t benefitId) {
  double sum = 0;
  if (const auto* alliance = call.Find<db::AllianceExt>(AllianceOf(call))) {
    for (const auto& [source, value] : alliance->benefits.Get(benefitId)) {
      sum += value;
    }
  }
  return sum;
}

/// The client waits for this answer before it loads the histories of private chats.
void LoadMembers(Call& call) {
  if (const int64_t id = AllianceOf(call); id != 0) {
    call.Push("Alliance:GetAllianceMemberInfo",
              call.Run(op::AllianceGetAllianceMemberInfo{.alliance_id = id}));
  }
}

const OnBenefit benefitOfAlliance(&BenefitOfAlliance);
const OnLoader loadMembers(Loader::Branch, &LoadMembers);

const Shared<db::AllianceRoster> profileOfMember([](const db::AllianceRoster& member, Sharing& sharing) {
  BringPlayer(sharing, member.uid);
});
/// His name stands below the announcement, also when he has left.
const Shared<db::Alliance> profileOfAnnouncer([](const db::Alliance& alliance, Sharing& sharing) {
  BringPlayer(sharing, alliance.last_up_announcement_uid);
});

}  // namespace

int64_t AllianceOf(Call& call) {
  const auto* user = call.Find<db::UserInfo>(call.uid);
  // 0 stands for no alliance, also when the player has no row.
  return user ? user->alliance_id : 0;
}

std::vector<const db::Alliance*> AlliancesIn(Call& call, int64_t kid) {
  auto alliances = call.All<db::Alliance>();
  std::erase_if(alliances, [kid](const db::Alliance* alliance) { return alliance->kid != kid; });
  return alliances;
}

// Reads the rank from the roster row, so a player without one has title::None.
int64_t TitleOf(Call& call) {
  const auto* member = call.Find<db::AllianceRoster>(AllianceOf(call), call.uid);
  return member ? member->title : title::None;
}

std::vector<int64_t> MembersOf(Call& call, int64_t allianceId) {
  std::vector<int64_t> uids;
  for (const db::AllianceRoster* member : call.All<db::AllianceRoster>(allianceId)) {
    uids.push_back(member->uid);
  }
  return uids;
}

// For a player without an alliance this passes on 0, which the other overload refuses as
// NotInAlliance.
const db::Alliance& RequireTitle(Call& call, int64_t least) {
  return RequireTitle(call, least, AllianceOf(call));
}

const db::Alliance& RequireTitle(Call& call, int64_t least, int64_t allianceId) {
  // The test for 0 is needed because a player without an alliance would otherwise match an
  // allianceId of 0.
  Require(allianceId != 0 && allianceId == AllianceOf(call), refusal::NotInAlliance);
  // Titles compare as numbers, a higher one standing for more rights. TitleOf looks in the
  // player's own alliance, which the line before has shown to be this one.
  Require(TitleOf(call) >= least, refusal::RankTooLow);
  return call.Get<db::Alliance>(allianceId);
}

// Goes through the requests of all alliances, since a player may have one with several of them.
void DropRequests(Call& call) {
  for (const db::AllianceInviteApply* request : call.All<db::AllianceInviteApply>()) {
    if (request->uid == call.uid) {
      call.Remove(*request);
    }
  }
}

// Takes the call's player into an alliance. Both conditions are checked before anything is
// changed.
void Admit(Call& call, int64_t allianceId, int64_t asTitle) {
  Require(AllianceOf(call) == 0, "This player is in an alliance already.");
  auto& alliance = call.Edit<db::Alliance>(allianceId);
  // With a member_max of 50, the player who finds 49 members gets in and makes it 50; the next is
  // refused.
  Require(alliance.member_count < alliance.member_max, "This alliance is full.");
  ++alliance.member_count;
  call.Add(db::AllianceRoster{
      .alliance_id = allianceId, .uid = call.uid, .title = asTitle, .join_time = call.Now()});
  DropRequests(call);
  // Must follow the new roster row, since the count goes by the roster and would miss the
  // newcomer.
  CountPower(call, allianceId);
  // Set before the report and the news of benefits, so that AllianceOf, and BenefitOfAlliance
  // through it, already answer for the new alliance.
  call.Own<db::UserInfo>().alliance_id = allianceId;
  RewardFirstJoining(call);
  Report(call, deed::JoinedAlliance, allianceId);
  TellOfBenefits(call);
}

void Dismiss(Call& call) {
  // The id is kept while the player's own field is cleared, because the steps below still need to
  // know which alliance he left.
  const int64_t allianceId = std::exchange(call.Own<db::UserInfo>().alliance_id, 0);
  // The roster row goes before CountPower, or his power would still be in the sums.
  call.Remove(call.Get<db::AllianceRoster>(allianceId, call.uid));
  --call.Edit<db::Alliance>(allianceId).member_count;
  CountPower(call, allianceId);
  Report(call, deed::LeftAlliance, allianceId);
  TellOfBenefits(call);
}

void TellByMail(Call& reader, int64_t allianceId, std::string_view kind) {
  const std::string& name = reader.Get<db::Alliance>(allianceId).name;
  DeliverMail(reader, kind, {MailComponent("banner")}).param.Set("subject", Json::Array({name}));
}

// Hands the lead to uid, adjusts both titles and tells the members. The former leader's title is
// written first, so if both are the same player he ends as Lord.
void MakeLeader(Call& call, const db::Alliance& alliance, int64_t uid) {
  const int64_t former = std::exchange(call.Edit(alliance).alliance_creator_id, uid);
  call.Edit<db::AllianceRoster>(alliance.alliance_id, former).title = title::Duke;
  call.Edit<db::AllianceRoster>(alliance.alliance_id, uid).title = title::Lord;
  TellOfMembers(call, alliance.alliance_id, "alliance_rank", "leader_change", {former, uid});
  const auto& before = call.Get<db::UserInfo>(former);
  const auto& now = call.Get<db::UserInfo>(uid);
  const Json leaders = Json::Object({{"symbol_code", alliance.symbol_code},
                                     {"old_name", before.name},
                                     {"old_portrait", before.portrait},
                                     {"old_icon", before.icon},
                                     {"new_name", now.name},
                                     {"new_portrait", now.portrait},
                                     {"new_icon", now.icon}});
  for (const int64_t member : MembersOf(call, alliance.alliance_id)) {
    // Mail goes to the player of the call it is given, so each member needs a call of his own. The
    // former and the new leader get it too.
    Call reader = call.As(member);
    DeliverMail(reader, "alliance_leader", {MailComponent("transfer_leadership", "", leaders)});
  }
}

const table::AllianceLevels* AllianceLevel(int64_t level) {
  return FindRow<table::AllianceLevels>(
      [level](const table::AllianceLevels& row) { return row.Level == level; });
}

bool IsAbsent(Call& call, int64_t uid) {
  const int64_t grace = WholeConstant("change_offline_leader_day");  // in seconds, despite its name
  // Someone who is online is not absent, however long ago he logged in. With a grace of 86400 and
  // a last login at 1000, absence begins at 87401.
  return call.Now() > call.Get<db::UserInfo>(uid).last_login + grace && !IsOnline(call, uid);
}

bool IsLeaderAbsent(Call& call, const db::Alliance& alliance) {
  return IsAbsent(call, alliance.alliance_creator_id);
}

// Counts from nothing each time rather than adding or taking away one member, so changes in the
// members' own power are picked up too. An alliance without members comes to 0.
const db::AllianceExt& CountPower(Call& call, int64_t allianceId) {
  auto& sums = call.Make<db::AllianceExt>(allianceId);
  sums.battle_power = sums.economic_power = 0;
  for (const int64_t uid : MembersOf(call, allianceId)) {
    const auto& member = call.Get<db::UserInfoExt>(uid);
    sums.battle_power += member.battle_power;
    sums.economic_power += member.economic_power;
  }
  return sums;
}

void ShowAlliance(Call& call, int64_t allianceId) {
  const auto& alliance = call.Get<db::Alliance>(allianceId);
  call.Show(alliance);
  // Counted afresh before it is shown, as members' power may have changed since the last joining
  // or leaving.
  call.Show(CountPower(call, allianceId));
  ShowPlayer(call, alliance.alliance_creator_id);
}

}  // namespace server
