// The acceptance goes out as soon as the player has an id.
#include "game/startup/europe_module.h"

#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "net/requests/player.h"
#include "sdk/pl_bi.h"
#include "util/format/player_prefs_ex.h"

// Keeps an acceptance on the device until the server has confirmed it. Accept stores the account's
// id and sets ShouldConfirm, Tick sends the request once the player has a uid, and the successful
// answer deletes the stored id.
REGISTER_MODULE(EuropeModule);

namespace {

constexpr const char* AcceptedBy = "USER_AGREEMENT_ACCEPTED_KVID";

}  // namespace

void EuropeModule::OnRegister() {
  Listen().EveryFrame(&EuropeModule::Tick);
  Listen().Success<PlayerAgreeUserAgreementParameter>([] {
    HitBI(3);
    ForgetAcceptance();
  });
}

void EuropeModule::Accept() {
  ShouldConfirm = true;
  PlayerPrefsEx::SetLong(AcceptedBy, ModuleRefer::PlayerModule().Kvid());
  PlayerPrefsEx::Save();
}

void EuropeModule::ForgetAcceptance() {
  PlayerPrefsEx::DeleteKey(AcceptedBy);
}

void EuropeModule::ShowUserAgreement() {
  // The stored id is compared, not just looked for, so an acceptance by another account on the
  // same device does not count.
  if (PlayerPrefsEx::HasKey(AcceptedBy) &&
      PlayerPrefsEx::GetLong(AcceptedBy) == ModuleRefer::PlayerModule().Kvid()) {
    ShouldConfirm = true;
    return;
  }
  HitBI(0);
  UIManager::Instance().Open(UINameConstant::UserAgreementUIMediator);
}

void EuropeModule::HitBI(int state) {
  PLBI::GetInstance().traceEvent("europe_policy", {}, Json::Object({{"state", std::to_string(state)}}));
}

void EuropeModule::Tick() {
  if (ShouldConfirm && ModuleRefer::PlayerModule().Uid() > 0) {
    HitBI(2);
    // Cleared before sending, or each following frame would send again. The stored id stays until
    // a success, so after a failure ShowUserAgreement can set the flag anew.
    ShouldConfirm = false;
    SendRequest(PlayerAgreeUserAgreementParameter());
  }
}
