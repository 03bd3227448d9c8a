// One thing of a shop, how many of it, and what that costs.
#include "game/features/shop/goods/store_buy_mediator.h"

#include <algorithm>

#include "data/config/items.h"
#include "data/config/shop.h"
#include "engine/ui/widgets.h"
#include "framework/service/service_manager.h"
#include "game/features/shop/currencies.h"
#include "game/ui/base_icon.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/ui_component_helper.h"
#include "net/requests/item.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

// Shows one of a shop's goods with a slider for the amount and the total cost, and sends the
// purchase. OnOpen() picks the currency first, since the slider's limit and the cost both depend
// on it. Each move of the slider leads through OnBuyCountChanged() to UpdateBuyCost(). Both buy
// buttons pass CheckBalance() before they send, then close the window without waiting for an
// answer.
REGISTER_WINDOW(StoreBuyMediator);

void StoreBuyMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(660, 0);
  window.Bind(FIELD(_title), "p_text_title");
  window.Child("p_group_item").Row();
  window.Bind(FIELD(_item), "p_item_avatar").In("p_group_item").Size(110, 110);
  window.Bind(FIELD(_itemDesc), "p_text_description").In("p_group_item").Size(440, 110);
  window.Bind(FIELD(_inquiry), "p_text_inquiry");
  window.Bind(FIELD(_buyCount), "p_group_slider");
  window.Bind(FIELD(_buyBtn), "p_btn_buy").Click(&Self::OnBuyBtn);
  window.Child("p_group_cost").In("p_btn_buy").Row();
  window.Bind(FIELD(_currencyIcon), "p_icon_currency").In("p_group_cost").Size(40, 40);
  window.Bind(FIELD(_buyCost), "p_value_cost").In("p_group_cost");
  window.Bind(FIELD(_buyAndUse), "p_btn_buy_and_use").Click(&Self::OnBuyAndUseItem);
  window.Child("p_group_use_cost").In("p_btn_buy_and_use").Row();
  window.Bind(FIELD(_buyAndUseCurrencyIcon), "p_icon_use_currency").In("p_group_use_cost").Size(40, 40);
  window.Bind(FIELD(_buyAndUseCost), "p_value_use_cost").In("p_group_use_cost");
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->baseConfig = ConfigRefer::ShopLinkConfig().First([](const auto&) { return true; });
    parameter->price = 120;
    return parameter;
  });
}

void StoreBuyMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // The cast gives null for a parameter of another type, which ends the opening below just like
  // goods without an item.
  _para = std::dynamic_pointer_cast<Parameter>(parameter);
  const auto* item = _para && _para->baseConfig ? _para->baseConfig->Itemid2Cell() : nullptr;
  if (item == nullptr) {
    return;
  }
  const bool isUsed = _para->buyType == BuyType::BuyAndUse;
  _currencyHandler =
      _para->currencyType == 0 ? CurrencyUtils::Diamond() : CurrencyUtils::GetCurrency(_para->currencyType);
  SpriteManager::Instance().LoadSprite(_currencyHandler->GetIcon(), _currencyIcon, "sp_icon_missing");
  SpriteManager::Instance().LoadSprite(_currencyHandler->GetIcon(), _buyAndUseCurrencyIcon,
                                       "sp_icon_missing");
  // The icon is created once and kept; a later opening of the same window only feeds it other
  // data.
  if (!_baseIcon) {
    _baseIcon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s", *_item);
  }
  if (_baseIcon) {
    _baseIcon->FeedData(BaseIconDataUtils::CreateItemIconData(item->InternalId, 0, false, false));
  }
  _title->SetText(item->LocColorName());
  _itemDesc->SetText(item->LocDescription());
  _inquiry->SetText(Utils::I18N(isUsed ? "item_buy_&_use_confirm_tip" : "id_item_purchase_confirm"));
  BrimUtils::SetVisible(_buyBtn, !isUsed);
  BrimUtils::SetVisible(_buyAndUse, isUsed);
  // Amount, minimum, maximum and step. MostUnits() needs `_para` and `_currencyHandler`, so both
  // are set above.
  _buyCount->Setup(1, 1, MostUnits(), 1);
  _buyCount->AddChangedListener(To<&Self::OnBuyCountChanged>(this));
  // The listener was added only after Setup(), so the cost of the first unit is shown by hand.
  UpdateBuyCost();
}

void StoreBuyMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // Names the same method and object as in OnOpen(), so that the listener added there is the one
  // removed.
  _buyCount->RemoveChangedListener(To<&Self::OnBuyCountChanged>(this));
}

// A given `remainder` of 0 or more is the limit by itself, whatever the player can pay. Otherwise
// the smaller of the affordable amount and the tables' limit counts, with 100 where the tables set
// none. With 950 of the currency at a price of 120, that is 7, or 5 under a limit of 5.
int64_t StoreBuyMediator::MostUnits() const {
  constexpr int64_t kUsualLimit = 100;
  if (_para->remainder >= 0) {
    return _para->remainder;
  }
  // Free goods skip the division, which would be by zero.
  const int64_t affordable = _para->price > 0 ? _currencyHandler->GetValue() / _para->price : kUsualLimit;
  int64_t limit = 0;  // of the highest step that the player has reached
  for (const auto* step : ConfigRefer::ShopMainConfig().All(
           [this](const ShopMainConfigCell& one) { return one.Group == _para->baseConfig->InternalId; })) {
    limit = std::max<int64_t>(limit, step->MaxBuyNumber);
  }
  // At least one unit counts as affordable: with 60 of the currency at a price of 120, the slider
  // still offers 1, and the button can lead to more of the currency.
  return std::min(std::max<int64_t>(1, affordable), limit > 0 ? limit : kUsualLimit);
}

int64_t StoreBuyMediator::GetTotalCost() const {
  return _para->price * _buyCount->CurCount();
}

void StoreBuyMediator::UpdateBuyCost() {
  const int64_t cost = GetTotalCost();
  // Rounded up, so that a shortened number doesn't understate the cost.
  std::string text = NumUtils::Format(cost, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::ROUND_UP);
  if (_currencyHandler->IsLack(cost)) {
    text = BrimGUIUtils::GetColoredText("#FF0000FF", text);
  }
  (_para->buyType == BuyType::BuyAndUse ? _buyAndUseCost : _buyCost)->SetText(text);
}

// A lack of currency has a side effect, OnSupplement(), and keeps the window open. An amount of 0
// also gives false, but costs nothing and so leads nowhere.
bool StoreBuyMediator::CheckBalance() {
  const bool isEnough = !_currencyHandler->IsLack(GetTotalCost());
  if (!isEnough) {
    _currencyHandler->OnSupplement();
  }
  return isEnough && _buyCount->CurCount() > 0;
}

void StoreBuyMediator::OnBuyBtn() {
  if (CheckBalance()) {
    ServiceManager::Instance().Send(
        std::make_shared<ItemBuyGoodsParameter>(_para->baseConfig->InternalId, _buyCount->CurCount()));
    CloseSelf();
  }
}

void StoreBuyMediator::OnBuyAndUseItem() {
  if (CheckBalance()) {
    // Differs from OnBuyBtn() in the request and in handing over the button's transform with it.
    ServiceManager::Instance().Send(
        std::make_shared<ItemBuyAndUseGoodsParameter>(_para->baseConfig->InternalId, _buyCount->CurCount()),
        _buyAndUse->Get<engine::RectTransform>());
    CloseSelf();
  }
}
