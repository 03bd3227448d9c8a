// A package's contents, picture, time and prices.
#include "game/features/shop/iap/package_parts.h"

#include "data/config/items.h"
#include "data/config/purchase.h"
#include "engine/ui/quick_taps.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/shop/iap/iap_helper.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/ui/icons/icon_of.h"

REGISTER_PART(IAPPackageItem);
REGISTER_PART(PackagePicture);
REGISTER_PART(PackageValidity);
REGISTER_PART(PackageBuyButtons);

std::string BoughtGroup(const GenericEvent& payment) {
  const auto* group = std::any_cast<std::string>(&payment.userData);
  return group ? *group : "";
}

void IAPPackageItem::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.Size(0, 60).Row().Grow();
  row.Part(BIND(_icon)).Size(58, 58);
  row.Text(BIND(_name)).Small();
  row.Text(BIND(_count)).Size(76, 0).Bold().AlignRight();
}

void IAPPackageItem::OnFeed(const Reward& reward) {
  const ItemlistConfigCell* item = ConfigRefer::ItemlistConfig().Find(reward.i_id);
  const IconOf::Data icon = IconOf::Goods(reward.i_id);
  icon->IsShowCount = false;  // a hero's level has no room on so small an icon: it stands in the count's place
  _icon->FeedData(icon);
  _name->SetText(item ? item->LocColorName() : "");
  _count->SetText(icon->IsShowCustomCount ? icon->CustomCount : "×" + AmountFormat::Whole(reward.num));
}

void PackagePicture::Describe(WindowDescription<Self>& part) {
  Pane stage = part.Stage().Grow();
  stage.Cover(BIND(_background), "sp_shop_backdrop_gold");
  stage.Image(BIND(_graph));
  stage.Image("sp_shop_seal").Size(100, 100).At(Edge::TopRight).Caption(BIND(_discount)).Light().Bold();
  Pane diamonds = stage.Row(BIND(_diamondPanel)).On("sp_hud_bar").Size(150, 44).At(Edge::Bottom);
  diamonds.Amount("sp_icon_diamond", BIND(_diamonds)).Light().Bold().Centered();
}

void PackagePicture::OnFeed(const PackageOffer& offer) {
  ShowSprite(_background, offer.group->GraphBackground);
  ShowSprite(_graph, offer.group->Graph);
  _discount->SetText(AmountFormat::Whole(offer.row->Discount) + "%");
  SetVisible(_diamondPanel, offer.row->RewardResource > 0);
  _diamonds->SetText(AmountFormat::Whole(offer.row->RewardResource));
}

void PackageValidity::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Image(BIND(_timerIcon), "sp_icon_time").Size(28, 28);
  row.Text(BIND(_time, "p_value_time"));
}

bool PackageValidity::Show(const IAPPackageData& package) {
  SetVisible(_timerIcon, package.IsTimeLimtPackage());
  _time->SetText(package.IsTimeLimtPackage() ? Utils::FormatSimpleTime(package.GetLeftTime())
                                             : Utils::I18N("iap_package_firstpay_tip"));
  return package.HasExpired();
}

bool PackageValidity::ShowOrReload(const IAPPackageData& package) {
  ModuleRefer::IAPModule().ReloadWhenExpired(package);
  return Show(package);
}

void PackageBuyButtons::Describe(WindowDescription<Self>& part) {
  Pane worth = part.Stack(BIND(_worth)).Size(0, 26);
  worth.Text(BIND(_rawPrice)).Centered();
  worth.Image("sp_shop_strike").Size(130, 20).At(Edge::Middle);
  Pane buttons = part.Row().Centered();
  Pane diamonds = buttons.Button(BIND(_diamondButton, "p_btn_buy_diamond"), "", &Self::OnDiamondBuyClick);
  diamonds.Caption(BIND(_diamondCaption), "id_uppercase_buy");
  diamonds.Price(BIND(_diamondPrice));
  buttons.Button(BIND(_moneyButton, "p_btn_buy_money"), "", &Self::OnMoneyBuyClick)
      .Green()
      .Size(216, 74)  // as high as the one with the diamonds
      .Caption(BIND(_price));
}

void PackageBuyButtons::OnFeed(const PackageOffer& offer) {
  if (std::exchange(_offered, offer.row) != offer.row) {
    engine::QuickTaps::Notice(_moneyButton->Object());  // another one may cost the same
  }
  SetVisible(_worth, offer.payment != nullptr);
  SetVisible(_moneyButton, offer.payment != nullptr);
  if (offer.payment != nullptr) {
    _rawPrice->SetText(IAPHelper::GetFormattedRawPrice(offer.payment->Id, offer.row->Discount));
    _price->SetText(IAPHelper::GetFormattedPrice(offer.payment->Id));
  }
  SetVisible(_diamondButton, offer.row->DiamondPrice > 0);
  _diamondPrice->ShowDiamonds(offer.row->DiamondPrice);
}

void PackageBuyButtons::OfferAgain() {
  SetVisible(_worth, false);
  _diamondCaption->SetText(Utils::I18N("id_uppercase_topup_again"));
  if (Item().payment != nullptr) {
    _price->SetText(Utils::I18N("id_uppercase_topup_again") + " " +
                    IAPHelper::GetFormattedPrice(Item().payment->Id));
  }
}

void PackageBuyButtons::OnMoneyBuyClick() {
  if (HasItem()) {
    Item().BuyWithMoney();
    onClicked();
  }
}

void PackageBuyButtons::OnDiamondBuyClick() {
  if (HasItem()) {
    Item().BuyWithDiamonds();
    onClicked();
  }
}
