// What TradePostModule derives for the windows: which goods are open, salable or in the warehouse.
#include "data/city_constant.h"
#include "data/config/trading.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "data/db/vault.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/trade_post/compound_tab_buttons.h"
#include "game/features/shop/trade_post/trade_post_module.h"

// Works out what the windows show from the configured rows of goods, the player's own stock and
// the market list the module holds. Two kinds of id meet here: a row's InternalId, which the black
// list and the market go by, and its GoodsId, the item or resource behind it. The queries work on
// what is already loaded and send no request, so their answers are as fresh as the last payload
// and the databases. An id without a row counts as not listed, not forbidden by item, and without
// a required level.
int32_t TradePostModule::TradePostLevel() {
  return DBRefer::CityTileDatabase().GetMaxLevelOf(CityConstant::MARKETPLACE);
}

bool TradePostModule::IsConfigIdForbidden(int32_t configId) const {
  return std::ranges::count(_blackList, configId) > 0;
}

// The black list holds row ids, so the item is first traced to its row. The first match decides,
// and items come before resources in All().
bool TradePostModule::IsItemIdForbidden(int32_t itemId) const {
  const std::vector<TradingRow> rows = TradingRow::All();
  const auto row = std::ranges::find(rows, itemId, &TradingRow::GoodsId);
  return row != rows.end() && IsConfigIdForbidden(row->InternalId);
}

int32_t TradePostModule::GetGoodReq(int32_t configId) const {
  return TradingRow::Find(configId).value_or(TradingRow()).TradingReq;
}

bool TradePostModule::IsListedIn(int32_t configId, int32_t category) const {
  const auto row = TradingRow::Find(configId);
  return row && !IsConfigIdForbidden(configId) && row->TradingReq != TradingRow::NeverTraded &&
         row->ParentCategory == category;
}

// Climbs level by level until one opens something or TradePostMaxLevel is reached. From level 4,
// with rows at 3 and 6, it tries 4 and 5 in vain and returns the goods of 6 with outLevel 6. A
// start above the maximum is still tried once.
std::vector<int32_t> TradePostModule::GetUnlockItemConfigIds(int32_t level, int32_t& outLevel) const {
  const std::vector<TradingRow> rows = TradingRow::All();
  std::vector<int32_t> ids;
  for (outLevel = level;; ++outLevel) {
    for (const TradingRow& row : rows) {
      if (row.TradingReq == outLevel && row.TradingReq != TradingRow::NeverTraded) {
        ids.push_back(row.InternalId);
      }
    }
    if (!ids.empty() || outLevel >= TradePostMaxLevel) {
      return ids;
    }
  }
}

std::vector<SalableGoodsData> TradePostModule::FindSalableGoods() const {
  const int32_t level = TradePostLevel();
  std::vector<SalableGoodsData> salable;
  for (const TradingRow& row : TradingRow::All()) {
    if (IsConfigIdForbidden(row.InternalId)) {
      continue;
    }
    // The reference holds only until the next emplace_back, so the row has to be completed within
    // this turn of the loop.
    SalableGoodsData& goods = salable.emplace_back(SalableGoodsData{
        .id = row.InternalId, .groupQuality = row.GroupQuantity, .isLocked = level < row.TradingReq});
    goods.amountOwn = goods.isLocked ? 0
                      : row.IsItem   ? DBRefer::PackageDatabase().GetUserItemCount(row.GoodsId)
                                     : ModuleRefer::ResourceModule().GetResourceAmount(row.GoodsId);
    // Only full batches count: 2500 units in batches of 1000 make 2. The lower bound of 1 avoids a
    // division by zero.
    goods.batchOwn = goods.amountOwn / std::max(1, row.GroupQuantity);
    for (const TradePostGoodsData& market : MarketGoodsList) {
      goods.amountOnSale += !goods.isLocked && market.config_id == goods.id ? market.TotalAmount() : 0;
    }
  }
  // False sorts before true, so owned goods (false, false) precede lacking ones (false, true).
  // Locked goods had their amount set to 0 above and come last as (true, true). Within a group the
  // table order stays.
  std::ranges::stable_sort(salable, {},
                           [](const auto& goods) { return std::pair(goods.isLocked, goods.amountOwn == 0); });
  return salable;
}

CompoundTabButtonsData TradePostModule::GenerateCompoundTabButtonsData() const {
  auto mains = ConfigRefer::TradingPostCategory_1Config().All([](const auto&) { return true; });
  std::ranges::stable_sort(mains, {}, &TradingPostCategory_1ConfigCell::Priority);
  CompoundTabButtonsData tabs;
  for (const auto* main : mains) {
    tabs.mainDataList.push_back({.id = main->InternalId, .locName = main->LocName()});
    // Subcategories are appended main by main, so they end up grouped in the order of the main
    // tabs and sorted by priority inside each group.
    auto subs = ConfigRefer::TradingPostCategory_2Config().GetListByGroup(main->InternalId);
    std::ranges::stable_sort(subs, {}, &TradingPostCategory_2ConfigCell::Priority);
    for (const auto* sub : subs) {
      tabs.subDataList.push_back(
          {.id = sub->InternalId, .parentId = main->InternalId, .locName = sub->LocName()});
    }
  }
  return tabs;
}

std::vector<WarehouseData> TradePostModule::GetUserWarehouseDataList() const {
  std::vector<WarehouseData> goods;
  for (const auto* row : DBRefer::UserTradeWarehouseDatabase().Rows()) {
    if (row->uid == ModuleRefer::PlayerModule().Uid() && row->IsInWarehouse()) {
      goods.push_back({static_cast<int32_t>(row->item_id), row->quantity});
    }
  }
  return goods;
}
