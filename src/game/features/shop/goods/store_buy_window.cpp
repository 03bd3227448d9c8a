// StoreBuyMediator: lets the player choose how many of a shop's goods to buy, or to buy and use at once.
#include "data/config/items.h"
#include "data/config/shop.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/goods/parameters.h"
#include "game/features/shop/goods/store_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/item.h"

// Sells one of a shop's goods in a chosen amount, and keeps price and limit current while it is
// open. Sale() finds the record in force, on which Price() and MostUnits() build; ShowLimit()
// applies them to the slider, the button and the cost on opening, every second and when goods
// change. Nothing of this is cached, so a discount that ends shows up at the next tick. A tap
// fixes amount and price in OnBuyBtn(), and Buy() compares them with the current state before it
// sends.
class StoreBuyMediator : public Window<StoreBuyParameter> {
 public:
  using Self = StoreBuyMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const StoreBuyParameter& given) override;
  std::shared_ptr<const ShopItemInfo> Sale() const;
  int64_t Price() const;
  int64_t MostUnits() const;
  void ShowLimit();
  // Uses the price of this moment, so the total can change without a move of the slider.
  int64_t GetTotalCost() const { return Price() * _buyCount->CurCount(); }
  void UpdateBuyCost();
  bool IsUsedAtOnce() const { return Given().buyType == StoreBuyType::BuyAndUse; }
  bool CheckBalance(int64_t cost);
  /// The command before may be under way still: then the chosen goods are bought right after it.
  void OnBuyBtn();
  void Buy(int64_t count, int64_t price);

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _title;
  Ref<engine::Text> _itemDesc;
  Ref<engine::Text> _inquiry;
  Ref<BaseSliderComponent> _buyCount;
  Ref<engine::Button> _buyBtn;
  Ref<PriceTag> _buyCost;
  Ref<engine::Button> _buyAndUse;
  Ref<PriceTag> _buyAndUseCost;

  std::shared_ptr<ICurrency> _currencyHandler;
};

REGISTER_WINDOW(StoreBuyMediator);

void StoreBuyMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_buy").Sample([] {
    const ShopLinkConfigCell* link = ConfigRefer::ShopLinkConfig().Find("shop_peace_shield_8h");
    return StoreBuyParameter{.baseConfig = link, .price = link->Price};
  });
  Pane item = window.CardRow();
  item.Part(BIND(_baseIcon)).Size(110, 110);
  Pane about = item.Column();
  about.Heading(BIND(_title, "p_text_title"));
  about.Paragraph(BIND(_itemDesc));
  window.Text(BIND(_inquiry)).Centered();
  window.Part(BIND(_buyCount, "p_group_slider"));
  Pane foot = window.Foot();
  foot.Button(BIND(_buyBtn, "p_btn_buy"), "id_uppercase_buy", &Self::OnBuyBtn).Green().Price(BIND(_buyCost));
  // Both buttons share one handler; IsUsedAtOnce() decides there which request is sent and which
  // button is involved.
  foot.Button(BIND(_buyAndUse, "p_btn_buy_and_use"), "id_uppercase_buy_and_use", &Self::OnBuyBtn)
      .Price(BIND(_buyAndUseCost));
}

void StoreBuyMediator::OnOpen(const StoreBuyParameter& given) {
  const ItemlistConfigCell* item = given.baseConfig ? given.baseConfig->Itemid2Cell() : nullptr;
  if (item == nullptr) {
    // Without an item there is nothing to show, and `_currencyHandler` would stay null for the
    // methods below.
    CloseSelf();
    return;
  }
  // Must precede ShowLimit(), which reaches the currency through MostUnits() and UpdateBuyCost().
  _currencyHandler =
      given.currencyType == 0 ? CurrencyUtils::Diamond() : CurrencyUtils::GetCurrency(given.currencyType);
  _baseIcon->FeedData(IconOf::Item(item->InternalId));
  _title->SetText(item->LocColorName());
  _itemDesc->SetText(item->LocDescription());

  _inquiry->SetText(Utils::I18N(IsUsedAtOnce() ? "item_buy_&_use_confirm_tip" : "id_item_purchase_confirm"));
  SetVisible(_buyBtn, !IsUsedAtOnce());
  SetVisible(_buyAndUse, IsUsedAtOnce());
  ShowLimit();
  Listen().On(_buyCount->valueChanged, &Self::UpdateBuyCost);
  Listen().Event<GoodsChangedEvent>(&Self::ShowLimit);
  Listen().EverySecond(&Self::ShowLimit);  // a sale may end or begin
}

