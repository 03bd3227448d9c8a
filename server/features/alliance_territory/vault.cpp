/*
 * Keeps a pool of points for an alliance, whose stages open rewards as the pool fills. A member
 * claims each reached stage once for himself, and a stage also has one package that a titled
 * member gives to an ally. Claims and grants are rows that block a second go, and they last as
 * long as the round. When the vault's expire_time comes, both are deleted, the points go back to
 * zero and the same row starts the next round. Stages are measured by stored points plus those
 * under way, while the push to members carries the stored ones.
 */
#include "server/features/alliance_territory/vault.h"

#include "server/db/alliance_vault.h"
#include "server/db/vault_claim.h"
#include "server/db/vault_grant.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/garrisons.h"
#include "server/features/alliance_territory/mines.h"
#include "server/features/economy/goods.h"
#include "server/features/login/players.h"
#include "server/op/alliance_vault.h"
#include "server/table/alliance_level_rob.h"
#include "server/table/alliance_levels.h"

namespace server {
namespace {

constexpr int64_t Lifetime = 7 * Day;
constexpr Refusal TooNew(4000010, "new members have to wait");

// Takes two steps: the alliance's level gives a row whose InternalId, written as text, is the key
// of the stages. A level that has no row in either table is refused as Locked.
const table::AllianceLevelRob& StagesOf(const db::Alliance& alliance) {
  const auto* level = AllianceLevel(alliance.level);
  const auto* stages = level ? FindRow<table::AllianceLevelRob>(std::to_string(level->InternalId)) : nullptr;
  Require(stages != nullptr, refusal::Locked);
  return *stages;
}

// An expire_time of 0 marks a vault that has just been made, and it gets its first deadline here.
// So even a read through this function can write.
db::AllianceVault& VaultOf(Call& call, int64_t allianceId) {
  db::AllianceVault& vault = call.Make<db::AllianceVault>(allianceId);
  if (vault.expire_time == 0) {
    vault.expire_time = call.Today() + Lifetime;
  }
  return vault;
}

// A stage can open before its points are stored: with 900 in the vault and 150 under way, one that
// needs 1000 is reached.
int64_t PointsOf(Call& call, int64_t allianceId) {
  return VaultOf(call, allianceId).point + PointsUnderWay(call, allianceId);
}

template <class Row>
void RemoveAll(Call& call, int64_t allianceId) {
  for (const Row* row : call.All<Row>(allianceId)) {
    call.Remove(*row);
  }
}

/// Their windows ask for the rest.
void TellMembers(Call& call, const db::Alliance& alliance) {
  call.Push(Audience::Alliance(alliance.alliance_id), "alliance_vault",
            Json::Object({{"point", VaultOf(call, alliance.alliance_id).point}, {"level", alliance.level}}));
}

// The vault's row stays and gets a new deadline, so that it comes due again. The members are told
// last, because TellMembers reads the points back from the row and has to find 0 there. If the
// alliance is gone, nobody is told.
void Empty(Call& call, db::AllianceVault& vault) {
  RemoveAll<db::VaultClaim>(call, vault.alliance_id);
  RemoveAll<db::VaultGrant>(call, vault.alliance_id);
  LeavePointsBehind(call, vault.alliance_id);
  vault.point = 0;
  vault.expire_time = call.Today() + Lifetime;
  if (const auto* alliance = call.Find<db::Alliance>(vault.alliance_id)) {
    TellMembers(call, *alliance);
  }
}

// Stages count from 0, so with three needed scores, 3 is a BadArgument. Having exactly the needed
// score is enough.
void RequireReached(Call& call, const db::Alliance& alliance, int64_t stage) {
  const auto& needed = StagesOf(alliance).ScoreReq;
  Require(stage < std::ssize(needed), refusal::BadArgument);
  Require(PointsOf(call, alliance.alliance_id) >= needed[static_cast<size_t>(stage)], refusal::Locked);
}

void RequireOldMember(Call& call, int64_t allianceId) {
  const int64_t joined = call.Get<db::AllianceRoster>(allianceId, call.uid).join_time;
  // With a constant of 30, somebody who joined at 12:00 may claim from 12:30 on.
  Require(call.Now() >= joined + WholeConstant("alliance_rob_join_time_min") * Minute, TooNew);
}

/// "2026/01/05 12:30", by the clock of the player's device, on which this server runs.
std::string TextOfTime(int64_t time) {
  tzset();  // the device may have come into another time zone, which localtime_r wouldn't notice
  const std::time_t seconds = time;
  std::tm parts{};
  localtime_r(&seconds, &parts);
  // Sixteen characters and the terminator for a year of four digits. If a text didn't fit,
  // strftime would return 0 and the result would be empty.
  char text[32];
  const size_t length = std::strftime(text, sizeof text, "%Y/%m/%d %H:%M", &parts);
  return {text, length};
}

/// The seasoned player's alliance has been at a mine before.
void FillFirstVault(Call& call, Account account) {
  const int64_t alliance = account == Account::Seasoned ? AllianceOf(call) : 0;
  // Alliance 0 stands for none, and a vault that has points already keeps them.
  if (alliance != 0 && VaultOf(call, alliance).point == 0) {
    VaultOf(call, alliance).point = 200'000;
  }
}

// Empty wouldn't do here: it keeps the vault's row and sets another deadline, which would come due
// for an alliance that no longer exists.
const OnDeed removeVault(deed::Disbanded, [](Call& call, const Deed& disbanded) {
  RemoveAll<db::VaultClaim>(call, disbanded.subject);
  RemoveAll<db::VaultGrant>(call, disbanded.subject);
  RemoveAll<db::AllianceVault>(call, disbanded.subject);
});
// Empty has to move expire_time forward, or the row would stay due.
const OnDue<db::AllianceVault> emptyVault(&db::AllianceVault::expire_time, &Empty);
const OnNewPlayer fillFirstVault(&FillFirstVault, OnNewPlayer::Stage::Last);

}  // namespace

void AddVaultPoints(Call& call, int64_t allianceId, int64_t points) {
  // The alliance is looked up before VaultOf, which would otherwise make a vault for one that
  // doesn't exist.
  const auto* alliance = call.Find<db::Alliance>(allianceId);
  if (alliance == nullptr || points <= 0) {
    return;
  }
  VaultOf(call, allianceId).point += points;
  TellMembers(call, *alliance);
}

OPERATION(AllianceVault, GetInfo) {
  const auto& alliance = RequireTitle(call, title::Vassal);
  Json packages = Json::Object();
  for (const db::VaultGrant* grant : call.All<db::VaultGrant>(alliance.alliance_id)) {
    packages.Set("index_" + std::to_string(grant->stage), Json::Array({grant->member}));
    ShowPlayer(call, grant->member);  // he may have left the alliance
  }
  Json claimed = Json::Array();
  for (const db::VaultClaim* claim : call.All<db::VaultClaim>(alliance.alliance_id, call.uid)) {
    claimed.Add(claim->stage);
  }
  call.payload = Json::Object({{"point", PointsOf(call, alliance.alliance_id)},
                               {"level", alliance.level},
                               {"package", std::move(packages)},
                               {"stage_reward", std::move(claimed)},
                               {"expire_time", VaultOf(call, alliance.alliance_id).expire_time}});
}

OPERATION(AllianceVault, ClaimReward) {
  const auto& alliance = RequireTitle(call, title::Vassal);
  RequireReached(call, alliance, in.index);
  RequireOldMember(call, alliance.alliance_id);
  Require(!call.Find<db::VaultClaim>(alliance.alliance_id, call.uid, in.index), refusal::AlreadyDone);
  // This row is what refuses a second claim, until Empty deletes it at the end of the round.
  call.Make<db::VaultClaim>(alliance.alliance_id, call.uid, in.index);
  Grant(call, StagesOf(alliance).StageRewardResource);
}

OPERATION(AllianceVault, SendPackage) {
  const auto& alliance = RequireTitle(call, title::Lord);
  RequireReached(call, alliance, in.index);
  Require(call.Find<db::AllianceRoster>(alliance.alliance_id, in.opp_uid) != nullptr, refusal::NoAlly);
  // Looked up without the receiver: a stage has one package for the whole alliance, whoever gets
  // it.
  Require(!call.Find<db::VaultGrant>(alliance.alliance_id, in.index), refusal::AlreadyDone);
  call.Add(db::VaultGrant{.alliance_id = alliance.alliance_id,
                          .stage = in.index,
                          .highlord = call.uid,
                          .member = in.opp_uid,
                          .time = call.Now()});
  // Grant pays the player in whose name the call runs, so the receiver needs a call of his own.
  Call member = call.As(in.opp_uid);
  Grant(member, StagesOf(alliance).AdditionReward);
  // The points are the same as before; the push makes open windows ask again and see the package
  // as given.
  TellMembers(call, alliance);
}

OPERATION(AllianceVault, GetPackageLog) {
  const auto& alliance = RequireTitle(call, title::Vassal);
  call.payload = Json::Array();
  // Reaches back to the start of the round at most, since Empty deletes the grants.
  for (const db::VaultGrant* grant : call.All<db::VaultGrant>(alliance.alliance_id)) {
    call.payload.Add(Json::Object({{"highlord", NameOf(call, grant->highlord)},
                                   {"member", NameOf(call, grant->member)},
                                   {"time", TextOfTime(grant->time)}}));
  }
}

}  // namespace server
