// TradePostBuyGoodsSuceessUIMediator: at which prices a purchase was filled.
#include "game/features/shop/trade_post/parameters.h"
#include "game/ui/kit.h"

// Reports how a purchase was filled: one line for each price with the quantity bought at it, then
// the sums. All figures come ready from the report and are only formatted here; nothing is added
// up. The one decision is whether the order was filled completely, which picks the hint and shows
// or hides the saving.
class BuySuccessItemComponent : public Part<CheaperSavedItem> {
 public:
  using Self = BuySuccessItemComponent;

  static void Describe(WindowDescription<Self>& part) {
    // Two equal shares, the second aligned right, as in the heads that the window puts above these
    // lines.
    Pane row = part.Size(0, 36).Row().Grow();
    row.Amount("sp_icon_diamond", BIND(_price)).Share(1);
    row.Text(BIND(_amount)).Share(1).AlignRight();
  }

 private:
  void OnFeed(const CheaperSavedItem& fill) override {
    _price->SetText(AmountFormat::Whole(fill.price));
    _amount->SetText(AmountFormat::Shortest(fill.quantity));
  }

  Ref<engine::Text> _price;
  Ref<engine::Text> _amount;
};

REGISTER_PART(BuySuccessItemComponent);

class TradePostBuyGoodsSuceessUIMediator : public Window<CheaperData> {
 public:
  using Self = TradePostBuyGoodsSuceessUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const CheaperData& report) override;

  Ref<engine::Text> _hint;
  Ref<PartList> _fills;
  Ref<engine::Text> _amount;
  Ref<engine::Text> _cost;
  Ref<engine::SceneObject> _savingLine;
  Ref<engine::Text> _saving;
};

REGISTER_WINDOW(TradePostBuyGoodsSuceessUIMediator);

void TradePostBuyGoodsSuceessUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("trade_purchase_success_title").Sample([] {
    // The sample is consistent in itself: 3 at 30 and 2 at 36 cost 90 + 72 = 162. All 5 at 36
    // would have cost 180, which is 18 more.
    return CheaperData{5, 5, 162, 18, {{30, 3}, {36, 2}}};
  });
  window.Paragraph(BIND(_hint)).Centered();
  Pane fills = window.Card();
  Pane heads = fills.Row().Bold();
  heads.Text("id_price").Share(1);
  heads.Text("id_quantity").Share(1).AlignRight();
  fills.Repeat<BuySuccessItemComponent>(BIND(_fills));
  Pane sums = window.Card();
  sums.Figure("id_total", BIND(_amount, "p_value_total"));
  sums.Figure("id_total_cost", BIND(_cost, "p_value_cost"), "sp_icon_diamond");
  // The column is there to be hidden: it takes label, icon and value away together.
  sums.Column(BIND(_savingLine))
      .Figure("id_total_saving", BIND(_saving, "p_value_saving"), "sp_icon_diamond");
  window.Foot().Button("id_uppercase_ok", &Self::CloseSelf);
}

void TradePostBuyGoodsSuceessUIMediator::OnOpen(const CheaperData& report) {
  // Compares what was bought with what was ordered: 5 of 5 is filled, 4 of 5 is not.
  const bool isFilled = report.total >= report.order_amount;
  _hint->SetText(
      Utils::I18N(isFilled ? "trade_purchase_lowest_prices_tip" : "trade_goods_insufficient_auto_buy"));
  // The saving appears only for a filled order, beside the hint about the lowest prices. Its text
  // is set below in either case, which does no harm while the line is hidden.
  SetVisible(_savingLine, isFilled);
  _amount->SetText(AmountFormat::Shortest(report.total));
  _cost->SetText(AmountFormat::Shortest(report.diamond));
  _saving->SetText(AmountFormat::Shortest(report.save));
  _fills->SetItems(report.list);
}