/// What is left of limited goods. A discount that is over leaves ordinary goods.
std::shared_ptr<const ShopItemInfo> StoreBuyMediator::Sale() const {
  const ShopLinkConfigCell& link = *Given().baseConfig;
  const auto& cells = ModuleRefer::StoreModule().AllShopItems(link.Group);
  // Compares addresses: the shop's cells point to the table's rows, as does `baseConfig`, so the
  // same row means the same goods.
  const auto present = std::ranges::find(cells, &link, &ShopCellData::baseConfig);
  // The shop's current record goes before the one the window was opened with. The latter serves
  // when the goods are no longer listed, as with a limited sale that is over, and its times then
  // disable the buy button.
  const auto sale = present == cells.end() ? Given().runTimeInfo : present->runTimeInfo;
  const bool isDiscount = link.SaleType == ShopConstant::saleType_limitdiscount;
  // Only a discount falls back to null, which means ordinary goods. Other goods keep a record that
  // is over or sold out, so that they don't turn into goods without a remainder.
  return isDiscount && sale && !sale->IsOnSale(ServerTime::Now()) ? nullptr : sale;
}

// Goods without a discount cost what the caller gave. For a discount the row decides: with Price
// 80 and InitPrice 120, a unit costs 80 during the sale and 120 once Sale() is null.
int64_t StoreBuyMediator::Price() const {
  const ShopLinkConfigCell& link = *Given().baseConfig;
  if (link.SaleType != ShopConstant::saleType_limitdiscount) {
    return Given().price;
  }
  return Sale() ? link.Price : link.InitPrice;
}

void StoreBuyMediator::ShowLimit() {
  _buyCount->SetupFor(0, 1, 1, MostUnits());
  const auto sale = Sale();
  BrimGUIUtils::ButtonEnable(*_buyBtn, !sale || sale->IsOnSale(ServerTime::Now()));
  // The price may have changed although the amount did not, so the cost is always shown anew.
  UpdateBuyCost();
}

/// One unit is offered even to a player who can't pay it: the button then leads to more of the currency.
int64_t StoreBuyMediator::MostUnits() const {
  if (const auto sale = Sale()) {
    // May be 0 for sold-out goods; OnBuyBtn() ignores a tap at that amount.
    return sale->remainder;
  }
  const ShopLinkConfigCell& link = *Given().baseConfig;
  const int64_t limit = ModuleRefer::StoreModule().GetMaxBuyNumber(link.Group, link.InternalId);
  const int64_t price = Price();
  // With 1000 of the currency at a price of 300, 3 are affordable, and a limit of 2 makes that 2.
  // At a price of 0 the limit alone counts, which also avoids a division by zero.
  return price > 0 ? std::min(std::max<int64_t>(1, _currencyHandler->GetValue() / price), limit) : limit;
}

void StoreBuyMediator::UpdateBuyCost() {
  const Ref<PriceTag>& tag = IsUsedAtOnce() ? _buyAndUseCost : _buyCost;
  tag->Show(_currencyHandler->GetIcon(), GetTotalCost(),
            [currency = _currencyHandler] { return currency->GetValue(); });
}

/// Whether the player can pay; when he can't, he is led to more of the currency.
bool StoreBuyMediator::CheckBalance(int64_t cost) {
  const bool isLacking = _currencyHandler->IsLack(cost);
  if (isLacking) {
    _currencyHandler->OnSupplement();
  }
  return !isLacking;
}

void StoreBuyMediator::OnBuyBtn() {
  const int64_t count = _buyCount->CurCount();
  if (count > 0 && CheckBalance(GetTotalCost())) {
    // `count` and `price` are copied at the tap. The slider and the sale may change before Buy()
    // runs, but the player agreed to these values.
    DoWhenFree(*this, IsUsedAtOnce() ? _buyAndUse : _buyBtn,
               Weakly(this, [this, count, price = Price()] { Buy(count, price); }));
  }
}

/// A sale may have ended since the tap, and the purchase before may have left fewer.
void StoreBuyMediator::Buy(int64_t count, int64_t price) {
  // The balance goes first because MostUnits() shrinks with it. Say 3 units at 300 were tapped
  // with 1000 in hand and the purchase before left 500: the limit is now 1, and the check below
  // would report a changed offer, while this one leads to more of the currency.
  if (!CheckBalance(price * count)) {
    return;
  }
  // A changed price stops the purchase in either direction, even if it fell; the player has to tap
  // again at the new one.
  if (price != Price() || count > MostUnits()) {
    return Toast("toast_offer_changed");
  }
  StoreModule& store = ModuleRefer::StoreModule();
  const int32_t goods = Given().baseConfig->InternalId;
  const SentRequest request =
      IsUsedAtOnce()
          ? store.BuyAndUseItem(std::make_shared<ItemBuyAndUseGoodsParameter>(goods, count), _buyAndUse)
          : store.BuyItem(goods, count, price);
  // Any other result leaves the window open with the chosen goods.
  if (request.Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}
