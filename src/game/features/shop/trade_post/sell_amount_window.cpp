// TradePostSellGoodsSelectUIMediator: lets the player choose a price and a number of batches, and sends them
// off.
#include "game/base/common_constant.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/march/march_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/trade.h"

namespace {

// Turns an offer of goods into a request to list them. Opening the window looks up the trading row
// and reads the player's benefits, which fix the price steps, the weight limit and the tax.
// ShowOwned then limits the slider and ends in UpdateGoodsInfo, which redraws the sums from the
// price index and the slider; price clicks and slider moves lead to that same method. A click on
// the list button checks the march slots and asks for a trade post before the request is sent. The
// price list must be filled before UnitPrice is read.
double TradingBenefit(const char* calculation) {
  return ModuleRefer::BenefitModule().GetValue(calculation, 0.0, ModuleRefer::PlayerModule().Uid());
}

}  // namespace

class TradePostSellGoodsSelectUIMediator : public Window<SalableGoodsData> {
 public:
  using Self = TradePostSellGoodsSelectUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const SalableGoodsData& goods) override;
  void ShowOwned();
  void UpdateGoodsInfo();
  void OnPricePlusClick() { MovePrice(1); }
  void OnPriceMinusClick() { MovePrice(-1); }
  void MovePrice(int steps);
  // Needs _priceIndex to lie within _availablePrices. That holds once OnOpen has filled both,
  // since PriceStepsOf returns at least one price and MovePrice clamps the index.
  int64_t UnitPrice() const { return _availablePrices[static_cast<size_t>(_priceIndex)]; }
  void ShowTime() { _time->SetText(ModuleRefer::TradePostModule().GetTradeMarchTimeText()); }
  void OnListClick();
  void List(int64_t count, int64_t price);

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _available;
  Ref<engine::Text> _unitWeightText;
  Ref<engine::Button> _minusButton;
  Ref<engine::Text> _unitPrice;
  Ref<engine::Button> _plusButton;
  Ref<engine::Text> _dearHint;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _weight;
  Ref<engine::SceneObject> _totalLine;
  Ref<engine::Text> _totalPrice;
  Ref<engine::Button> _listButton;
  Ref<engine::Text> _time;

  TradingRow _goods;
  std::vector<int64_t> _availablePrices;
  // An index into _availablePrices, not a price.
  int64_t _priceIndex = 0;
  int64_t _maxWeight = 0;
  // Used as a plain factor despite its name: FeeOfListing multiplies by it as it is, so 0.05 takes
  // 5 percent of the total.
  double _taxPercent = 0;
};

REGISTER_WINDOW(TradePostSellGoodsSelectUIMediator);

void TradePostSellGoodsSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_sell").Sample([] {
    return ModuleRefer::TradePostModule().FindSalableGoods().front();
  });
  Pane goods = window.CardRow();
  goods.Part(BIND(_icon)).Size(110, 110);
  Pane about = goods.Column().Spacing(2);
  about.Heading(BIND(_name));
  about.Figure("trade_batches_owned", BIND(_available));
  about.Figure("trade_batch_weight", BIND(_unitWeightText));

  Pane price = window.Row();
  price.Text("trade_batch_price").Bold();
  price.IconButton(BIND(_minusButton, "p_btn_price_minus"), "sp_btn_minus", &Self::OnPriceMinusClick)
      .Size(48, 48);
  price.Amount("sp_icon_diamond", BIND(_unitPrice, "p_value_unit_price")).Size(130, 0).Bold().Centered();
  price.IconButton(BIND(_plusButton, "p_btn_price_plus"), "sp_btn_plus", &Self::OnPricePlusClick)
      .Size(48, 48);
  window.Text(BIND(_dearHint, "p_text_dear")).Small().Centered();
  window.Part(BIND(_slider, "p_group_slider"));
  Pane sums = window.Card();
  sums.Figure("trade_load", BIND(_weight, "p_value_weight"));
  Pane total = sums.Row(BIND(_totalLine));
  total.Text("id_total_price");
  total.Amount("sp_icon_diamond", BIND(_totalPrice, "p_value_total_price")).Bold().Fit();
  window.Foot()
      .Button(BIND(_listButton, "p_btn_send"), "id_uppercase_sell", &Self::OnListClick)
      .Detail("sp_icon_time", BIND(_time));
}

void TradePostSellGoodsSelectUIMediator::OnOpen(const SalableGoodsData& goods) {
  // An id that neither trading table knows gives a default row here instead of an empty optional.
  _goods = TradingRow::Find(goods.id).value_or(TradingRow());
  _icon->FeedData(IconOf::Goods(_goods.GoodsId, _goods.GroupQuantity));
  _name->SetText(BatchName(_goods.GoodsId, _goods.GroupQuantity));
  _unitWeightText->SetText(AmountFormat::Whole(_goods.TransportWeight));
  Listen().On(ModuleRefer::TradePostModule().nearestTradePostChanged, &Self::ShowTime);
  ShowTime();

  // The benefit decides which price groups are open to the player, and so how many steps the plus
  // and minus buttons can take.
  const PriceSteps steps = PriceStepsOf(_goods, TradingBenefit("calc_trading_price"));
  _availablePrices = steps.prices;
  // The window starts at the standard price, with cheaper steps below it and dearer ones above, if
  // there are any.
  _priceIndex = static_cast<int64_t>(steps.standard);
  _maxWeight = static_cast<int64_t>(TradingBenefit("calc_trading_capacity"));
  _taxPercent = TradingBenefit("calc_trading_tax");

  // Has to come after the prices, the index and the limits are set, because it ends in
  // UpdateGoodsInfo, which reads them.
  ShowOwned();
  Listen().Event<GoodsChangedEvent>(&Self::ShowOwned);
  Listen().On(_slider->valueChanged, &Self::UpdateGoodsInfo);
}

