// AbnormalLoginMediator: tells a player why he can't get into his account, and offers the ways out.
#include <array>

#include "framework/core/time_utils.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/account/account_utils.h"
#include "game/features/player/account/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/player/support/customer_support_service.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "game/ui/restart_dialogs.h"
#include "sdk/account_manager.h"

// Shows the ban notice as a popup with three ways out: a new account, another account, or support.
// The text is built by AbnormalLoginParameter::NoticeText, which is defined here too. A new
// account takes a confirmation first, then CreateNewAccount sends the request, and the game
// restarts once the answer has been adopted. Closing the window calls Utils::RestartUnlessArrived.
class AbnormalLoginMediator : public Window<AbnormalLoginParameter> {
 public:
  using Self = AbnormalLoginMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AbnormalLoginParameter& ban) override { hint->SetText(ban.NoticeText()); }
  void OnClose() override { Utils::RestartUnlessArrived(); }
  bool IsRespondZBlock() override { return false; }
  void OnStartNewGame();
  // Static, so that neither the confirmation box nor the request holds a pointer to this window,
  // which may be gone before they call back.
  static void CreateNewAccount();
  void OnSwitchAccount() { Open<AccountSwitchUIMediator>(); }
  void OnContact();

  Ref<engine::Text> hint;
  Ref<engine::Button> _startNewGameButton;
  Ref<engine::Button> _switchAccountButton;
  Ref<engine::Button> contactButton;
};

REGISTER_WINDOW(AbnormalLoginMediator);

std::string AbnormalLoginParameter::NoticeText() const {
  constexpr std::array Reasons{"abnormal",        "software", "gains",
                               "resource_buying", "puppet",   "resource_selling"};
  // Reasons count from 1, so 6 is the last valid one. Anything else falls back to the ready-made
  // notice text. The signed std::ssize keeps the comparison with the int free of sign conversion.
  if (reason < 1 || reason > std::ssize(Reasons)) {
    return notice;
  }
  // Reason 5 with an end time of -1 gives account_ban_puppet_permanent; with a positive end time
  // the key ends in temporary.
  const std::string key =
      Format("account_ban_{0}_{1}", Reasons[reason - 1], end_time < 0 ? "permanent" : "temporary");
  // Placeholder 1, the local date and time, is filled only for a positive end time.
  return end_time <= 0 ? Utils::I18N(key, "0", msg)
                       : Utils::I18N(key, "0", msg, "1", TimeUtils::UnixTimeStmapToLocalDateTime(end_time));
}

void AbnormalLoginMediator::Describe(WindowDescription<Self>& window) {
  // The sample, with reason 2 and a positive end time, shows the text
  // account_ban_software_temporary with the message in placeholder 0 and a date in 2030.
  window.Popup("id_uppercase_notice")
      .Layer(UIMediatorType::TopMostHud)
      .Priority(2000)
      .Size(900, 0)
      .Sample(
          [] { return AbnormalLoginParameter{.reason = 2, .end_time = 1'900'000'000, .msg = "Lord5001"}; });
  Pane row = window.Row();
  row.Image("sp_icon_warning").Size(110, 110);
  row.Paragraph(BIND(hint, "p_text_hint"));
  Pane foot = window.Foot();
  // Marked red because it leads away from the present account; the click only opens a
  // confirmation.
  foot.Button(BIND(_startNewGameButton, "p_btn_new_game"), "id_uppercase_start_new_game",
              &Self::OnStartNewGame)
      .Red();
  foot.Button(BIND(_switchAccountButton, "p_btn_switch"), "id_uppercase_switch_account",
              &Self::OnSwitchAccount);
  foot.Button(BIND(contactButton), "id_uppercase_contact_support", &Self::OnContact);
}

void AbnormalLoginMediator::OnStartNewGame() {
  // The callback is a plain function pointer, so the box can outlive this window. Nothing is
  // requested until the player confirms.
  Open<MessageBoxTwoTopmostMediator>({.title = Utils::I18N("id_uppercase_warning"),
                                      .content = Utils::I18N("account_not_bound_second_warning"),
                                      .confirmCallback = &Self::CreateNewAccount,
                                      .buttonState = MessageBoxButtonState::cancelGreen});
}

/// The device belongs to the new account as soon as the answer comes, also when the notice is closed by then.
/// Without one, the notice stays: there is no other way on.
void AbnormalLoginMediator::CreateNewAccount() {
  AccountManager::Instance().createNewAccount([](int32_t code, const std::string&, const PLUser* user) {
    // The order matters: a failure code is reported first, then the user is checked for null
    // before it is dereferenced. AdoptNewAccount runs only for a usable answer, and the restart
    // follows only if it accepts the account.
    if (!AccountUtils::ToastIfFailed(code) && user != nullptr && AccountUtils::AdoptNewAccount(*user)) {
      Utils::RestartGame();
    }
  });
}

void AbnormalLoginMediator::OnContact() {
  // Only the account id is real here. Fixed texts fill in for the name and the server, so the
  // conversation can open without a player row.
  CustomerSupportService::ShowConversation(
      "UnknownUserName", std::to_string(ModuleRefer::PlayerModule().Kvid()), "UnknownServerId");
}
