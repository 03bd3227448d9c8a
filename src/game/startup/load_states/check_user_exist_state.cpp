// Asks the device first, then the server.
#include "game/startup/load_states/check_user_exist_state.h"

#include "base/parse_number.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_exception.h"
#include "framework/service/service_manager.h"
#include "game/base/module_refer.h"
#include "game/base/preference_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/europe_module.h"
#include "game/ui/restart_dialogs.h"
#include "net/requests/call.h"
#include "util/format/player_prefs_ex.h"

// Settles whether the account is known, by a stored id if it matches and by a request otherwise.
// Enter takes the short way or sends the request, and OnCheckUser stores the answer in the modules
// that later states read. It needs the id and session key that AccountState stores.
void CheckUserExistState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("Check user exist Enter");
  // Registered before the request goes out; Exit removes it on either way.
  ServiceManager::Instance().AddResponseCallback(CallCheckUserParameter::SERVICE_EVENT_NAME,
                                                 To<&CheckUserExistState::OnCheckUser>(this));
  // A stored text that is no number gives an empty optional, which equals no id, so the server is
  // asked. The same happens when 42 is stored and 43 has logged in.
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // Whoever has finished the tutorial on this device is known to the server.
  if (ToLong(PlayerPrefsEx::GetString(PreferenceConstant::NEWBIE_COMPLETE)) == player.Kvid()) {
    ModuleRefer::NewbieModule().UserExist = true;
    Finish();
    return;
  }
  SendRequest(CallCheckUserParameter(player.Kvid(), player.PassportSessionKey));
}

void CheckUserExistState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("Check user exist Exit");
  ServiceManager::Instance().RemoveResponseCallback(CallCheckUserParameter::SERVICE_EVENT_NAME,
                                                    To<&CheckUserExistState::OnCheckUser>(this));
}

void CheckUserExistState::OnCheckUser(bool result, const BaseServiceResponse& response) {
  if (!result) {
    NLogger::Error("check user exist failed");
    // No Finish here: the state waits for the restart.
    Utils::RestartForNetError(LogException::ERROR_CHECK_USER_FAILED, {}, "ERROR_CHECK_USER_FAILED");
    return;
  }
  // Without an object both flags keep their values, and loading still goes on.
  if (response.payload.IsObject()) {
    ModuleRefer::NewbieModule().UserExist = response.payload["ret"].AsBool();
    ModuleRefer::EuropeModule().ShouldShowUserAgreement = response.payload["show_user_agreement"].AsBool();
  }
  Finish();
}
