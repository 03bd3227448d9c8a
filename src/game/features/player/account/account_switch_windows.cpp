// AccountSwitchUIMediator offers the platforms to sign in with; AccountSwitchConfirmUIMediator warns a player
// who couldn't come back. Both lie above the notice of a ban, which leads here.
#include "game/features/player/account/account_utils.h"
#include "game/features/player/account/parameters.h"
#include "game/ui/kit.h"
#include "sdk/account_manager.h"

// Lists the platforms an account can be signed in with and starts the switch to the one that is
// picked. AccountSwitchUIMediator takes the bind infos from AccountManager when it opens, and each
// becomes an AccountSwitchButton. A click calls AccountUtils::SwitchAccount at once or, when the
// present account is bound to nothing, first opens AccountSwitchConfirmUIMediator with the
// platform as its parameter. Confirming there ends in the same call, so failure and restart are
// handled in one place.
class AccountSwitchButton : public Part<AccountBindInfo> {
 public:
  using Self = AccountSwitchButton;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const AccountBindInfo& info) override;
  void OnSwitchClicked();

  Ref<engine::Image> _brandIcon;
  Ref<engine::Text> _signinLabel;
  Ref<engine::Button> _switchButton;
};

REGISTER_PART(AccountSwitchButton);

void AccountSwitchButton::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow();
  card.Image(BIND(_brandIcon)).Size(64, 64);
  card.Text(BIND(_signinLabel)).Bold();
  card.Button(BIND(_switchButton), "id_uppercase_switch", &Self::OnSwitchClicked);
}

void AccountSwitchButton::OnFeed(const AccountBindInfo& info) {
  ShowSprite(_brandIcon, AccountUtils::GetBrandIcon(info.PlatformType));
  _signinLabel->SetText(
      Utils::I18N("account_sign_in_with", "0", PLAccountTypeExtension::uppercaseToString(info.PlatformType)));
}

void AccountSwitchButton::OnSwitchClicked() {
  const bool hasAccount = PLAccount::GetInstance().getCurrentUser() != nullptr;
  // With nobody signed in there is nothing to lose, and a bound account can be reached again
  // through its platform. What remains is a signed-in account without a binding, which needs the
  // warning first.
  if (!hasAccount || AccountManager::Instance().AnyAccountBinded()) {
    AccountUtils::SwitchAccount(Item().PlatformType);
  } else {
    Open<AccountSwitchConfirmUIMediator>({.accountType = Item().PlatformType});
  }
}

class AccountSwitchUIMediator : public Window<> {
 public:
  using Self = AccountSwitchUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override { _switchContainer->SetItems(AccountManager::Instance().GetAvaliableBindInfos()); }

  Ref<PartList> _switchContainer;
};

REGISTER_WINDOW(AccountSwitchUIMediator);

void AccountSwitchUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_switch_account").Layer(UIMediatorType::TopMostHud).Priority(2100);
  window.Paragraph("account_switch_description").Small();
  window.Repeat<AccountSwitchButton>(BIND(_switchContainer)).Empty("account_no_platforms");
}

class AccountSwitchConfirmUIMediator : public Window<AccountSwitchConfirmParameter> {
 public:
  using Self = AccountSwitchConfirmUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnConfirmClicked();
};

REGISTER_WINDOW(AccountSwitchConfirmUIMediator);

void AccountSwitchConfirmUIMediator::Describe(WindowDescription<Self>& window) {
  // The list that opens this warning has 2100 on the same layer, so keep this number the higher of
  // the two.
  window.Popup("id_uppercase_warning").Layer(UIMediatorType::TopMostHud).Priority(2200).Sample([] {
    return AccountSwitchConfirmParameter();
  });
  Pane row = window.Row();
  row.Image("sp_icon_warning").Size(96, 96);
  row.Paragraph("account_switch_not_bound_warning");
  window.Foot().Button("id_uppercase_cancel", &Self::CloseSelf).Green();
  window.Foot().Button("id_uppercase_confirm", &Self::OnConfirmClicked).Red();
}

void AccountSwitchConfirmUIMediator::OnConfirmClicked() {
  // The window doesn't wait for the outcome: the callback in SwitchAccount holds nothing of it, so
  // a failure can still be told by a toast after it has closed.
  AccountUtils::SwitchAccount(Given().accountType);
  CloseSelf();
}
