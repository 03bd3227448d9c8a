// IAPPackageBuySuccessUIMediator: what a package has brought, and the offer to buy it again.
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/shop/iap/package_parts.h"
#include "game/features/shop/iap/parameters.h"

// Shows what a purchase has brought, next to the buttons that buy the package again. OnOpen fills
// the parts that Describe lays out, and takes the rewards from the parameter or else from the
// tables. The remaining count and the buy buttons depend on one number, which is 0 for an expired
// or unknown package.
class IAPPackageBuySuccessUIMediator : public Window<IAPPackageParameter> {
 public:
  using Self = IAPPackageBuySuccessUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const IAPPackageParameter& given) override;

  Ref<PackagePicture> _picture;
  Ref<engine::Text> _remaining;
  Ref<TableView> _rewardTable;
  Ref<PackageBuyButtons> _buyButtons;
};

REGISTER_WINDOW(IAPPackageBuySuccessUIMediator);

void IAPPackageBuySuccessUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_congratulations").Size(960, 560).Sample([] {
    return IAPPackageParameter{PackageOffer::Sample("group_builder")};
  });
  auto [left, right] = window.Columns(2, 3);
  left.Part(BIND(_picture)).Grow();
  left.Foot().Button("id_uppercase_continue", &Self::CloseSelf).Blue().Size(0, 74);  // as those beside it
  right.Card().Grow().List<IAPPackageItem>(BIND(_rewardTable));
  right.Text(BIND(_remaining, "p_text_limit")).Bold().Centered();
  right.Part(BIND(_buyButtons));
}

void IAPPackageBuySuccessUIMediator::OnOpen(const IAPPackageParameter& given) {
  Listen().Event<GenericEvent>(EventConstant::PAYMENT_SUCCESS, [this](const GenericEvent& payment) {
    if (!BoughtGroup(payment).empty()) {
      CloseSelf();  // the next package has a window of its own
    }
  });
  const auto offer = PackageOffer::Of(given.iapPackageData);
  // The payment may have been late, and the news may have waited.
  const int32_t remaining = offer && !given.iapPackageData.HasExpired() ? offer->Remaining() : 0;
  // With Times at 5 and pay_times at 3, the count of 2 and the buttons show; after the fifth
  // purchase both are hidden and the rewards remain.
  SetVisible(_remaining, remaining > 0);
  SetVisible(_buyButtons, remaining > 0);
  // A package that the tables don't know leaves picture and rewards unfed; the two parts above are
  // hidden already, since remaining is 0.
  if (offer) {
    _picture->Feed(*offer);
    _rewardTable->SetItems(given.contents.empty() ? offer->Rewards() : given.contents);
    _remaining->SetText(Utils::I18N("id_only_num_remaining", "0", remaining));
    _buyButtons->Feed(*offer);
    _buyButtons->OfferAgain();
  }
}