void TradePostSellGoodsSelectUIMediator::ShowOwned() {
  const auto all = ModuleRefer::TradePostModule().FindSalableGoods();
  // Given() still holds the amounts from when the window was opened, so the present number of
  // batches is looked up by id. Goods that have dropped out of the list count as none owned.
  const auto now = std::ranges::find(all, Given().id, &SalableGoodsData::id);
  const int64_t owned = now == all.end() ? 0 : now->batchOwn;
  // Whole batches that fit the load: a limit of 500 and batches of 200 give 2. Batches of 600
  // would give 0, which is raised to 1 so that the slider still has a batch to show;
  // UpdateGoodsInfo then disables the list button. Goods without weight are limited by what is
  // owned, which also avoids dividing by zero.
  const int64_t byWeight =
      _goods.TransportWeight > 0 ? std::max<int64_t>(1, _maxWeight / _goods.TransportWeight) : owned;
  _available->SetText(AmountFormat::Shortest(owned));
  _slider->SetupFor(Given().id, 1, 1, std::min(byWeight, owned));
  UpdateGoodsInfo();
}

void TradePostSellGoodsSelectUIMediator::MovePrice(int steps) {
  // Steps past either end stay on the last valid price, so UnitPrice keeps a valid index even if a
  // disabled button's click gets through.
  _priceIndex = std::clamp<int64_t>(_priceIndex + steps, 0, std::ssize(_availablePrices) - 1);
  UpdateGoodsInfo();
}

/// The slider offers no more than fits, unless not even one batch does.
void TradePostSellGoodsSelectUIMediator::UpdateGoodsInfo() {
  // With a single price there is nothing to step through, so both buttons are hidden rather than
  // merely disabled.
  const int64_t lastStep = std::ssize(_availablePrices) - 1;
  SetVisible(_minusButton, lastStep > 0);
  SetVisible(_plusButton, lastStep > 0);
  BrimGUIUtils::ButtonEnable(*_minusButton, _priceIndex > 0);
  BrimGUIUtils::ButtonEnable(*_plusButton, _priceIndex < lastStep);
  _unitPrice->SetText(AmountFormat::Whole(UnitPrice()));
  _dearHint->SetText(Utils::I18N("trade_price_dear", "0", AmountFormat::Whole(_goods.PriceStandard)));
  // The standard price itself does not count as dear; the hint appears from the first step above
  // it.
  SetVisible(_dearHint, UnitPrice() > _goods.PriceStandard);

  const int64_t total = UnitPrice() * _slider->CurCount();
  _totalPrice->SetText(Format("{0} ({1} {2})", AmountFormat::Whole(total), Utils::I18N("id_trade_fee"),
                              AmountFormat::Whole(FeeOfListing(total, _taxPercent))));
  // Tests one batch, not the chosen count, because the slider's limit already keeps the count
  // within the load. So the weight turns red just when a single batch is too heavy, as with 600
  // against a limit of 500.
  const bool fits = _maxWeight >= _goods.TransportWeight;
  // The count is tested as well, since the player may own no full batch, or may have lost the last
  // one while the window was open.
  const bool canSell = fits && _slider->CurCount() > 0;
  const std::string weight = AmountFormat::Whole(_slider->CurCount() * _goods.TransportWeight);
  _weight->SetText((fits ? weight : BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, weight)) + "/" +
                   AmountFormat::Whole(_maxWeight));
  SetVisible(_totalLine, fits);
  BrimGUIUtils::ButtonEnable(*_listButton, canSell);
}

void TradePostSellGoodsSelectUIMediator::OnListClick() {
  // Sending goods takes a march, so without a slot for one the search for a trade post is not even
  // begun.
  if (ModuleRefer::MarchModule().CheckMarchSlots()) {
    ModuleRefer::TradePostModule().WithTradePost(
        _listButton,
        Weakly(this, [this, count = _slider->CurCount(), price = UnitPrice()] { List(count, price); }));
  }
}

void TradePostSellGoodsSelectUIMediator::List(int64_t count, int64_t price) {
  // The result can be empty, in which case nothing was sent and the window stays open for another
  // try.
  if (const auto sent = ModuleRefer::TradePostModule().RequestListGoods(Given().slotId, _goods.GoodsId, count,
                                                                        price, _listButton)) {
    // Closes the goods list beneath this window too, as both are popups.
    sent->Then(this, [] { UIManager::Instance().CloseAll(UIMediatorType::Popup); });
  }
}
