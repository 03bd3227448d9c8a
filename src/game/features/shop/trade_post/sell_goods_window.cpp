// TradePostSellGoodsUIMediator: lets the player choose which goods to put into a stall.
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/shop/trade_post/compound_tab_buttons.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"

// Lists the goods that can be sold, filtered by category, and leads from a chosen one to the
// window for price and amount. The window rebuilds the list when the category or the player's
// goods change, and writes the stall's id into each entry. A cell passes its entry on unchanged
// when clicked, so that id reaches the listing request without the cell knowing about stalls.
// Locked goods and goods without a full batch stay in the list, but a click on them gives a toast
// instead.
class TradePostSelectListGoodsItemCell : public ListCell<SalableGoodsData> {
 public:
  using Self = TradePostSelectListGoodsItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const SalableGoodsData& goods) override;
  std::string LockHint() const;
  void OnItemClick();

  Ref<engine::SceneObject> _mask;
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _owned;
  Ref<engine::Text> _stock;
  Ref<engine::Text> _lockHint;
  Ref<engine::SceneObject> _lock;
};

REGISTER_PART(TradePostSelectListGoodsItemCell);

void TradePostSelectListGoodsItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 120).CardRow().Name("p_btn_goods").Grow().OnClick(&Self::OnItemClick);
  card.Part(BIND(_icon)).Size(84, 84);
  Pane about = card.Column().Spacing(0);
  about.Text(BIND(_name)).Bold();
  about.Text(BIND(_owned)).Small();
  about.Text(BIND(_stock)).Small();
  about.Text(BIND(_lockHint)).Small();
  card.Cover(BIND(_mask), "sp_rounded").Tinted({0.25f, 0.15f, 0.05f, 0.25f});
  card.Image(BIND(_lock), "sp_icon_lock").Size(36, 36).At(Edge::TopRight);
}

void TradePostSelectListGoodsItemCell::OnFeed(const SalableGoodsData& goods) {
  const int32_t goodsId = TradingRow::Find(goods.id)->GoodsId;
  _icon->FeedData(IconOf::Goods(goodsId));
  _name->SetText(GoodsName::ColoredOf(goodsId));
  _owned->SetText(Utils::I18N("id_own") + " " + AmountFormat::Shortest(goods.amountOwn));
  _stock->SetText(Utils::I18N("id_in_stock") + " " + AmountFormat::Shortest(goods.amountOnSale));
  SetVisible(_owned, !goods.isLocked);
  SetVisible(_stock, !goods.isLocked);
  // Cells are fed again with other goods, so the text is cleared and the visibility of each part
  // is set in both cases; otherwise a lock from earlier goods could remain.
  _lockHint->SetText(goods.isLocked ? LockHint() : "");
  SetVisible(_lockHint, goods.isLocked);
  SetVisible(_lock, goods.isLocked);
  // The mask covers goods that are locked or not owned at all. Goods owned in less than a full
  // batch stay unmasked, although a click on them still ends in the toast about missing items.
  SetVisible(_mask, goods.isLocked || goods.amountOwn == 0);
}

std::string TradePostSelectListGoodsItemCell::LockHint() const {
  return Utils::I18N("toast_trade_goods_unlocked_lv", "0",
                     ModuleRefer::TradePostModule().GetGoodReq(Item().id));
}

void TradePostSelectListGoodsItemCell::OnItemClick() {
  const SalableGoodsData& goods = Item();
  // The lock is tested first, so locked goods explain their requirement even if the player owns
  // enough of them.
  if (goods.isLocked) {
    Toast(LockHint());
  } else if (goods.batchOwn > 0) {
    Open<TradePostSellGoodsSelectUIMediator>(goods);
  } else {
    Toast("toast_trade_insufficient_items_list", "0", goods.groupQuality);
  }
}

class TradePostSellGoodsUIMediator : public Window<TradePostSellGoodsParameter> {
 public:
  using Self = TradePostSellGoodsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnCategorySelect(int32_t category);
  void ListGoods();

  Ref<CompoundTabButtons> _categories;
  Ref<TableView> _goodsTable;

  // Kept so that a refresh after a change of goods filters by the category last chosen.
  int32_t _category = 0;
};

REGISTER_WINDOW(TradePostSellGoodsUIMediator);

void TradePostSellGoodsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_sell").Size(1100, 620).Sample([] { return TradePostSellGoodsParameter{1}; });
  auto [left, right] = window.Columns(1, 3);
  left.Part(BIND(_categories)).Grow();
  right.List<TradePostSelectListGoodsItemCell>(BIND(_goodsTable), 2).Empty("trade_no_goods");
}

void TradePostSellGoodsUIMediator::OnOpen() {
  const TradePostModule& market = ModuleRefer::TradePostModule();
  _categories->Feed(market.GenerateCompoundTabButtonsData());
  // Must be set before SelectDefaults, so that the default choice reaches OnCategorySelect and
  // fills the list for the first time. OnOpen itself does not call ListGoods.
  _categories->OnCategorySelect = To<&Self::OnCategorySelect>(this);
  _categories->SelectDefaults();
  Listen().Event<GoodsChangedEvent>(&Self::ListGoods);
}

void TradePostSellGoodsUIMediator::OnCategorySelect(int32_t category) {
  _category = category;
  ListGoods();
  // A new category starts from the top. A refresh through GoodsChangedEvent goes straight to
  // ListGoods and does not ask for this, as the player may be in the middle of the list.
  _goodsTable->MoveToTop();
}

void TradePostSellGoodsUIMediator::ListGoods() {
  std::vector<SalableGoodsData> listed;
  for (const SalableGoodsData& goods : ModuleRefer::TradePostModule().FindSalableGoods()) {
    if (ModuleRefer::TradePostModule().IsListedIn(goods.id, _category)) {
      // Sets the stall on the copy in the new list; the goods that the module returned are left as
      // they were. Without this the amount window would send its request with the wrong slot id.
      listed.emplace_back(goods).slotId = Given().slotId;
    }
  }
  _goodsTable->SetItems(listed);
}
