// The cool-down of donations, and the counts of the research's badges.
#include "game/features/alliance_economy/tech/alliance_tech_module.h"

#include "base/json.h"
#include "data/config/alliance_research.h"
#include "data/db/alliance_economy.h"
#include "framework/core/server_time.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/red_point_events.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "net/requests/alliance_rank.h"
#include "net/requests/alliance_tech.h"

REGISTER_MODULE(AllianceTechModule);

void AllianceTechCD::ReadJson(const Json& token) {
  cd = token["cd"].AsInt();
  can_donation = token["can_donation"].AsInt();
}

void AllianceTechModule::OnRegister() {
  Listen().Success<AllianceRankGetRankParameter>(&AllianceTechModule::OnDonationRank);
  Listen().On(DBRefer::AllianceTechDatabase().OnBatchChanged, [this] {
    EventManager::Instance().TriggerEvent(
        RedPointEvent(HudRedPointId::ID_ALLIANCE_TECH, AmountCanResearch()));
  });
}

SentRequest AllianceTechModule::LoadGetAllianceResearch(const Lockable& lockable) const {
  return SendRequest(AllianceTechGetResearchParameter(), lockable);
}

int32_t AllianceTechModule::AmountCanResearch() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto alliance = player.AllianceExt();
  if (!player.IsR4orAbove() || !alliance || alliance->tech_job_id > 0) {
    return 0;
  }
  return DBRefer::AllianceTechDatabase().Any([](const AllianceTechDatabaseCell& tech) {
    const auto* level = ConfigRefer::AllianceResearchMainConfig().Find(tech.i_research);
    return level && !level->IsUnlimit() && tech.donation >= level->TotalExp();
  });
}

int32_t AllianceTechModule::CheckLeaderShip() const {
  return ModuleRefer::PlayerModule().IsR4orAbove() && ModuleRefer::AllianceModule().IsLeaderAbsent();
}

void AllianceTechModule::OnDonationRank(const BaseServiceResponse& response) {
  _canClaimDonationReward = response.payload["reward"].AsText() == "unclaimed";
  if (_canClaimDonationReward) {
    EventManager::Instance().TriggerEvent(RedPointEvent(HudPriorityPointId::ID_ALLIANCE_DONATION_REWARD, 1));
    EventManager::Instance().TriggerEvent(RedPointEvent(HudPriorityPointId::ID_ALLIANCE_MANAGE, 1));
  }
  ModuleRefer::AllianceModule().TriggerRedPointEvent();
}

void AllianceTechModule::SetTechCd(std::optional<AllianceTechCD> techCd) {
  _techCd = techCd;
  EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::ALLIANCE_TECH_CD_UPDATE));
}

int32_t AllianceTechModule::LeftTime() const {
  return _techCd ? static_cast<int32_t>(_techCd->cd - ServerTime::Instance().ServerTimestampInSeconds()) : -1;
}
