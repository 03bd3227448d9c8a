// Reads the rows of the alliance's technologies, and sends what is done with them.
#include "game/features/alliance_economy/tech/alliance_tech_module.h"

#include "data/config/alliance_level.h"
#include "data/config/alliance_research.h"
#include "data/db/alliance.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/red_point_events.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/hud/jobs/job_trace_data.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "net/requests/alliance_rank.h"
#include "net/requests/alliance_tech.h"

// Answers questions about the alliance's technologies from the database rows and config tables,
// and sends the requests that act on them. The sending methods only return the SentRequest; the
// answers come back through the listeners set in OnRegister or as changed rows. The module itself
// keeps just two pieces of state, the player's donation cool-down and the last donation ranking.
// Changes to these and to the rows are passed on as events and badge counts, so windows can follow
// them without holding copies.
REGISTER_MODULE(AllianceTechModule, Wake::BeforeFirstData);

namespace {

// A row is found by the player's alliance and the research group, not by the id of a level. The
// result is null when that alliance has no row for the group.
std::shared_ptr<AllianceTechDatabaseCell> RowOfTechnology(int32_t group) {
  return DBRefer::AllianceTechDatabase().FindCell(ModuleRefer::PlayerModule().AllianceID(), group);
}

// Donations have reached what the row's current level asks: with a TotalExp of 500, 499 is not
// filled and 500 is. An unlimited level is never filled, nor is one without a config row.
bool IsFilled(const AllianceTechDatabaseCell& tech) {
  const auto* level = ConfigRefer::AllianceResearchMainConfig().Find(tech.i_research);
  return level && !level->IsUnlimit() && tech.donation >= level->TotalExp();
}

}  // namespace

void AllianceTechModule::OnRegister() {
  Listen().Success<AllianceRankGetRankParameter>(&AllianceTechModule::OnDonationRank);
  Listen().Success<AllianceRankClaimRewardParameter>(&AllianceTechModule::OnRewardClaimed);
  // These three answers can each carry a new cool-down, so they share one handler.
  Listen().Success<AllianceTechGetResearchGroupParameter>(&AllianceTechModule::TakeCoolDown);
  Listen().Success<AllianceTechDonateParameter>(&AllianceTechModule::TakeCoolDown);
  Listen().Success<AllianceTechClearCdTimeParameter>(&AllianceTechModule::TakeCoolDown);
  // The ranking belongs to the alliance that was left. Kept, it could go on counting a reward
  // there as claimable.
  Listen().Event(EventConstant::LEAVE_ALLIANCE, [this] { _donationRanks.reset(); });
  Listen().On(DBRefer::AllianceTechDatabase().OnBatchChanged, &AllianceTechModule::TellOfResearch);
  // It says whether a research is under way.
  Listen().On(DBRefer::AllianceExtDatabase().OnBatchChanged, &AllianceTechModule::TellOfResearch);
}

/// The badge in the alliance's window, and the main screen's, which counts it too.
void AllianceTechModule::TellOfResearch() {
  RaiseEvent(RedPointEvent(HudRedPointId::ID_ALLIANCE_TECH, AmountCanResearch()));
  ModuleRefer::AllianceModule().TriggerRedPointEvent();
}

// The event is raised on every call, also when the cool-down is emptied, so listeners should read
// the state again and not assume that a wait has begun.
void AllianceTechModule::SetTechCd(std::optional<AllianceTechCD> techCd) {
  _techCd = techCd;
  RaiseEvent(EventConstant::ALLIANCE_TECH_CD_UPDATE);
}

void AllianceTechModule::TakeCoolDown(const BaseServiceResponse& response) {
  // An answer without a cool_down object leaves the known cool-down as it was.
  if (const Json& coolDown = response.payload["cool_down"]; coolDown.IsObject()) {
    SetTechCd(DataUtils::ToObject<AllianceTechCD>(coolDown));
  }
}

// The stored cd is a moment in server time, so the rest is a difference: cd 1060 at time 1000
// gives 60. Once it has passed the result falls below zero, and -1 also stands for no known
// cool-down. Only a positive value means there is still time to wait.
int32_t AllianceTechModule::LeftTime() const {
  return _techCd ? static_cast<int32_t>(_techCd->cd - ServerTime::Now()) : -1;
}

