// Watches the agreement's two flags.
#include "game/startup/load_states/europe_state.h"

#include "framework/core/time_utils.h"
#include "game/base/module_refer.h"
#include "game/startup/europe_module.h"

// Enter shows the agreement if its flag is set, and Tick finishes once the flag is clear or the
// player has confirmed. CheckUserExistState may set that flag from the server's answer, so it has
// to run first.
void EuropeState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("EuropeState Enter");
  if (ModuleRefer::EuropeModule().ShouldShowUserAgreement) {
    ModuleRefer::EuropeModule().ShowUserAgreement();
  } else {
    EuropeModule::ForgetAcceptance();  // the next agreement is another one
  }
}

void EuropeState::Tick(float) {
  const EuropeModule& agreement = ModuleRefer::EuropeModule();
  // With nothing to show, the first tick finishes the state.
  if (!agreement.ShouldShowUserAgreement || agreement.ShouldConfirm) {
    Finish();
  }
}

void EuropeState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("EuropeState Exit");
}
