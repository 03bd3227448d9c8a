// AccountManagementUIMediator: binds the account to the platforms of this channel, and unbinds it.
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/player/account/account_utils.h"
#include "game/features/player/account/parameters.h"
#include "game/features/player/support/customer_support_service.h"
#include "game/ui/kit.h"
#include "sdk/account_manager.h"

namespace {

// Binds the account to social platforms and unbinds it, with one AccountManagementSlot for each
// platform that AccountManager offers. A click in a slot sends the request, and the answer comes
// to one of the two free functions here rather than to the slot. On success they raise an event,
// and the open window answers it by reading the whole list again. Failures are left to
// ToastIfFailed and change nothing in the list.
void OnPlatformBound(int32_t code, const std::string&, const PLUser*) {
  if (!AccountUtils::ToastIfFailed(code)) {
    RaiseEvent(EventConstant::ACCOUNT_BIND_SUCCESS);
    AccountUtils::SendAccountBindSuccess();
    Toast("toast_account_bind_success");
  }
}

void OnPlatformUnbound(int32_t code, const std::string&, const PLUser*) {
  // No event is raised after a failure, so the list goes on showing the platform as bound.
  if (!AccountUtils::ToastIfFailed(code)) {
    RaiseEvent(EventConstant::ACCOUNT_UNBIND_SUCCESS);
    Toast("toast_account_unbind_success");
  }
}

}  // namespace

class AccountManagementSlot : public Part<AccountBindInfo> {
 public:
  using Self = AccountManagementSlot;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const AccountBindInfo& info) override;
  void Release() override;
  // The callback is a free function because the slot may be released or fed another platform
  // before the answer comes.
  void OnBindClicked() { AccountManager::Instance().socialBind(Item().PlatformType, &OnPlatformBound); }
  void OnUnbindClicked();

  Ref<engine::Image> _brandIcon;
  Ref<engine::Text> _brandName;
  Ref<engine::Text> _bindStatus;
  Ref<engine::Button> _bindButton;
  Ref<engine::Button> _unbindButton;
};

REGISTER_PART(AccountManagementSlot);

void AccountManagementSlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow();
  card.Image(BIND(_brandIcon)).Size(64, 64);
  Pane texts = card.Column().Spacing(0);
  texts.Text(BIND(_brandName)).Bold();
  texts.Text(BIND(_bindStatus)).Small();
  card.Button(BIND(_bindButton), "id_uppercase_bind", &Self::OnBindClicked).Green();
  card.Button(BIND(_unbindButton), "id_uppercase_unbind", &Self::OnUnbindClicked).Red();
}

void AccountManagementSlot::OnFeed(const AccountBindInfo& info) {
  ShowSprite(_brandIcon, AccountUtils::GetBrandIcon(info.PlatformType));
  _brandName->SetText(PLAccountTypeExtension::uppercaseToString(info.PlatformType));
  _bindStatus->SetText(info.PlatformInfo ? info.PlatformInfo->name : Utils::I18N("id_not_bound"));
  // Exactly one of the two buttons shows: bind without platform info, unbind with it.
  SetVisible(_bindButton, !info.PlatformInfo);
  SetVisible(_unbindButton, info.PlatformInfo.has_value());
}

void AccountManagementSlot::Release() {
  BaseComponent::Release();
  // Counterpart of ShowSprite in OnFeed; without it the slot would keep hold of the brand icon
  // after its release.
  ReleaseSprite(_brandIcon);
}

void AccountManagementSlot::OnUnbindClicked() {
  // Copied now and captured by value. By the time the player answers, the slot may hold another
  // platform, and reading Item() then could unbind the wrong one.
  const PLAccountType platform = Item().PlatformType;
  Ask(AccountUtils::GetUnbindWarningTitle(platform), "account_unbind_warning").Risky().OnYes([platform] {
    AccountManager::Instance().socialUnbind(platform, &OnPlatformUnbound);
  });
}

class AccountManagementUIMediator : public Window<> {
 public:
  using Self = AccountManagementUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  // Feeds every slot anew, which also switches the buttons after a binding has changed; no slot
  // updates itself.
  void ShowBindings() { _bindRoot->SetItems(AccountManager::Instance().GetAvaliableBindInfos()); }
  void OnSupportClicked() { CustomerSupportService::ShowConversationOfPlayer(); }

  Ref<PartList> _bindRoot;
};

REGISTER_WINDOW(AccountManagementUIMediator);

void AccountManagementUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_bind_account");
  window.Paragraph("account_bind_description").Small();
  window.Repeat<AccountManagementSlot>(BIND(_bindRoot)).Empty("account_no_platforms");
  window.Foot().Button("id_uppercase_contact_support", &Self::OnSupportClicked).Blue();
}

void AccountManagementUIMediator::OnOpen() {
  ShowBindings();
  // The answers reach the free functions above, which know no window, so these events are the only
  // link from a finished request back to this list.
  Listen().Event(EventConstant::ACCOUNT_BIND_SUCCESS, &Self::ShowBindings);
  Listen().Event(EventConstant::ACCOUNT_UNBIND_SUCCESS, &Self::ShowBindings);
}
