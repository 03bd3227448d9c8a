// SavingPotRewardUIMediator: lets the player take a full pot for free, or buy it with more in it.
#include "data/config/month_card.h"
#include "game/base/module_refer.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/saving_pot/saving_pot_module.h"
#include "game/ui/kit.h"
#include "net/requests/saving_pot.h"

// Offers the pot in two ways, side by side: buying it with extra diamonds, or collecting the plain
// amount for free. OnOpen fills both texts from the package's config row and remembers the free
// amount. Either button sends its request and closes the window as soon as it is sent, without
// waiting for the answer.
class SavingPotRewardUIMediator : public Window<> {
 public:
  using Self = SavingPotRewardUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnMoneyClick();
  void OnCollectClick();

  Ref<engine::Text> _paidDescription;
  Ref<engine::Text> _moneyText;
  Ref<engine::Text> _freeDescription;
  // Also handed to the claim request as its Lockable.
  Ref<engine::Button> _collectButton;

  // Stays 0 when the table has no package; otherwise it is the amount that flies in after a
  // successful claim.
  int64_t _freeDiamonds = 0;
};

REGISTER_WINDOW(SavingPotRewardUIMediator);

void SavingPotRewardUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("activity_diamonds_collect_title").Size(780, 0);
  auto [left, right] = window.Columns(1, 1);
  Pane paid = left.Card().Centered();
  paid.Stage().Size(0, 190).Image("shop_art/sp_shop_diamonds_5");
  paid.Paragraph(BIND(_paidDescription)).Lines(2);
  paid.Foot().Button({}, "", &Self::OnMoneyClick).Name("p_btn_buy_money").Yellow().Caption(BIND(_moneyText));
  Pane free = right.Card().Centered();
  free.Stage().Size(0, 190).Image("shop_art/sp_shop_diamonds_2");
  free.Paragraph(BIND(_freeDescription)).Lines(2);
  free.Foot().Button(BIND(_collectButton, "p_btn_collect"), "id_uppercase_collect", &Self::OnCollectClick);
}

void SavingPotRewardUIMediator::OnOpen() {
  if (const IapPiggyPackageConfigCell* package = SavingPotModule::Package()) {
    _freeDiamonds = package->Diamond;
    // "0" and "1" name the places in the translated text: the plain amount goes into the first,
    // the extra one into the second.
    _paidDescription->SetText(Utils::I18N("activity_diamonds_extra_collect_tip", "0",
                                          AmountFormat::Whole(package->Diamond), "1",
                                          AmountFormat::Whole(package->ExDiamond)));
    _freeDescription->SetText(
        Utils::I18N("activity_diamonds_collect_tip", "0", AmountFormat::Whole(package->Diamond)));
  }
  // Outside the check above because PriceText copes with a missing package and then gives
  // PRICE_NONE.
  _moneyText->SetText(SavingPotModule::PriceText());
  Listen().Success<SavingPotClaimParameter>(&Self::CloseSelf);  // it may have opened again before the answer
}

void SavingPotRewardUIMediator::OnMoneyClick() {
  // An order with another result than Sent leaves the window open, so the player can try again.
  if (ModuleRefer::IAPModule().RequestSavingPotSubmitOrder().Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}

void SavingPotRewardUIMediator::OnCollectClick() {
  // The remembered amount goes along for the flight of diamonds that SavingPotModule starts on
  // success.
  const SentRequest request = ModuleRefer::SavingPotModule().SendFreeSavingPot(_collectButton, _freeDiamonds);
  if (request.Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}
