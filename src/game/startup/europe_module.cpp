// The acceptance goes out as soon as the player has an id.
#include "game/startup/europe_module.h"

#include "framework/core/game_facade.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "net/requests/player.h"
#include "sdk/pl_bi.h"

REGISTER_MODULE(EuropeModule);

void EuropeModule::OnRegister() {
  GameFacade::Instance().AddTicker(this);
  ServiceManager::Instance().AddResponseCallback(PlayerAgreeUserAgreementParameter::SERVICE_EVENT_NAME,
                                                 To<&EuropeModule::OnPlayerAgreeUserAgreement>(this));
}

void EuropeModule::OnRemove() {
  GameFacade::Instance().RemoveTicker(this);
  ServiceManager::Instance().RemoveResponseCallback(PlayerAgreeUserAgreementParameter::SERVICE_EVENT_NAME,
                                                    To<&EuropeModule::OnPlayerAgreeUserAgreement>(this));
}

void EuropeModule::ShowUserAgreement() {
  HitBI(0);
  UIManager::Instance().Open(UINameConstant::UserAgreementUIMediator);
}

void EuropeModule::HitBI(int state) {
  PLBI::GetInstance().traceEvent("europe_policy", {}, Json::Object({{"state", std::to_string(state)}}));
}

void EuropeModule::Tick(float) {
  if (ShouldConfirm && ModuleRefer::PlayerModule().Uid() > 0) {
    HitBI(2);
    ShouldConfirm = false;
    SendRequest(PlayerAgreeUserAgreementParameter());
  }
}

void EuropeModule::OnPlayerAgreeUserAgreement(bool result, const BaseServiceResponse&) {
  if (result) {
    HitBI(3);
  }
}
