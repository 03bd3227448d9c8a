// AccountMainPageUIMediator: whose account this is, where it is bound, and the ways to another one.
#include "data/db/user_info.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/account/account_utils.h"
#include "game/features/player/account/parameters.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/game_settings.h"
#include "game/ui/kit.h"
#include "game/ui/restart_dialogs.h"
#include "sdk/account_manager.h"
#include "util/localization/text_helpers.h"

// Shows the player's portrait, name, level and kingdom next to a list of platforms, where each row
// is an AccountMainPageBindInfo fed from AccountManager. The buttons lead to the management
// window, the switch window or a new account. A new account runs through one or two warnings
// before StartNewGame sends the request, and a successful answer ends in a restart. The platform
// list is read again whenever a binding changes.
class AccountMainPageBindInfo : public Part<AccountBindInfo> {
 public:
  using Self = AccountMainPageBindInfo;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const AccountBindInfo& info) override;

  Ref<engine::Text> _accountBrand;
  Ref<engine::Text> _accountName;
};

REGISTER_PART(AccountMainPageBindInfo);

void AccountMainPageBindInfo::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Text(BIND(_accountBrand));
  row.Text(BIND(_accountName)).Bold().AlignRight();
}

void AccountMainPageBindInfo::OnFeed(const AccountBindInfo& info) {
  _accountBrand->SetText(PLAccountTypeExtension::uppercaseToString(info.PlatformType));
  // The platform info is optional, and its absence is what marks a platform as not bound.
  _accountName->SetText(info.PlatformInfo ? info.PlatformInfo->name : Utils::I18N("id_not_bound"));
}

class AccountMainPageUIMediator : public Window<> {
 public:
  using Self = AccountMainPageUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  // Replaces the whole list from AccountManager, so the same method serves for opening and for
  // both binding events.
  void ShowBindings() { _bindInfoRoot->SetItems(AccountManager::Instance().GetAvaliableBindInfos()); }
  void OnManagementClicked();
  void OnSwitchClicked() { Open<AccountSwitchUIMediator>(); }
  void OnNewGameClicked();
  void WarnAgain();
  void StartNewGame();

  Ref<engine::Image> _portrait;
  Ref<engine::Text> _name;
  Ref<engine::Text> _strongholdLevel;
  Ref<engine::Text> _kingdom;
  Ref<PartList> _bindInfoRoot;
  Ref<engine::Button> _newGameButton;
  Ref<engine::Button> _switchButton;
  Ref<engine::Button> _managementButton;
};

REGISTER_WINDOW(AccountMainPageUIMediator);

void AccountMainPageUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_account").Size(900, 0);
  Pane row = window.Row();
  row.Stage().On("sp_card").Size(260, 280).Image(BIND(_portrait));
  Pane facts = row.Column();
  Pane lord = facts.Card().Spacing(4);
  lord.Heading(BIND(_name));
  lord.Text(BIND(_strongholdLevel));
  lord.Text(BIND(_kingdom));
  // The text account_no_platforms takes the place of the rows when the list is empty.
  facts.Card().Repeat<AccountMainPageBindInfo>(BIND(_bindInfoRoot)).Spacing(4).Empty("account_no_platforms");
  window.Paragraph("account_bind_description").Small();
  window.Foot().Button(BIND(_newGameButton), "id_uppercase_start_new_game", &Self::OnNewGameClicked).Red();
  window.Foot().Button(BIND(_switchButton), "id_uppercase_switch_account", &Self::OnSwitchClicked);
  window.Foot().Button(BIND(_managementButton, "p_btn_account_management"), "id_uppercase_bind_account",
                       &Self::OnManagementClicked);
}

void AccountMainPageUIMediator::OnOpen() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // Without a user row the portrait and name stay as they are. Level and kingdom are asked of the
  // module itself, so they are set in either case.
  if (const auto& lord = player.UserInfo()) {
    CustomIconLoader::Instance().RequestCustomIcon(_portrait.Get(), lord->ImagePath(), lord->icon);
    _name->SetText(lord->FullNameWithAllianceAcronym());
  }
  _strongholdLevel->SetText(Utils::I18N("id_stronghold_level_num", "0", player.StrongholdLevel()));
  _kingdom->SetText(Utils::I18N("id_zone_num", "0", player.Kid()));
  ShowBindings();
  // Binding and unbinding happen in the management window, which is opened from here without
  // closing this one. These events keep the list behind it up to date.
  Listen().Event(EventConstant::ACCOUNT_BIND_SUCCESS, &Self::ShowBindings);
  Listen().Event(EventConstant::ACCOUNT_UNBIND_SUCCESS, &Self::ShowBindings);
}

void AccountMainPageUIMediator::OnManagementClicked() {
  // The button id must match the one bound in Describe, or listeners that look for this button
  // will miss the click.
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::AccountMainPageUIMediator, "p_btn_account_management"));
  Open<AccountManagementUIMediator>();
}

void AccountMainPageUIMediator::OnNewGameClicked() {
  // A bound account can be reached again through its platform, so one question is enough. An
  // unbound one could be lost, so the player has to agree twice, by way of WarnAgain.
  if (AccountManager::Instance().AnyAccountBinded()) {
    Ask("id_uppercase_warning", "account_bound_new_game_confirm").Risky().OnYes(this, &Self::StartNewGame);
  } else {
    Ask("id_uppercase_warning", "account_not_bound_warning").Risky().OnYes(this, &Self::WarnAgain);
  }
}

void AccountMainPageUIMediator::WarnAgain() {
  // The second of two questions, shown only for unbound accounts; declining either one means no
  // request is sent.
  Ask("id_uppercase_warning", "account_not_bound_second_warning").Risky().OnYes(this, &Self::StartNewGame);
}

/// The device belongs to the new account as soon as the answer comes, so the handler must outlive the window.
void AccountMainPageUIMediator::StartNewGame() {
  AccountManager::Instance().createNewAccount([](int32_t code, const std::string&, const PLUser* user) {
    // A null user counts as a failure even with code 0, which keeps the dereference below valid.
    if (code != 0 || user == nullptr) {
      Toast(Utils::TranslateSdkErrorNo(code));
    } else if (AccountUtils::AdoptNewAccount(*user)) {
      // Saved before the restart, so that the setting is already in place when the game starts
      // again.
      GameSettings::SetLastKID(ModuleRefer::PlayerModule().Kid());
      Utils::RestartGame();
    }
  });
}
