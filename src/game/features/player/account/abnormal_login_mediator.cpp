// Text of the ban, and a new account.
#include "game/features/player/account/abnormal_login_mediator.h"

#include <charconv>

#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "game/ui/message_boxes.h"
#include "game/ui/restart_dialogs.h"
#include "sdk/account_manager.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

// Shows the ban notice and handles its two ways out. OnOpen turns the parameter into text through
// NoticeText. Starting a new game passes through a confirmation box, then a request to
// AccountManager, whose answer arrives in OnNewAccount; that stores the new identity in
// PlayerModule and restarts the game. Switching accounts just opens another window.
REGISTER_WINDOW(AbnormalLoginMediator);

void AbnormalLoginMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SystemMsg).Priority(9000).Size(760, 0);
  window.Sample([] {
    // Sample data: reason 1 with a positive end time gives the key account_ban_abnormal_temporary
    // and a date in 2030.
    const auto ban = std::make_shared<Parameter>();
    ban->reason = 1;
    ban->end_time = 1'900'000'000;
    return ban;
  });
  window.Bind(FIELD(tile), "p_text_title").Label("id_uppercase_notice");
  window.Bind(FIELD(close_button), "p_comp_btn_close");
  window.Bind(FIELD(hint), "p_text_hint").Size(700, 160);
  window.Bind(FIELD(_startNewGameButton), "p_btn_new_game").Click(&Self::OnStartNewGame);
  window.Bind(FIELD(_startNewGameText), "p_text_new_game").Label("id_uppercase_start_new_game");
  window.Bind(FIELD(_switchAccountButton), "p_btn_switch").Click(&Self::OnSwitchAccount);
  window.Bind(FIELD(_switchAccountText), "p_text_switch").Label("id_uppercase_switch_account");
}

std::string AbnormalLoginMediator::NoticeText(const Parameter& ban) {
  static constexpr const char* Reasons[] = {"abnormal",        "software", "gains",
                                            "resource_buying", "puppet",   "resource_selling"};
  // Reasons count from 1 while the array counts from 0, so 3 selects "gains". Values such as 0 or
  // 7 give an empty notice instead of reading outside the array.
  if (ban.reason < 1 || ban.reason > static_cast<int>(std::size(Reasons))) {
    return {};
  }
  // Reason 4 with an end time of -1 gives account_ban_resource_buying_permanent. The localization
  // needs a text for each such combination.
  const std::string key =
      Format("account_ban_{0}_{1}", Reasons[ban.reason - 1], ban.end_time < 0 ? "permanent" : "temporary");
  // The date fills placeholder 1 and is passed only for a positive end time; placeholder 0 is the
  // message in both cases.
  return ban.end_time <= 0
             ? Utils::I18N(key, "0", ban.msg)
             : Utils::I18N(key, "0", ban.msg, "1", TimeUtils::UnixTimeStmapToLocalDateTime(ban.end_time));
}

void AbnormalLoginMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // A missing parameter or one of another type makes the cast null, and the hint is left
  // untouched.
  if (const auto ban = std::dynamic_pointer_cast<Parameter>(parameter)) {
    hint->SetText(NoticeText(*ban));
  }
}

void AbnormalLoginMediator::OnStartNewGame() {
  const auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = Utils::I18N("id_uppercase_warning");
  box->content = Utils::I18N("account_not_bound_second_warning");
  box->buttonState = MessageBoxButtonState::cancelGreen;
  // The account is requested only after the player confirms. Both callbacks use this window, so
  // both are tied to it with While.
  box->confirmCallback = Delegate<void()>::While(this, [this] {
    AccountManager::Instance().createNewAccount(Delegate<void(int, const std::string&, const PLUser*)>::While(
        this, [this](int code, const std::string&, const PLUser* user) { OnNewAccount(code, user); }));
  });
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoTopmostMediator, box);
}

void AbnormalLoginMediator::OnNewAccount(int code, const PLUser* user) {
  if (code == 0 && user != nullptr) {
    const std::string& id = user->UserId;
    int64_t kvid = 0;
    const auto [end, error] = std::from_chars(id.data(), id.data() + id.size(), kvid);
    // The whole id must be a number that fits 64 bits. "12a" stops before the end, and too many
    // digits set an error; both are logged and nothing is stored.
    if (!id.empty() && error == std::errc() && end == id.data() + id.size()) {
      PlayerModule& player = ModuleRefer::PlayerModule();
      // The id, session key and creation time belong together and have to be in place before the
      // restart below.
      player.SetKvid(kvid);
      player.PassportSessionKey = user->SessionKey;
      player.KvidCreateTs = user->UserIdCreateTs;
      NLogger::Log("AccountState createNewAccount success userId = {0}", kvid);
      Utils::RestartGame();
    } else {
      NLogger::Log("AccountState createNewAccount fail userId = {0}", id);
    }
  }
  // Reached after a failure too, so the notice closes whatever the answer was.
  CloseSelf();
}

void AbnormalLoginMediator::OnSwitchAccount() {
  UIManager::Instance().Open(UINameConstant::AccountSwitchUIMediator);
}
