// Who plays, and who is told so.
#include "game/startup/load_states/account_state.h"

#include "base/parse_number.h"
#include "engine/system/preferences.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_exception.h"
#include "framework/service/logging/logger_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/preference_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/account/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/ui_register.h"
#include "sdk/account_manager.h"
#include "sdk/device/outside_kits.h"
#include "sdk/pl_attribution_helper.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_payment.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/i18n.h"

// Logs in through the account SDK and spreads the resulting id to the parts that need it. Enter
// takes one of two ways: it starts the login, whose answer arrives in OnLogin, or it prepares the
// windows for a lost account, which Tick then opens. Only a login with a numeric id reaches
// Finish.
void AccountState::Enter() {
  BaseLoadState::Enter();
  TimeUtils::UpdateRecord("AccountState Enter");
  if (IsAccountLost()) {
    UIRegister::RegisterDescribedUI();  // before their turn
  } else {
    AccountManager::Instance().login(To<&AccountState::OnLogin>(this));
  }
}

void AccountState::Tick(float) {
  // Asked again at each tick, so the window comes back if it was closed while the account is still
  // lost.
  if (IsAccountLost() && !UIManager::Instance().IsOpened(UINameConstant::AbnormalLoginMediator)) {
    OfferOtherAccounts();
  }
}

/// Until the player has chosen one, which restarts the game.
bool AccountState::IsAccountLost() {
  // Both must hold: with lost preferences but a user still known to the SDK, the normal login goes
  // ahead.
  return engine::Preferences::WereLost() && PLAccount::GetInstance().getCurrentUser() == nullptr;
}

void AccountState::OfferOtherAccounts() {
  Open<AbnormalLoginMediator>(
      {.reason = 0, .end_time = 0, .msg = {}, .notice = Utils::I18N("account_lost_description")});
}

void AccountState::Exit() {
  BaseLoadState::Exit();
  TimeUtils::UpdateRecord("AccountState Exit");
}

void AccountState::OnLogin(int code, const std::string&, const PLUser* user) {
  // Neither use of this calls Finish, so loading stays here until the restart.
  const auto fail = [] {
    Utils::RestartForNetError(LogException::ERROR_LOGIN_ACCOUNT_FAILED, {}, "ERROR_LOGIN_ACCOUNT_FAILED");
  };
  if (code != 0 || user == nullptr) {
    fail();
    return;
  }
  const std::string& id = user->UserId;
  // The game uses the id as a number, while the SDKs below get the text as it came.
  const std::optional<int64_t> number = ToLong(id);
  if (!number) {
    NLogger::Log("AccountState login fail userId = {0}", id);
    fail();
    return;
  }
  // Comes after both checks, so a failed login does not accept the loss.
  engine::Preferences::AcceptLoss();
  const int64_t kvid = *number;
  PlayerPrefsEx::SetLong(PreferenceConstant::KVID, kvid);
  LoggerManager::Instance().Kvid = kvid;
  PlayerModule& player = ModuleRefer::PlayerModule();
  // CheckUserExistState later sends this id and the session key to the game server, so they must
  // be set before Finish.
  player.SetKvid(kvid);
  player.PassportSessionKey = user->SessionKey;
  player.KvidCreateTs = user->UserIdCreateTs;
  NLogger::Log("AccountState login success userId = {0}", kvid);
  PLBI::GetInstance().passportUserLoggedIn(id, player.KvidCreateTs);
  PLPayment::GetInstance().passportUserLoggedIn(id, player.KvidCreateTs);
  PLAttributionHelper::GetInstance().passportUserLoggedIn(id, player.KvidCreateTs);
  CustomerSupportKit::Current()->SetUserId(std::to_string(kvid));
  Finish();
}
