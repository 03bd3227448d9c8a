// IAPStoreInfoUIMediator: all that a package holds.
#include "data/config/purchase.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/shop/iap/package_parts.h"
#include "game/features/shop/iap/parameters.h"

// Shows the full reward list of one package with its validity and its buy buttons. OnOpen feeds
// the parts, and Tick then follows the validity frame by frame. The window closes after a payment
// for the package's group, or once ShowOrReload answers true.
class IAPStoreInfoUIMediator : public Window<IAPPackageParameter> {
 public:
  using Self = IAPStoreInfoUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const IAPPackageParameter& given) override;
  void Tick();

  Ref<engine::Text> _title;
  Ref<PackageValidity> _validity;
  Ref<TableView> _rewardTable;
  Ref<PackageBuyButtons> _buyButtons;
};

REGISTER_WINDOW(IAPStoreInfoUIMediator);

void IAPStoreInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title)).Size(640, 620).Sample([] {
    return IAPPackageParameter{PackageOffer::Sample("group_builder")};
  });
  window.Part(BIND(_validity));
  window.Card().Grow().List<IAPPackageItem>(BIND(_rewardTable));
  window.Part(BIND(_buyButtons));
}

void IAPStoreInfoUIMediator::OnOpen(const IAPPackageParameter& given) {
  Listen().Event<GenericEvent>(EventConstant::PAYMENT_SUCCESS, [this](const GenericEvent& payment) {
    // Compares groups and not package ids, so buying another package of the same group closes the
    // window too.
    if (BoughtGroup(payment) == Given().iapPackageData.s_iap_package_group) {
      CloseSelf();
    }
  });
  if (const auto offer = PackageOffer::Of(given.iapPackageData)) {
    _title->SetText(offer->group->LocName());
    // Captures the offer by copy, as the listener outlives this block, and asks for the rewards
    // anew at each update.
    const auto showContents = [this, offer] { _rewardTable->SetItems(offer->Rewards()); };
    showContents();
    Listen().Event(EventConstant::IAP_LIST_UPDATE, showContents);  // the lottery's currency comes and goes
    _buyButtons->Feed(*offer);
    Tick();
    Listen().EveryFrame(&Self::Tick);
  }
}

void IAPStoreInfoUIMediator::Tick() {
  if (_validity->ShowOrReload(Given().iapPackageData)) {
    // Closing is put off, because Tick is also called from within OnOpen, where the window is
    // still being set up.
    Listen().After(0, &Self::CloseSelf);
  }
}
