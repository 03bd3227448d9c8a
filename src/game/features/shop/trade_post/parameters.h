// What the trade post's windows are opened with.
#pragma once

#include <memory>

#include "framework/ui/kit/window_parameter.h"
#include "game/features/city/window_parameters.h"
#include "game/features/shop/trade_post/trade_goods.h"

// Ties the trade post's windows to the type of value their openers pass, so that callers can open
// a window knowing this header alone. The row class is only declared, which is enough for the
// shared pointer below.
class TradeSellSlotDatabaseCell;

DECLARE_WINDOW(TradePostUIMediator, TradePostParameter);
DECLARE_WINDOW(TradePostWarehouseUIMediator, void);

struct TradePostBuyGoodsParameter {
  TradePostGoodsData goodsData;
};
DECLARE_WINDOW(TradePostBuyGoodsUIMediator, TradePostBuyGoodsParameter);

/// One offer of some goods.
struct TradePostOrderGoodsItemData {
  int32_t config_id = 0;
  int32_t item_id = 0;
  TradePostGoodsSubData subData;
};
DECLARE_WINDOW(TradePostBuyGoodsSelectUIMediator, TradePostOrderGoodsItemData);
DECLARE_WINDOW(TradePostBuyGoodsSuceessUIMediator, CheaperData);

struct TradePostSellGoodsParameter {
  // The stall that the chosen goods will go into, passed on with the goods to the amount window.
  int32_t slotId = 0;
};
DECLARE_WINDOW(TradePostSellGoodsUIMediator, TradePostSellGoodsParameter);
DECLARE_WINDOW(TradePostSellGoodsSelectUIMediator, SalableGoodsData);

struct TradePostRetrieveParameter {
  // Shares the row with the stall that opened the window, so it stays alive while either holds it.
  std::shared_ptr<TradeSellSlotDatabaseCell> cell;
};
DECLARE_WINDOW(TradePostRetrieveUIMediator, TradePostRetrieveParameter);
