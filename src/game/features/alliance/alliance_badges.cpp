// The counts on the alliance's badges.
#include "data/db/alliance_gift.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/red_point_events.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/alliance/help/speed_up_kinds.h"
#include "game/features/alliance_economy/gifts/alliance_package_module.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/alliance_territory/ceremony/alliance_ceremony_module.h"
#include "game/features/alliance_territory/vault/alliance_vault_module.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/military/wars/war_list_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "net/requests/call.h"
#include "util/localization/day_marks.h"

namespace {

// Counts what waits for a member. Applicants add 1 however many there are, since they enter as a
// bool: three applicants and 2 from the war list make 3 before the packages and the vault are
// added.
int32_t RedPointsOfMember(const AllianceModule& alliances, const PlayerModule& player) {
  const bool hasApplicants =
      player.IsR4orAbove() && !alliances.GetAllApplyMember(player.AllianceID()).empty();
  return hasApplicants + ModuleRefer::WarListModule().RedPoint() +
         ModuleRefer::AlliancePackageModule().GetRedPoint() +
         ModuleRefer::AllianceVaultModule().WantsAttention();
}

// Someone without an alliance sees the number of his invitations and applications. With none
// pending, the flag adds a single point, but not while the newbie module is running.
int32_t RedPointsOfOutsider(const AllianceModule& alliances, const PlayerModule& player) {
  const auto pending = static_cast<int32_t>(alliances.GetAllInviteAndApply(player.Uid()).size());
  return pending > 0 ? pending
                     : alliances.isShowNoneAllinceRedPoint && !ModuleRefer::NewbieModule().IsRunning();
}

}  // namespace

// Called from OnRegister. Each source leads to a full recount of both numbers, so a handler needs
// to know nothing of what has changed. A new source for a count needs its listener here, or the
// badge stays as it was until something else triggers it.
void AllianceModule::ListenForBadges() {
  Listen().Success<CallInitParameter>(&Self::TriggerRedPointEvent);
  Listen().Push(PUSH_END_RALLY, &Self::TriggerRedPointEvent);
  Listen().On(DBRefer::AllianceInviteApplyDatabase().OnBatchChanged, &Self::TriggerRedPointEvent);
  Listen().On(DBRefer::PackageDatabase().OnBatchChanged, &Self::TriggerRedPointEvent);
  Listen().On(DBRefer::AllianceIapGiftReceivedDatabase().OnBatchChanged, &Self::TriggerRedPointEvent);
  Listen().On(DBRefer::AllianceIapGiftCanSendDatabase().OnBatchChanged, &Self::TriggerRedPointEvent);
  // Help has a badge of its own besides the alliance's, so it goes through a handler that updates
  // both.
  Listen().On(DBRefer::AllianceHelpDatabase().OnBatchChanged, &Self::OnAllianceHelpDataModified);
  // GetAllianceSpeedCount can fall back on a value kept per day, which a new day changes without
  // any row changing.
  Listen().Event<DayChangedEvent>(&Self::TriggerRedPointEvent);
}

// Gives 0 until the player's own row is there. After that, outsiders and members are counted from
// entirely different sources.
int32_t AllianceModule::GetHudRedPointCount() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (!player.UserInfo()) {
    return 0;
  }
  if (!player.IsInAllince()) {
    return RedPointsOfOutsider(*this, player);
  }
  // A full store of speed-ups adds 1 at most, even if both the building and the research store are
  // full.
  return RedPointsOfMember(*this, player) + ModuleRefer::AllianceTechModule().AmountCanResearch() +
         HasAllianceSpeedMax();
}

int32_t AllianceModule::GetHudPriorityPointCount() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (!player.UserInfo() || !player.IsInAllince()) {
    return 0;  // all of it is found in the alliance's window only
  }
  return GetValidHelpCount() + GetAllianceManageRedPointCount() + GetAllianceSpeedCount() +
         ModuleRefer::AllianceCeremonyModule().GetAllActivityCanClaim() +
         ModuleRefer::AlliancePackageModule().GetYellowPoint();
}

int32_t AllianceModule::GetAllianceManageRedPointCount() const {
  return ModuleRefer::AllianceTechModule().AmountOfDonationReward();
}

// Counts only the calls that this player can answer, not all that are open in the table.
int32_t AllianceModule::GetValidHelpCount() const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const auto calls = DBRefer::AllianceHelpDatabase().All(
      [uid](const AllianceHelpDatabaseCell& call) { return call.CanBeAnsweredBy(uid); });
  return static_cast<int32_t>(calls.size());
}

bool AllianceModule::HasAllianceSpeedMax() const {
  return BuildingSpeedUps.IsStoreFull() || ResearchSpeedUps.IsStoreFull();
}

// With 2 building and 3 research speed-ups held the count is 5. With none held, it comes from the
// day's mark under CahceOpenTime.
int32_t AllianceModule::GetAllianceSpeedCount() const {
  const int64_t held = BuildingSpeedUps.Held() + ResearchSpeedUps.Held();
  return held > 0 ? static_cast<int32_t>(held) : Utils::GetCacheToday(CahceOpenTime, 1);
}

// Sends both numbers in one event, the red count before the priority count.
void AllianceModule::TriggerRedPointEvent() const {
  RaiseEvent(
      PriorityPointEvent(HudPriorityPointId::ID_ALLIANCE, GetHudRedPointCount(), GetHudPriorityPointCount()));
}

// The help badge has no red count, hence the 0. The alliance's badge follows because its priority
// count includes the same calls.
void AllianceModule::OnAllianceHelpDataModified() {
  RaiseEvent(PriorityPointEvent(HudPriorityPointId::ID_ALLIANCE_HELP, 0, GetValidHelpCount()));
  TriggerRedPointEvent();
}
