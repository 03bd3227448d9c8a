// TradePostBuyGoodsSelectUIMediator: lets the player choose how many batches of an offer to buy.
#include "framework/core/data_utils.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/shop_links.h"

// Lets the player pick a number of batches from one offer and buys them after a confirmation. The
// slider is the one source of the chosen number: each change recomputes the totals, and both the
// message box and the request read it again. A tap on the order button leads to the diamond shop
// if the price can't be paid, otherwise to the box, whose callback sends the request. The answer
// closes the popups, and a report is then shown from the payload.
class TradePostBuyGoodsSelectUIMediator : public Window<TradePostOrderGoodsItemData> {
 public:
  using Self = TradePostBuyGoodsSelectUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TradePostOrderGoodsItemData& given) override;
  void OnSliderChanged(int64_t batches);
  void OnOrderClick();
  void Buy();
  // Static because it can run when this window no longer exists, so it must work from the response
  // alone.
  static void ShowReport(const BaseServiceResponse& response);

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _stock;
  Ref<engine::Text> _unitPrice;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _totalAmount;
  Ref<engine::Button> _buyButton;
  Ref<PriceTag> _totalPrice;
};

REGISTER_WINDOW(TradePostBuyGoodsSelectUIMediator);

void TradePostBuyGoodsSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_buy").Sample([] {
    const TradingRow row = TradingRow::All().front();
    return TradePostOrderGoodsItemData{row.InternalId, row.GoodsId, {1, 12, 30}};
  });
  Pane goods = window.CardRow();
  goods.Part(BIND(_icon)).Size(110, 110);
  Pane about = goods.Column();
  about.Heading(BIND(_name));
  about.Figure("id_in_stock", BIND(_stock));
  Pane price = about.Row();
  price.Text("id_price");
  price.Amount("sp_icon_diamond", BIND(_unitPrice)).Bold().Fit();
  window.Part(BIND(_slider, "p_group_slider"));
  window.Card().Figure("id_total_quantity", BIND(_totalAmount));
  window.Foot()
      .Button(BIND(_buyButton, "p_btn_order"), "id_uppercase_buy", &Self::OnOrderClick)
      .Price(BIND(_totalPrice));
}

void TradePostBuyGoodsSelectUIMediator::OnOpen(const TradePostOrderGoodsItemData& given) {
  const TradePostGoodsSubData& offer = given.subData;
  _icon->FeedData(IconOf::Goods(given.item_id));
  _name->SetText(BatchName(given.item_id, offer.batch_size));
  _stock->SetText(AmountFormat::Shortest(offer.quantity));
  _unitPrice->SetText(AmountFormat::Whole(offer.price));
  _slider->Setup(1, 1, offer.quantity, 1);
  // The listener is connected only on the next line, so the first totals have to be filled in by
  // hand.
  OnSliderChanged(_slider->CurCount());
  Listen().On(_slider->valueChanged, &Self::OnSliderChanged);
}

void TradePostBuyGoodsSelectUIMediator::OnSliderChanged(int64_t batches) {
  _totalAmount->SetText(AmountFormat::Whole(batches));
  // The offer's price is for one batch: 3 batches at 30 cost 90.
  _totalPrice->ShowDiamonds(batches * Given().subData.price);
  // With no batch chosen there is nothing to order.
  BrimGUIUtils::ButtonEnable(*_buyButton, batches > 0);
}

void TradePostBuyGoodsSelectUIMediator::OnOrderClick() {
  // Checked before the box opens, so a player who is short of diamonds goes to the shop and is
  // never asked to confirm.
  if (_totalPrice->IsLacking()) {
    Utils::OpenIAPDefaultShop();
    return;
  }
  // The text names single goods, not batches: 3 batches of 12 are 36. Buy is bound weakly because
  // the box and this window are closed separately.
  Open<MessageBoxOneMediator>(
      {.Title = Utils::I18N("id_uppercase_buy"),
       .Content = Utils::I18N("trade_purchase_confirm", "0", GoodsName::ColoredOf(Given().item_id), "1",
                              AmountFormat::Whole(_totalPrice->Price()), "2",
                              AmountFormat::Whole(_slider->CurCount() * Given().subData.batch_size)),
       .ButtonText = Utils::I18N("id_uppercase_buy"),
       .ConfirmCallback = Weakly(this, &Self::Buy)});
}

void TradePostBuyGoodsSelectUIMediator::Buy() {
  const TradePostGoodsSubData& offer = Given().subData;
  TradePostModule& post = ModuleRefer::TradePostModule();
  // The number of batches is read from the slider when the player confirms. The offer's batch size
  // and price go along with it to identify what was agreed to. Closing the popups is tied to this
  // window, the report to the module.
  post.RequestBuyGoods(Given().item_id, offer.batch_size, offer.price, _slider->CurCount(), _buyButton)
      .Then(this, [] { UIManager::Instance().CloseAll(UIMediatorType::Popup); })
      .Then(&post, &ShowReport);  // also to a player who has left before the answer
}

void TradePostBuyGoodsSelectUIMediator::ShowReport(const BaseServiceResponse& response) {
  // A payload without a status counts as 1, so only an explicit 0 leads to the toast. In the other
  // case a report is shown if cheaper_data is an object; without one the purchase ends silently.
  if (response.payload["status"].AsInt(1) == 0) {
    Toast("toast_trade_insufficient_items");
  } else if (const Json& report = response.payload["cheaper_data"]; report.IsObject()) {
    ModuleRefer::GamePopupModule().ShowAwaited(UINameConstant::TradePostUIMediator,
                                               UINameConstant::TradePostBuyGoodsSuceessUIMediator,
                                               AsParameter(DataUtils::ToObject<CheaperData>(report)));
  }
}
