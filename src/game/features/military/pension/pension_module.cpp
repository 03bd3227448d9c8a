// Keeps the pension's log.
#include "game/features/military/pension/pension_module.h"

#include "data/db/city_ext.h"
#include "framework/core/data_utils.h"
#include "framework/service/send_request.h"
#include "framework/ui/ui_manager.h"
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
  // Answer also reports failures, hence the success flag of the handler; the claim below matters
  // only when it succeeds.
  Listen().Answer<BloodMoneyGetLogsParameter>(&Self::OnGetPensionResponse);
  Listen().Success<BloodMoneyClaimParameter>(&Self::ClearPensionLog);
}

// The caller gets nothing back. Whoever wants the log listens to pensionLogChanged before calling
// this.
void PensionModule::SendGetPensionLogs() const {
  SendRequest(BloodMoneyGetLogsParameter());
}

// Reads the city's sums, not the log; either one above 0 is enough, and without city data the
// answer is false.
bool PensionModule::HasPensionLog() const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city && (city->killing_reward > 0 || city->lose_reward > 0);
}

void PensionModule::OpenPensionUI() const {
  UIManager::Instance().Open(UINameConstant::PensionUIMediator);
}

void PensionModule::OnGetPensionResponse(bool success, const BaseServiceResponse& response) {
  // A failed load keeps the former log but still raises the signal, so listeners are told in
  // either case.
  if (success) {
    _pensionSummary = DataUtils::ToObject<PensionSummaryPayload>(response.payload);
  }
  pensionLogChanged();
}

/// What has been claimed is gone.
void PensionModule::ClearPensionLog() {
  _pensionSummary.logs.clear();
  pensionLogChanged();
}
