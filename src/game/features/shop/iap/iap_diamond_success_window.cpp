// IAPDiamondBuySuccessUIMediator: congratulates on a pack of diamonds, and offers it again while it has
// extras.
#include "data/config/purchase.h"
#include "game/base/module_refer.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/iap/parameters.h"
#include "game/ui/kit.h"

// Shows the icon of the pack just bought and, while the parameter carries extra diamonds, a button
// to buy it again. OnOpen finds the pack in the table by the id it is given; OnBuyClick reads that
// id again from Given() and orders through IAPModule.
class IAPDiamondBuySuccessUIMediator : public Window<IAPDiamondParameter> {
 public:
  using Self = IAPDiamondBuySuccessUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const IAPDiamondParameter& given) override;
  void OnBuyClick();

  Ref<engine::Image> _icon;
  Ref<engine::Button> _buyButton;
  Ref<engine::Text> _price;
};

REGISTER_WINDOW(IAPDiamondBuySuccessUIMediator);

void IAPDiamondBuySuccessUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_congratulations").Sample([] {
    return IAPDiamondParameter{{"diamonds_3", 200}};
  });
  window.Stage().Size(0, 240).Image(BIND(_icon));
  Pane foot = window.Foot();
  foot.Button("id_uppercase_continue", &Self::CloseSelf);
  foot.Button(BIND(_buyButton, "p_btn_buy"), "", &Self::OnBuyClick).Caption(BIND(_price));
}

void IAPDiamondBuySuccessUIMediator::OnOpen(const IAPDiamondParameter& given) {
  const auto* pack = ConfigRefer::IapGoldPackageConfig().Find(given.diamondData.s_iap_gold_package);
  const IapPlatformConfigCell* payment = pack ? pack->PayId2Cell() : nullptr;
  // The payment is null for an unknown pack as well as for one without a payment, so either hides
  // the button.
  SetVisible(_buyButton, payment && given.diamondData.ex_diamond > 0);
  // A payment implies a pack, so the pack needs no check of its own.
  if (payment != nullptr) {
    ShowSprite(_icon, pack->Icon);
    _price->SetText(IAPHelper::GetFormattedPrice(payment->Id));
  }
}

void IAPDiamondBuySuccessUIMediator::OnBuyClick() {
  const std::string& pack = Given().diamondData.s_iap_gold_package;
  // Unless the request was sent, the window stays open and the player can press again.
  if (ModuleRefer::IAPModule().RequestGoldSubmitOrder(pack).Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}
