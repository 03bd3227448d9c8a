// The cool-down of donations.
#include "game/features/alliance_economy/tech/alliance_tech_module.h"

#include "base/json.h"
#include "framework/core/server_time.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"

REGISTER_MODULE(AllianceTechModule);

void AllianceTechCD::ReadJson(const Json& token) {
  cd = token["cd"].AsInt();
  can_donation = token["can_donation"].AsInt();
}

void AllianceTechModule::SetTechCd(std::optional<AllianceTechCD> techCd) {
  _techCd = techCd;
  EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::ALLIANCE_TECH_CD_UPDATE));
}

int32_t AllianceTechModule::LeftTime() const {
  return _techCd ? static_cast<int32_t>(_techCd->cd - ServerTime::Instance().ServerTimestampInSeconds()) : -1;
}
