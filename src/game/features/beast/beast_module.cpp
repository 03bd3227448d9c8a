// What the beast altar keeps, and the news of the beasts' level.
#include "game/features/beast/beast_module.h"

#include "data/config/beast.h"
#include "data/db/beast_altar.h"
#include "data/db/user_job.h"
#include "game/base/job_constant.h"
#include "game/base/listener_switch.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_utils.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/game_popup_module.h"
#include "net/requests/beast.h"
#include "net/requests/city.h"

REGISTER_MODULE(BeastModule);

namespace {

std::shared_ptr<BeastAltarDatabaseCell> Altar() {
  return DBRefer::BeastAltarDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
}

}  // namespace

void BeastModule::OnRegister() {
  Listen(ListenerSwitch::On);
}
void BeastModule::OnRemove() {
  Listen(ListenerSwitch::Off);
}

void BeastModule::Listen(const ListenerSwitch& turn) {
  turn.Change(DBRefer::BeastAltarDatabase().OnBatchChanged, To<&BeastModule::OnAltarChanged>(this));
  turn.Answer(BeastNotifyLastLevelParameter::SERVICE_EVENT_NAME,
              To<&BeastModule::OnBeastNotifyLevelupCallback>(this));
  turn.Answer(CityCollectBeastParameter::SERVICE_EVENT_NAME, To<&BeastModule::OnResponse>(this));
}

int64_t BeastModule::GetFirstBeastJobId() const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const auto job = DBRefer::UserJobDatabase().First([uid](const UserJobDatabaseCell& row) {
    return row.uid == uid && row.event_type == UserJobConstant::FIRST_BEAST;
  });
  return job ? job->job_id : 0;
}

int64_t BeastModule::GetGeneCount() const {
  const auto altar = Altar();
  return altar ? altar->gene_fragment : 0;
}

int64_t BeastModule::GetMilitaryExp() const {
  const auto altar = Altar();
  return altar ? altar->military_exp : 0;
}

bool BeastModule::ReachedMaxConfigLevel() const {
  const auto altar = Altar();
  return altar && altar->beast_level >= static_cast<int32_t>(ConfigRefer::BeastLevelConfig().Count());
}

void BeastModule::CheckBeastLevelup() {
  if (!CityUtils::IsPlayerInCity() || ModuleRefer::NewbieModule().IsRunning()) {
    return;
  }
  const auto altar = Altar();
  const int32_t next = LastNotifyLevel + 1;
  if (altar && altar->beast_level >= std::max(next, 2) && _alreadyDisplay.insert(next).second) {
    const auto parameter = std::make_shared<BeastSquadLevelupParameter>();
    parameter->level = next;
    ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::BeastSquadLevelupUIMediator, parameter);
  }
}

void BeastModule::OnBeastNotifyLevelupCallback(bool success, const BaseServiceResponse& response) {
  if (const Json* level = success ? response.payload.Find("beast_last_notify_level") : nullptr) {
    LastNotifyLevel = level->AsInt();
    CheckBeastLevelup();
  }
}

ServiceResult BeastModule::CollectHealBeast(int64_t i_slot, Ref<engine::RectTransform> lockable,
                                            OnAnswer callback) {
  return ServiceManager::Instance().Send(std::make_shared<CityCollectBeastParameter>(i_slot), lockable,
                                         std::move(callback));
}

void BeastModule::OnResponse(bool success, const BaseServiceResponse& response) {
  if (const auto* callback = response.UserDataAs<OnAnswer>()) {
    (*callback)(success, response);
  }
}
