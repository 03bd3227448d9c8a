// The buy page, its cells and its two countdowns.
#include "game/features/shop/trade_post/buyer_page.h"

#include "game/base/module_refer.h"
#include "game/features/shop/trade_post/compound_tab_buttons.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/goods_name.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/red_point_module.h"
#include "net/requests/trade.h"

// Shows the market's goods for the chosen category, with countdowns to the manual and the
// automatic refresh. The page holds only the category; the goods and refresh times live in
// TradePostModule, and UpdateSubTab filters them into cells. The owner must call Refresh to set
// the page up and whenever the market has changed, and OnTick to move the countdowns. An overdue
// automatic refresh is requested from that tick.
class BuyGoodsCell : public ListCell<TradePostGoodsData> {
 public:
  using Self = BuyGoodsCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const TradePostGoodsData& goods) override;
  std::string LockHint() const;
  void OnItemClick();

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _amount;
  Ref<engine::SceneObject> _mask;
  Ref<engine::SceneObject> _lock;
};

REGISTER_PART(BuyGoodsCell);
REGISTER_PART(TradeRefreshButton);
REGISTER_PART(TradePostBuyerPage);

void BuyGoodsCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 116).CardRow().Name("p_btn_goods").Grow().OnClick(&Self::OnItemClick);
  card.Part(BIND(_icon)).Size(88, 88);
  Pane about = card.Column();
  about.Text(BIND(_name)).Bold();
  about.Text(BIND(_amount, "p_text_stock"));
  card.Cover(BIND(_mask), "sp_rounded").Tinted({0.25f, 0.15f, 0.05f, 0.25f});
  card.Image(BIND(_lock), "sp_icon_lock").Size(36, 36).At(Edge::TopRight);
}

void BuyGoodsCell::OnFeed(const TradePostGoodsData& goods) {
  _icon->FeedData(IconOf::Goods(goods.item_id));
  _name->SetText(GoodsName::ColoredOf(goods.item_id));
  SetVisible(_mask, goods.IsLocked);
  SetVisible(_lock, goods.IsLocked);
  _amount->SetText(goods.IsLocked
                       ? LockHint()
                       : Utils::I18N("id_in_stock") + " " + AmountFormat::Shortest(goods.TotalAmount()));
}

// Reads Item(), also when OnFeed calls it, so it counts on the cell's item being set before OnFeed
// runs. The same words serve as the text in the cell and as the toast.
std::string BuyGoodsCell::LockHint() const {
  return Utils::I18N("toast_trade_goods_unlocked_lv", "0",
                     ModuleRefer::TradePostModule().GetGoodReq(Item().config_id));
}

void BuyGoodsCell::OnItemClick() {
  if (Item().IsLocked) {
    Toast(LockHint());
  } else {
    Open<TradePostBuyGoodsUIMediator>({.goodsData = Item()});
  }
}

void TradeRefreshButton::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Text(BIND(_countdown, "p_text_refresh_countdown")).AlignRight();
  row.Button(BIND(_button, "p_btn_refresh"), "id_uppercase_refresh", &Self::OnRefreshClick);
}

// Has no timer behind it: the buyer page and the offers window both call it regularly. At 0 or
// below the text is blank and the button can be used.
void TradeRefreshButton::UpdateManulRefresh() {
  const int64_t countdown = ModuleRefer::TradePostModule().ManualRefreshCountdown();
  _countdown->SetText(countdown > 0 ? Utils::FormatSimpleTime(countdown) : "");
  BrimGUIUtils::ButtonEnable(*_button, countdown <= 0);
}

void TradeRefreshButton::OnRefreshClick() {
  ModuleRefer::TradePostModule().RequestRefreshGoods(_button);
}