// The alliance's row holds a single mark, which is compared with the id of a research and not with
// its group.
bool AllianceTechModule::IsTechMarked(int64_t researchId) const {
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  return alliance && alliance->tech_mark == researchId;
}

// Goes from the alliance's row to its job, and from the job's trace data to the group being
// researched. IsBusy, by contrast, is true for a job on any group.
bool AllianceTechModule::IsResearching(int32_t i_tech_group) const {
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  const auto trace = AllianceTechTraceData::GetData(
      alliance ? ModuleRefer::AllianceJobModule().GetAllianceJob(alliance->tech_job_id) : nullptr);
  return trace && trace->i_research_group == i_tech_group;
}

bool AllianceTechModule::IsBusy() const {
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  return alliance && alliance->tech_job_id > 0;
}

// The order of the checks decides between states that overlap. A filled technology whose research
// is running is Researching, not CanResearch, and a mastered one is reported before its donations
// are looked at. None means the player has no alliance, while Idle also covers a group without a
// row.
AllianceTechStatus AllianceTechModule::GetAllianceTechStatus(int32_t i_tech_group) const {
  using enum AllianceTechStatus;
  if (!ModuleRefer::PlayerModule().IsInAllince()) return None;
  const auto tech = RowOfTechnology(i_tech_group);
  if (!tech) return Idle;
  if (IsResearching(i_tech_group)) return Researching;
  if (tech->Researched()) return Mastered;
  const auto* level = ConfigRefer::AllianceResearchMainConfig().Find(tech->i_research);
  if (level && level->IsUnlimit()) return Unlimit;
  return IsFilled(*tech) ? CanResearch : Idle;
}

// Looks at donations only, so unlike GetAllianceTechStatus it stays true while a filled technology
// is being researched.
bool AllianceTechModule::IsExpFull(int32_t i_research_group) const {
  const auto tech = ModuleRefer::PlayerModule().IsInAllince() ? RowOfTechnology(i_research_group) : nullptr;
  return tech && IsFilled(*tech);
}

int32_t AllianceTechModule::GetHighestUnlockedTier() const {
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  const auto all = ConfigRefer::AllianceResearchTierConfig().Rows();
  std::vector<const AllianceResearchTierConfigCell*> tiers(all.begin(), all.end());
  // The loop below stops at the first tier out of reach, which is right only in ascending order.
  std::ranges::stable_sort(tiers, {}, &AllianceResearchTierConfigCell::Tier);
  int32_t highest = 0;
  for (const auto* tier : tiers) {
    const auto* needed = tier->ReqAllianceLevel2Cell();
    // With tiers 1, 2 and 3 needing levels 1, 5 and 10, an alliance of level 7 gets 2. A tier
    // without a level row needs nothing, and without an alliance the result stays 0.
    if (!alliance || (needed && alliance->level < needed->Level)) {
      break;
    }
    highest = tier->Tier;
  }
  return highest;
}

int32_t AllianceTechModule::AmountCanResearch() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // The result is 0 or 1, however many technologies are filled. The alliance's extended row is
  // required because IsBusy answers false without it, which would read as being free to start.
  return player.IsR4orAbove() && player.AllianceExt() && !IsBusy() &&
         DBRefer::AllianceTechDatabase().Any(&IsFilled);
}

// Gives 0 or 1, and 0 as long as no ranking has been received.
int32_t AllianceTechModule::AmountOfDonationReward() const {
  return _donationRanks && _donationRanks->RewardStatus() == AllianceDonationReward::CanClaim;
}

// Gives 1 only to a player of rank R4 or above while the leader is absent, otherwise 0.
int32_t AllianceTechModule::CheckLeaderShip() const {
  return ModuleRefer::PlayerModule().IsR4orAbove() && ModuleRefer::AllianceModule().IsLeaderAbsent();
}

// The minimum comes from the config row of the alliance's current level, and is 0 without an
// alliance or such a row.
int64_t AllianceTechModule::RewardMinDonation() const {
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  const auto* level =
      alliance ? ConfigRefer::AllianceLevelsConfig().GetByAllianceLevel(alliance->level) : nullptr;
  return level ? level->MinDonate : 0;
}

