// The ceremony of an alliance: for some days its members earn points with what they do anyway. Together and
// each for himself they open chests, and the best are rewarded at the end.
#include "server/db/ceremony_end.h"
#include "server/db/ceremony_leaver.h"
#include "server/db/ceremony_work.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance/neighbourly.h"
#include "server/features/economy/goods.h"
#include "server/features/mail/mail.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/alliance_ceremony.h"
#include "server/table/alliance_ceremony_deed.h"
#include "server/table/alliance_ceremony_rank_reward.h"
#include "server/table/alliance_ceremony_reward.h"
#include "server/table/alliance_ceremony_score.h"

namespace server {
namespace {

// Turns the deeds of members into points while their ceremony runs. StartActivity gives all
// members the same start and end and adds a CeremonyEnd row; CountDeed passes deeds on to Earn,
// and EndCeremony mails the rewards by rank when that row is due. A member's part and points are
// in his UserInfo and the common points in AllianceExt, and a chest asks for enough of both.
// CeremonyLeaver keeps the part of somebody who leaves in case he returns.
int64_t SecondsOfConstant(const char* hours) {
  return static_cast<int64_t>(Constant(hours) * Hour);
}

bool IsRunning(Call& call, const CeremonyPart& part) {
  // An end_time of 0 stands for no ceremony and doesn't count as running.
  return call.Now() < part.end_time;
}

bool CanClaim(Call& call, const CeremonyPart& part) {
  // This holds during the ceremony too, so chests can be opened before its end. StartActivity
  // waits until it holds for no member.
  return part.end_time != 0 && call.Now() < part.end_time + SecondsOfConstant("alliance_ceremony_reset_cd");
}

void TakePart(Call& call, int64_t uid, int64_t start, int64_t end) {
  auto& member = call.Edit<db::UserInfo>(uid);
  // The new part has an empty gained_reward_list, so chests can be opened again.
  member.alliance_ceremony = {.start_time = start, .end_time = end, .self_can_get_score = 1};
  member.alliance_ceremony_point = 0;
  // Deeds that haven't made a full step yet don't carry over into the next ceremony.
  for (const db::CeremonyWork* work : call.All<db::CeremonyWork>(uid)) {
    call.Remove(*work);
  }
}

void Earn(Call& call, const table::AllianceCeremonyScore& way, int64_t count) {
  auto& user = call.Edit<db::UserInfo>(call.uid);
  db::CeremonyWork& work = call.Own<db::CeremonyWork>(way.InternalId);
  work.done += count;
  const int64_t room = WholeConstant("alliance_ceremony_personal_score_limit") - user.alliance_ceremony_point;
  // Points come in steps of way.Value. With Value 10, Score 5, 7 deeds waiting and 18 new ones, 25
  // / 10 * 5 gives 10 points and 5 deeds wait on. Close to the personal limit only the room left
  // is given, and the surplus is lost.
  const int64_t points = std::min(room, work.done / way.Value * way.Score);
  work.done %= way.Value;
  if (points > 0) {
    user.alliance_ceremony_point += points;
    // The alliance gains what the member really got, so his limit also holds for what he adds to
    // the common points.
    call.Edit<db::AllianceExt>(user.alliance_id).alliance_ceremony_point += points;
  }
}

void CountDeed(Call& call, const Deed& deed) {
  // Find is used since a deed may come from a call whose player has no such row.
  const auto* user = call.Find<db::UserInfo>(call.uid);
  if (user == nullptr || user->alliance_id == 0 || !IsRunning(call, user->alliance_ceremony)) {
    return;
  }
  for (const auto& way : Rows<table::AllianceCeremonyDeed>()) {
    // A deed can stand in several rows and then earns points for each.
    if (way.Deed == deed.kind.name) {
      Earn(call, Row<table::AllianceCeremonyScore>(way.Score), deed.count);
    }
  }
}

std::vector<const db::UserInfo*> RankingOfMembers(Call& call, int64_t allianceId) {
  std::vector<const db::UserInfo*> ranking;
  for (const int64_t uid : MembersOf(call, allianceId)) {
    const auto& user = call.Get<db::UserInfo>(uid);
    if (user.alliance_ceremony_point > 0) {
      ranking.push_back(&user);
    }
  }
  // The sort is stable, so members with equal points keep the order of MembersOf.
  std::ranges::stable_sort(ranking, std::greater(), &db::UserInfo::alliance_ceremony_point);
  return ranking;
}

void EndCeremony(Call& call, db::CeremonyEnd& end) {
  int64_t rank = 0;
  for (const db::UserInfo* user : RankingOfMembers(call, end.alliance_id)) {
    ++rank;
    for (const auto& reward : Rows<table::AllianceCeremonyRankReward>()) {
      // RankMax is the smaller number: a row with RankMax 4 and RankMin 10 is for the ranks 4 to
      // 10.
      if (reward.RankMax <= rank && rank <= reward.RankMin) {
        Call member = call.As(user->uid);
        AttachGift(member, DeliverMail(member, "ceremony_rank"), AmountsOf(reward.RewardResource));
      }
    }
  }
  // The row is removed last, as the ranking reads its alliance_id.
  call.Remove(end);
}

/// A new member takes part in what is under way, and sees when the next one can begin. Whoever leaves takes
/// part no longer. If he comes back, he keeps his points, and the chests that he has opened stay open.
void JoinCeremony(Call& call, const Deed& joined) {
  CeremonyPart latest;
  for (const int64_t uid : MembersOf(call, joined.subject)) {
    const CeremonyPart& part = call.Get<db::UserInfo>(uid).alliance_ceremony;
    // Members may hold different parts, so the one that ends last decides. Only its two times are
    // passed on, not the chests that its owner has opened.
    latest = part.end_time > latest.end_time ? part : latest;
  }
  TakePart(call, call.uid, latest.start_time, latest.end_time);
  const auto* earlier = call.Find<db::CeremonyLeaver>(call.uid, joined.subject);
  // An equal start_time shows that it is still the ceremony he left. After a newer one has begun,
  // he starts with 0 points.
  if (earlier != nullptr && earlier->part.start_time == latest.start_time) {
    auto& member = call.Edit<db::UserInfo>(call.uid);
    member.alliance_ceremony = earlier->part;
    member.alliance_ceremony_point = earlier->point;
  }
}
void LeaveCeremony(Call& call, const Deed& left) {
  const auto& member = call.Get<db::UserInfo>(call.uid);
  // The part is saved before TakePart wipes it. A start_time of 0 means that there is nothing to
  // keep.
  if (member.alliance_ceremony.start_time != 0) {
    auto& leaver = call.Own<db::CeremonyLeaver>(left.subject);
    leaver.part = member.alliance_ceremony;
    leaver.point = member.alliance_ceremony_point;
  }
  TakePart(call, call.uid, 0, 0);
}

// Doesn't look whether a ceremony may begin, since StartActivity has the checks.
void BeginAsLeader(Call& neighbour) {
  for (const int64_t leader : LeadersOfPlayers(neighbour)) {
    Intend(neighbour, leader, 1, op::AllianceCeremonyStartActivity{});
  }
}

const Habit beginAsLeader("begin_ceremony", 10 * Minute, &BeginAsLeader);
const OnDeed countForCeremony(&CountDeed);
const OnDeed joinCeremony(deed::JoinedAlliance, &JoinCeremony);
const OnDeed leaveCeremony(deed::LeftAlliance, &LeaveCeremony);
const OnDue<db::CeremonyEnd> endCeremony(&db::CeremonyEnd::time, &EndCeremony);

}  // namespace

/// An officer who has joined since the last one ended doesn't shorten the time in which the others collect.
OPERATION(AllianceCeremony, StartActivity) {
  const int64_t alliance = RequireTitle(call, title::Duke).alliance_id;
  const std::vector<int64_t> members = MembersOf(call, alliance);
  // Every member is checked before one is changed, because TakePart wipes points and chests that
  // may still count.
  for (const int64_t uid : members) {
    const CeremonyPart& part = call.Get<db::UserInfo>(uid).alliance_ceremony;
    Require(!IsRunning(call, part), "The ceremony has begun already.");
    Require(!CanClaim(call, part), refusal::NotReady);
  }
  const int64_t end = call.Now() + SecondsOfConstant("alliance_ceremony_hours");
  for (const int64_t uid : members) {
    TakePart(call, uid, call.Now(), end);
  }
  call.Edit<db::AllianceExt>(alliance).alliance_ceremony_point = 0;
  // The row has the same end as the members' parts, so no more points are earned when the ranking
  // is made.
  call.Add(db::CeremonyEnd{.alliance_id = alliance, .time_start = call.Now(), .time = end});
}

OPERATION(AllianceCeremony, GainReward) {
  const int64_t alliance = RequireTitle(call, title::Vassal).alliance_id;
  const auto& chest = Row<table::AllianceCeremonyReward>(in.i_id);
  auto& user = call.Edit<db::UserInfo>(call.uid);
  CeremonyPart& part = user.alliance_ceremony;
  // Both scores are only compared and not spent, so the same points can open several chests.
  Require(CanClaim(call, part) && user.alliance_ceremony_point >= chest.ScorePerson &&
              call.Get<db::AllianceExt>(alliance).alliance_ceremony_point >= chest.ScoreAlliance,
          refusal::Locked);
  Require(!part.gained_reward_list.contains(chest.InternalId), refusal::AlreadyDone);
  part.gained_reward_list[chest.InternalId] = 1;
  Grant(call, chest.RewardResource);
  Grant(call, chest.RewardItem);
}

OPERATION(AllianceCeremony, GetRank) {
  Json list = Json::Array();
  // Members without points are missing here as in the rewards, and the place in the list is the
  // rank.
  for (const db::UserInfo* user : RankingOfMembers(call, RequireTitle(call, title::Vassal).alliance_id)) {
    list.Add(Json::Object({{"uid", user->uid}, {"score", user->alliance_ceremony_point}}));
  }
  call.payload.Set("list", std::move(list));
}

}  // namespace server
