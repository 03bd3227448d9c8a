// TradePostUIMediator: the market of the nearest trade post, with a page to buy and one to sell.
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/mini_map/mini_map_module.h"
#include "game/features/shop/trade_post/buyer_page.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/features/shop/trade_post/seller_page.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/red_point_module.h"

// Shows the market in two tabs and keeps the chosen one in _pageIndex. Opening starts two requests
// to the module, for the goods and for the nearest post, and the arrival of goods selects the
// current tab again. ShowPage then hands over to the buyer or the seller page, which do the rest.
// A tick each second goes to the buyer page alone.
class TradePostUIMediator : public Window<TradePostParameter> {
 public:
  using Self = TradePostUIMediator;
  static constexpr int PAGE_ORDER = 0;
  static constexpr int PAGE_LIST = 1;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TradePostParameter& given) override;
  void OnClose() override;
  void ShowPage(int page);
  void ShowCurrentPage() { _tabs->Select(_pageIndex); }
  void OnMapClick();

  Ref<TabPages> _tabs;
  Ref<TradePostBuyerPage> _buyerPage;
  Ref<TradePostSellerPage> _sellerPage;
  Ref<HudRedPoint> _sellPoint;

  int _pageIndex = PAGE_ORDER;
};

REGISTER_WINDOW(TradePostUIMediator);

void TradePostUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_trade_post").Sample([] { return TradePostParameter(); });
  window.Header().Button("id_uppercase_trade_map", &Self::OnMapClick);
  Pane tabs = window.Tabs(BIND(_tabs), &Self::ShowPage);
  tabs.Page("id_uppercase_buy", "p_tab_buy").Part(BIND(_buyerPage)).Grow();
  tabs.Page("id_uppercase_sell", "p_tab_sell").Part(BIND(_sellerPage)).Grow();
  // On the tab of what the player sells.
  window.Part(BIND(_sellPoint, "p_notification_sell")).Size(32, 32).At(Edge::TopLeft, {398, -8});
}

void TradePostUIMediator::OnOpen(const TradePostParameter& given) {
  // Any index other than PAGE_LIST leads to the buy page.
  _pageIndex = given.index == PAGE_LIST ? PAGE_LIST : PAGE_ORDER;
  // This must come before LoadTradePostGoodsList, which raises the event within the call when the
  // held list is still fresh. A later listener would miss it.
  Listen().Event(EventConstant::TRADE_GOODS_FETCHED, &Self::ShowCurrentPage);
  Listen().EverySecond([this] { _buyerPage->OnTick(); });
  ModuleRefer::TradePostModule().LoadTradePostGoodsList();
  ModuleRefer::TradePostModule().UpdateNeareastTradePost();
  const char* point = HudRedPointId::ID_TRADEPOST_SELL;
  _sellPoint->FeedData(point, ModuleRefer::RedPointModule().GetRedPointCount(point));
}

void TradePostUIMediator::OnClose() {
  CallBaseComponentsRelease();
  // The status is asked for anew because trading in this window may have changed it.
  ModuleRefer::TradePostModule().LoadTradeStatus();
}

void TradePostUIMediator::ShowPage(int page) {
  // Remembered so that goods arriving later select the tab the player is on and don't throw him
  // back to the first.
  _pageIndex = page;
  if (page == PAGE_LIST) {
    _sellerPage->InitOnce();
  } else {
    // The buy page is redrawn at every showing, while the sell page is only asked to set itself up
    // once.
    _buyerPage->Refresh();
  }
}

void TradePostUIMediator::OnMapClick() {
  ModuleRefer::TradePostModule().GotoMiniMap(MiniMapItemType::TradePost);
  CloseSelf();
}