void AllianceTechModule::OnDonationRank(const BaseServiceResponse& response) {
  // Stored before any event is raised, as the badge count below reads it.
  _donationRanks = std::make_shared<AllianceDonationRankResponse>(
      DataUtils::ToObject<AllianceDonationRankResponse>(response.payload));
  // The pointer form of any_cast gives null for other or empty user data instead of throwing, so
  // only requests sent with an AllianceDonationRankSender raise the update event.
  if (const auto* sender = std::any_cast<AllianceDonationRankSender>(&response.GetUserData())) {
    RaiseEvent(AllianceDonationRankUpdateEvent(sender->tag));
  }
  ShowRewardBadge();
  ModuleRefer::AllianceModule().TriggerRedPointEvent();
}

/// On the tile of the ranking. The alliance's window marks the tile's page itself.
void AllianceTechModule::ShowRewardBadge() const {
  PriorityPointEvent change(HudPriorityPointId::ID_ALLIANCE_DONATION_REWARD, 0, AmountOfDonationReward());
  change.HideView = true;
  RaiseEvent(change);
}

void AllianceTechModule::OnRewardClaimed() {
  if (_donationRanks) {
    // Changes the ranking already held instead of asking for it again, and does so before the
    // badges are counted. Whoever shares this object sees the change too.
    _donationRanks->reward = "claimed";
  }
  ShowRewardBadge();
  ModuleRefer::AllianceModule().TriggerRedPointEvent();
  RaiseEvent(EventConstant::ALLIANCE_TECH_REWARD_CLAIMED);
}

// The rows it brings reach TellOfResearch through the database listener, not through a handler for
// this answer.
SentRequest AllianceTechModule::LoadGetAllianceResearch(const Lockable& lockable) const {
  return SendRequest(AllianceTechGetResearchParameter(), lockable);
}

SentRequest AllianceTechModule::LoadGetAllianceTechGroup(int32_t i_research_group) const {
  return SendRequest(AllianceTechGetResearchGroupParameter(i_research_group), Lockable::Screen());
}

// On success TakeCoolDown reads the new cool-down from the answer.
SentRequest AllianceTechModule::RequestAllianceTechDonate(int32_t i_research_group, int32_t i_research,
                                                          int32_t index, int64_t diamond,
                                                          const Lockable& lockable) const {
  return SendRequest(AllianceTechDonateParameter(i_research_group, i_research, index, diamond), lockable);
}

SentRequest AllianceTechModule::RequestAlianceTechResearch(int32_t i_research_group, int32_t i_research,
                                                           const Lockable& lockable) const {
  return SendRequest(AllianceTechResearchParameter(i_research_group, i_research), lockable);
}

SentRequest AllianceTechModule::RequestAllianceTechMark(int32_t i_research, bool isWanted,
                                                        const Lockable& lockable) const {
  // The request states the wish as a number, 1 to set the mark and 2 to remove it.
  return SendRequest(AllianceTechMarkParameter(i_research, isWanted ? 1 : 2), lockable);
}

SentRequest AllianceTechModule::RequestAllianceTechSpeedup(int64_t amount, const Lockable& lockable) const {
  return SendRequest(AllianceTechSpeedUpParameter(amount), lockable);
}

// The cool-down isn't touched here; it changes only when the answer brings a new one.
SentRequest AllianceTechModule::RequestAllianceTechClearCD(const Lockable& lockable) const {
  return SendRequest(AllianceTechClearCdTimeParameter(), lockable);
}

// Pass an AllianceDonationRankSender as userData to have its tag come back in the update event.
// With other data the ranking is stored and the badges are refreshed, but that event isn't raised.
SentRequest AllianceTechModule::LoadAllianceRankGetRank(int32_t index, std::any userData) const {
  return SendRequest(AllianceRankGetRankParameter(index), {}, std::move(userData));
}

// Success leads to OnRewardClaimed, which updates the ranking and the badges.
SentRequest AllianceTechModule::RequestAllianceRankClaimReward(const Lockable& lockable,
                                                               std::any userObject) const {
  return SendRequest(AllianceRankClaimRewardParameter(), lockable, std::move(userObject));
}

// OnRegister sets no handler for this answer, so a caller who wants the list has to listen for it.
SentRequest AllianceTechModule::LoadAwardsList() const {
  return SendRequest(AllianceRankGetAwardsListParameter());
}
