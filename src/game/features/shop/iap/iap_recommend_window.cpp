// IAPRecommendUIMediator: one package on the whole screen, the recommended one or one that its opener names.
#include "data/config/purchase.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/iap/package_parts.h"
#include "game/features/shop/iap/parameters.h"

// Fills the screen with one package and follows the catalogue while it is open. ActivePackage
// chooses the package, ShowActivePackage feeds the parts with it and keeps a copy in _package, and
// the countdown and the payment listener read that copy. Each IAP_LIST_UPDATE repeats the choice,
// and the window is left when nothing can be shown any more.
class IAPRecommendUIMediator : public Window<std::optional<IAPRecommendParameter>> {
 public:
  using Self = IAPRecommendUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;
  std::shared_ptr<IAPPackageData> ActivePackage() const;
  bool ShowActivePackage();
  void UpdateTimeUI();
  void OnIapListUpdate();
  void Leave(bool goesBack);
  // The close button goes back whenever a parameter was given; backToPrevious counts only in
  // OnIapListUpdate.
  void OnCloseClick() { Leave(WasGiven()); }

  Ref<engine::Button> _close;
  Ref<engine::Text> _name;
  Ref<PackagePicture> _picture;
  Ref<engine::Text> _slogan;
  Ref<engine::Text> _description;
  Ref<TableView> _rewardTable;
  Ref<PackageValidity> _validity;
  Ref<engine::Text> _limit;
  Ref<PackageBuyButtons> _buyButtons;

  // A copy of the package last shown, so that the countdown and the payment check still have it
  // once ActivePackage gives another or none.
  IAPPackageData _package;
};

REGISTER_WINDOW(IAPRecommendUIMediator);

void IAPRecommendUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(_name));
  window.CloseButton(BIND(_close, "p_btn_close"), &Self::OnCloseClick);
  auto [left, right] = window.Columns(1, 1);
  left.Part(BIND(_picture)).Grow();
  right.Heading(BIND(_slogan)).Large().Centered();
  right.Text(BIND(_description)).Centered();
  right.Card().Grow().List<IAPPackageItem>(BIND(_rewardTable));
  Pane terms = right.Row();
  terms.Part(BIND(_validity)).Share(1);
  terms.Text(BIND(_limit, "p_text_limit")).Share(1).Bold().AlignRight();
  right.Part(BIND(_buyButtons));
}

void IAPRecommendUIMediator::OnOpen() {
  if (!WasGiven()) {
    ModuleRefer::IAPModule().ResetBoughtRecord();
  }
  Listen().EveryFrame(&Self::UpdateTimeUI);
  Listen().Event(EventConstant::IAP_LIST_UPDATE, &Self::OnIapListUpdate);
  // A package that was handed over is sold once: the catalogue that follows ends the window.
  Listen().Event<GenericEvent>(EventConstant::PAYMENT_SUCCESS, [this](const GenericEvent& payment) {
    if (WasGiven() && BoughtGroup(payment) == _package.s_iap_package_group) {
      // Only the handed-over package is dropped. With a packageGroupInternalId from 1 on,
      // ActivePackage asks the catalogue instead, and the window goes on with what that has for
      // the group.
      Given().activePackageData = nullptr;
    }
  });
  // Without a package the window opens with picture and buttons hidden, and the next
  // IAP_LIST_UPDATE fills or leaves it.
  ShowActivePackage();
}

void IAPRecommendUIMediator::OnClose() {
  RaiseEvent(EventConstant::SHOW_NEXT_POPUP);
  if (!WasGiven()) {
    ModuleRefer::IAPModule().TryShowAccountBinding();
  }
}

std::shared_ptr<IAPPackageData> IAPRecommendUIMediator::ActivePackage() const {
  IAPModule& catalogue = ModuleRefer::IAPModule();
  if (!WasGiven()) {
    return catalogue.GetRecommondPackageData();
  }
  const int32_t group = Given().packageGroupInternalId;
  return group >= 1 ? catalogue.GetIapPackageForBuy(group) : Given().activePackageData;
}

/// False when there is none.
bool IAPRecommendUIMediator::ShowActivePackage() {
  const auto package = ActivePackage();
  const auto offer = package ? PackageOffer::Of(*package) : std::nullopt;
  SetVisible(_picture, offer.has_value());
  SetVisible(_buyButtons, offer.has_value());
  // Texts, rewards and _package keep their earlier values here; just the picture and the buttons
  // are hidden.
  if (!offer) {
    return false;
  }
  _package = *package;
  _name->SetText(offer->group->LocName());
  _picture->Feed(*offer);
  _slogan->SetText(offer->Slogan());
  _description->SetText(offer->row->LocDesc());
  _rewardTable->SetItems(offer->Rewards());
  _limit->SetText(offer->LimitText());
  _buyButtons->Feed(*offer);
  if (_package.HoldsDiamonds()) {
    _buyButtons->HideDiamondButton();
  }
  _validity->Show(_package);
  return true;
}

void IAPRecommendUIMediator::UpdateTimeUI() {
  // The recommended package leaves an ended offer to ShowOrReload and the window stays, while a
  // given one closes it as soon as Show answers true.
  if (!WasGiven()) {
    _validity->ShowOrReload(_package);
  } else if (_validity->Show(_package)) {
    UIManager::Instance().Close(RuntimeId, nullptr, false);  // what lies below stays
  }
}

void IAPRecommendUIMediator::OnIapListUpdate() {
  if (!ShowActivePackage()) {
    // WasGiven is asked first, because Given may be read only when there is a parameter.
    Leave(WasGiven() && Given().backToPrevious);
  }
}

void IAPRecommendUIMediator::Leave(bool goesBack) {
  // With no window to go back to, the request to go back turns into a plain close.
  if (goesBack && UIManager::Instance().CanBackToPrevious()) {
    UIManager::Instance().BackToPrevious();
  } else {
    CloseSelf();
  }
}
