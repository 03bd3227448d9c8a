// Keeps the pension's log.
#include "game/features/military/pension/pension_module.h"

#include "data/db/city_ext.h"
#include "framework/core/data_utils.h"
#include "framework/ui/ui_manager.h"
#include "game/base/listener_switch.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "net/requests/blood_money.h"

REGISTER_MODULE(PensionModule);

void PensionRecord::ReadJson(const Json& token) {
  timestamp = token["timestamp"].AsLong();
  killing_reward = token["killing_reward"].AsInt();
  lose_reward = token["lose_reward"].AsInt();
}

void PensionSummaryPayload::ReadJson(const Json& token) {
  logs = DataUtils::ToObject<std::vector<PensionRecord>>(token["logs"]);
}

void PensionModule::OnRegister() {
  Listen(ListenerSwitch::On);
}
void PensionModule::OnRemove() {
  Listen(ListenerSwitch::Off);
}

void PensionModule::Listen(const ListenerSwitch& turn) {
  turn.Answer(BloodMoneyGetLogsParameter::SERVICE_EVENT_NAME, To<&PensionModule::OnGetPensionResponse>(this));
  turn.Answer(BloodMoneyClaimParameter::SERVICE_EVENT_NAME, To<&PensionModule::OnPensionClaimResponse>(this));
}

bool PensionModule::HasPensionLog() const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city && (city->killing_reward > 0 || city->lose_reward > 0);
}

void PensionModule::OpenPensionUI() const {
  UIManager::Instance().Open(UINameConstant::PensionUIMediator, _pensionSummary);
}

void PensionModule::OnGetPensionResponse(bool success, const BaseServiceResponse& response) {
  if (success) {
    _pensionSummary = DataUtils::ToObject<std::shared_ptr<PensionSummaryPayload>>(response.payload);
  }
  pensionLogChanged();
}

void PensionModule::OnPensionClaimResponse(bool success, const BaseServiceResponse&) {
  if (!success) {
    return;
  }
  if (_pensionSummary) {
    _pensionSummary->logs.clear();
  }
  pensionLogChanged();
}
