// TradePostBuyGoodsUIMediator: the offers of one kind of goods.
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/shop/trade_post/buyer_page.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"

// Lists the offers for one kind of goods and opens the amount window for the one the player picks.
// The window works on the goods it was opened with and keeps them as its state: ShowOffers turns
// them into rows, and OnGoodsFetched replaces their offers from the module's market list before it
// calls ShowOffers again. A refresh therefore goes from the button to the module, and comes back
// here as an event.
class TradePostOrderGoodsItemComponent : public ListCell<TradePostOrderGoodsItemData> {
 public:
  using Self = TradePostOrderGoodsItemComponent;

  static void Describe(WindowDescription<Self>& cell) {
    Pane row = cell.Size(0, 84).CardRow().Grow();
    row.Text(BIND(_name)).Share(3).Bold();
    row.Text(BIND(_stock, "p_value_stock")).Share(1);
    row.Amount("sp_icon_diamond", BIND(_price, "p_value_price")).Share(1);
    row.Button({}, "id_uppercase_buy", &Self::OnBuyClick).Name("p_btn_buy").Green().Size(170, 0);
  }

 private:
  void OnFeed(const TradePostOrderGoodsItemData& offer) override {
    _name->SetText(BatchName(offer.item_id, offer.subData.batch_size));
    _stock->SetText(AmountFormat::Shortest(offer.subData.quantity));
    _price->SetText(AmountFormat::Whole(offer.subData.price));
  }
  // Hands over the whole row, which already has the ids and the offer that the amount window needs
  // for its order.
  void OnBuyClick() { Open<TradePostBuyGoodsSelectUIMediator>(Item()); }

  Ref<engine::Text> _name;
  Ref<engine::Text> _stock;
  Ref<engine::Text> _price;
};

REGISTER_PART(TradePostOrderGoodsItemComponent);

class TradePostBuyGoodsUIMediator : public Window<TradePostBuyGoodsParameter> {
 public:
  using Self = TradePostBuyGoodsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TradePostBuyGoodsParameter& given) override;
  void ShowOffers();
  void OnGoodsFetched();

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<TradeRefreshButton> _refreshButton;
  Ref<TableView> _offerTable;
};

REGISTER_WINDOW(TradePostBuyGoodsUIMediator);

void TradePostBuyGoodsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_buy").Size(960, 600).Sample([] {
    const TradingRow row = TradingRow::All().front();
    return TradePostBuyGoodsParameter{{row.InternalId, row.GoodsId, 0, {{1, 12, 30}, {1, 40, 36}}}};
  });
  Pane goods = window.Row();
  goods.Part(BIND(_icon)).Size(92, 92);
  goods.Heading(BIND(_name)).Share(1);
  goods.Part(BIND(_refreshButton)).Share(1);
  Pane heads = window.CardRow().On("sp_panel_dark").Light().Bold();
  heads.Text("id_goods").Share(3);
  heads.Text("id_in_stock").Share(1);
  heads.Text("id_price").Share(1);
  // An empty pane as wide as the rows' buy button. Together with the shares 3, 1 and 1, which the
  // rows use too, it keeps the heads above their columns; change both places together.
  heads.Row().Size(170, 0);
  window.List<TradePostOrderGoodsItemComponent>(BIND(_offerTable)).Empty("trade_no_offers");
}

void TradePostBuyGoodsUIMediator::OnOpen(const TradePostBuyGoodsParameter& given) {
  _icon->FeedData(IconOf::Goods(given.goodsData.item_id));
  _name->SetText(GoodsName::ColoredOf(given.goodsData.item_id));
  ShowOffers();
  // The refresh button has no timer of its own, so its owner must drive the countdown.
  Listen().EverySecond([this] { _refreshButton->UpdateManulRefresh(); });
  Listen().Event(EventConstant::TRADE_GOODS_FETCHED, &Self::OnGoodsFetched);
}

void TradePostBuyGoodsUIMediator::ShowOffers() {
  const TradePostGoodsData& goods = Given().goodsData;
  std::vector<TradePostOrderGoodsItemData> offers;
  // The offers don't know which goods they belong to, so each row gets the two ids as well.
  for (const TradePostGoodsSubData& offer : goods.list) {
    offers.push_back({goods.config_id, goods.item_id, offer});
  }
  _offerTable->SetItems(offers);
  // Also runs after a fetch, so that the countdown follows the new state without waiting for the
  // next second.
  _refreshButton->UpdateManulRefresh();
}

void TradePostBuyGoodsUIMediator::OnGoodsFetched() {
  const auto& market = ModuleRefer::TradePostModule().MarketGoodsList;
  // A reference on purpose: the change must land in the window's own parameter, because ShowOffers
  // reads the offers from there.
  TradePostGoodsData& shown = Given().goodsData;
  // Matched by config_id, the id of the market entry, and not by the item it sells.
  const auto fresh = std::ranges::find(market, shown.config_id, &TradePostGoodsData::config_id);
  // Goods that have left the market get an empty list, so the table shows its text for no offers
  // instead of old ones. Only the offers are replaced; the ids, and with them icon and name, stay.
  shown.list = fresh == market.end() ? std::vector<TradePostGoodsSubData>() : fresh->list;
  ShowOffers();
}
