// The acceptance goes out as soon as the player has an id.
#include "game/startup/europe_module.h"

#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "net/requests/player.h"
#include "sdk/pl_bi.h"

REGISTER_MODULE(EuropeModule);

void EuropeModule::OnRegister() {
  Listen().EveryFrame(&EuropeModule::Tick);
  Listen().Success<PlayerAgreeUserAgreementParameter>([] { HitBI(3); });
}

void EuropeModule::ShowUserAgreement() {
  HitBI(0);
  UIManager::Instance().Open(UINameConstant::UserAgreementUIMediator);
}

void EuropeModule::HitBI(int state) {
  PLBI::GetInstance().traceEvent("europe_policy", {}, Json::Object({{"state", std::to_string(state)}}));
}

void EuropeModule::Tick() {
  if (ShouldConfirm && ModuleRefer::PlayerModule().Uid() > 0) {
    HitBI(2);
    ShouldConfirm = false;
    SendRequest(PlayerAgreeUserAgreementParameter());
  }
}