void TradePostBuyerPage::Describe(WindowDescription<Self>& part) {
  auto [left, right] = part.Columns(1, 3);
  left.Part(BIND(_categories)).Grow();
  // Shared by the foot of both columns, so that the lists above them end at the same height.
  constexpr float FootHeight = 60;
  Pane warehouse = left.Row().Size(0, FootHeight).Centered().Button("id_uppercase_trade_warehouse",
                                                                    &Self::OnWarehouseClick);
  warehouse.Green().Size(228, FootHeight);
  warehouse.Part(BIND(_warehousePoint)).Size(24, 24).At(Edge::TopRight, {0, 0});
  right.List<BuyGoodsCell>(BIND(_goodsTable), 2).Empty("trade_no_goods").Awaited();
  Pane refreshing = right.Row().Size(0, FootHeight);
  refreshing.Text("id_auto_refresh").Fit().Bold();
  Pane times = refreshing.Column().Share(1).Spacing(0).Small();
  times.Text(BIND(_recentText));
  times.Text(BIND(_nextText));
  refreshing.Part(BIND(_refreshButton)).Share(1);
}

void TradePostBuyerPage::Refresh() {
  // Sets the flag and returns its old value, so the block runs on the first call only.
  if (!std::exchange(inited, true)) {
    const char* point = HudRedPointId::ID_TRADEPOST_WAREHOUSE;
    _warehousePoint->FeedData(point, ModuleRefer::RedPointModule().GetRedPointCount(point), true);
    _categories->Feed(ModuleRefer::TradePostModule().GenerateCompoundTabButtonsData());
    // Must come before SelectDefaults, which reports the first sub tab through this delegate and
    // so sets _category.
    _categories->OnCategorySelect = To<&Self::OnCategorySelect>(this);
    _categories->SelectDefaults();
  }
  // Later calls select nothing, so the goods must be listed here. It also covers a first call with
  // no sub tab to select.
  UpdateSubTab();
  OnTick();
}

void TradePostBuyerPage::OnCategorySelect(int32_t category) {
  // Stored first, because UpdateSubTab filters by it. Scrolling to the top belongs here and not in
  // UpdateSubTab, so that a mere refresh leaves the player's place alone.
  _category = category;
  UpdateSubTab();
  _goodsTable->MoveToTop();
}

void TradePostBuyerPage::UpdateSubTab() {
  TradePostModule& market = ModuleRefer::TradePostModule();
  std::vector<TradePostGoodsData> listed;
  for (TradePostGoodsData& goods : market.MarketGoodsList) {
    if (market.IsListedIn(goods.config_id, _category)) {
      // Written through the reference into the module's own list. A lock can only be opened here,
      // never set: goods that need level 5 open at level 5, and goods that came unlocked stay so.
      // The copy is taken afterwards and has the new state.
      goods.IsLocked = goods.IsLocked && market.TradePostLevel() < market.GetGoodReq(goods.config_id);
      listed.push_back(goods);
    }
  }
  // Unlocked goods come first; within both groups the market's order stays.
  std::ranges::stable_sort(listed, {}, &TradePostGoodsData::IsLocked);
  _goodsTable->SetItems(listed);
}

void TradePostBuyerPage::OnTick() {
  // Ticks may arrive before the first Refresh, when the page has not been set up yet.
  if (inited) {
    _refreshButton->UpdateManulRefresh();
    UpdateAutoRefresh();
  }
}

void TradePostBuyerPage::UpdateAutoRefresh() {
  TradePostModule& market = ModuleRefer::TradePostModule();
  const int64_t elapsed = ServerTime::Now() - market.LastAutoRefreshTime;
  // Last refresh at 400, interval 900, now 1000: 600 have passed and 300 remain. An overdue
  // refresh would go negative and is held at 0.
  const int64_t remaining = std::max<int64_t>(0, market.AutoRefreshCD() - elapsed);
  _recentText->SetText(Utils::I18N("id_last_refresh_num", "0", Utils::FormatSimpleTime(elapsed)));
  _nextText->SetText(Utils::I18N("id_next_refresh_num", "0", Utils::FormatSimpleTime(remaining)));
  // In the numbers above the refresh is due at 1300. While the market is closed IsDue is not even
  // called, and no request is sent.
  if (market.IsOpenTime && _nextGoods.IsDue(market.LastAutoRefreshTime + market.AutoRefreshCD())) {
    SendQuietly(TradeGetGoodsParameter());
  }
}

void TradePostBuyerPage::OnWarehouseClick() {
  Open<TradePostWarehouseUIMediator>();
}
