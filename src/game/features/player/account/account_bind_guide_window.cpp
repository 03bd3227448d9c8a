// AccountBindGuideUIMediator: asks the player, once, to bind the account.
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/preference_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/account/parameters.h"
#include "game/ui/kit.h"
#include "util/format/player_prefs_ex.h"

// Offers two choices, to put the binding off or to go on to AccountManagementUIMediator. Opening
// it records in the player's own preferences that the guide was shown, and closing it by either
// button raises SHOW_NEXT_POPUP, so that waiting popups can follow.
class AccountBindGuideUIMediator : public Window<> {
 public:
  using Self = AccountBindGuideUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override { RaiseEvent(EventConstant::SHOW_NEXT_POPUP); }
  void OnBindClicked();
};

REGISTER_WINDOW(AccountBindGuideUIMediator);

void AccountBindGuideUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_protect_your_city");
  Pane row = window.Row();
  row.Stage().Size(190, 190).Image("sp_icon_account_safe");
  row.Paragraph("account_bind_guide_description");
  window.Foot().Button("id_uppercase_not_now", &Self::CloseSelf);
  window.Foot().Button("id_uppercase_bind_account", &Self::OnBindClicked);
}

void AccountBindGuideUIMediator::OnOpen() {
  // Written on opening and not on a button, so it is set whatever the player then chooses.
  PlayerPrefsEx::SetIntByUid(AccountConstant::BINDING_GUIDE, 1);
  if (ModuleRefer::NewbieModule().IsRunning()) {
    // Closing goes through OnClose, so the next popup is still announced when the tutorial
    // suppresses this one.
    CloseSelf();
  }
}

void AccountBindGuideUIMediator::OnBindClicked() {
  CloseSelf();
  Open<AccountManagementUIMediator>();
}
