// Decides which goods a shop lists, and in which order.
#include "game/features/shop/goods/shop_cells.h"

#include <algorithm>
#include <set>

#include "data/config/shop.h"
#include "game/base/shop_constant.h"

namespace {

using Block = ShopCellData::Block;

// Merges the server's records with the rows of the shop table into one sorted list. AllCells()
// collects the goods, ArrangeShop() drops those not yet to be shown, marks the locked ones and
// sorts by PlaceInShop(). NextChangeOf() then finds in such a list the moment at which it goes out
// of date. The current time is always passed in, so nothing here reads a clock.
ShopCellData CellOf(const ShopLinkConfigCell& link, Block block, std::shared_ptr<const ShopItemInfo> record) {
  return {.baseConfig = &link,
          .runTimeInfo = std::move(record),
          .priority = block,
          .currencyType = link.CurrencyType()};
}

Block BlockOf(const ShopLinkConfigCell& link) {
  return link.SaleType == ShopConstant::saleType_limitsale       ? Block::LimitedSale
         : link.SaleType == ShopConstant::saleType_limitdiscount ? Block::LimitedDiscount
                                                                 : Block::Recorded;
}

/// A limited sale that is over vanishes; a discount that is over is listed as any goods of the table.
std::vector<ShopCellData> AllCells(const ShopItemInfo::List& records, int32_t shopGroup, int64_t now) {
  std::vector<ShopCellData> cells;
  std::set<int32_t> listed;
  for (const auto& record : records) {
    const ShopLinkConfigCell* link = ConfigRefer::ShopLinkConfig().Find(record->i_shop);
    // Records of the Recorded block stay even when sold out or out of time; the two limited kinds
    // must be on sale now. Their group is not compared with `shopGroup`, unlike that of the
    // table's rows below.
    if (link != nullptr && (BlockOf(*link) == Block::Recorded || record->IsOnSale(now))) {
      cells.push_back(CellOf(*link, BlockOf(*link), record));
      // Keeps the second loop from adding the same goods again. A discount that is over was not
      // inserted, and so comes back there without its record.
      listed.insert(link->InternalId);
    }
  }
  for (const ShopLinkConfigCell* link : ConfigRefer::ShopLinkConfig().Rows()) {
    const bool needsNoRecord = link->SaleType == ShopConstant::saleType_normal ||
                               link->SaleType == ShopConstant::saleType_limitdiscount;
    if (link->Group == shopGroup && needsNoRecord && !listed.contains(link->InternalId)) {
      cells.push_back(CellOf(*link, Block::FromTable, nullptr));
    }
  }
  return cells;
}

// Sort key, compared from left to right, with false before true. Locked goods follow all unlocked
// ones and are sorted by the level that unlocks them: one for level 10 precedes one for level 12,
// whatever their blocks. Unlocked goods share a 0 there, so their block decides, then sold-out
// goods go last within it, then the table's Priority.
auto PlaceInShop(const ShopCellData& cell) {
  const ShopLinkConfigCell& link = *cell.baseConfig;
  return std::tuple(cell.locked, cell.locked ? link.MinBuyLevel() : 0, cell.priority, cell.IsSoldOut(),
                    link.Priority);
}

}  // namespace

void ShopItemInfo::ReadJson(const Json& token) {
  i_shop = token["i_shop"].AsInt();
  remainder = token["remainder"].AsInt();
  start_time = token["start_time"].AsLong();
  end_time = token["end_time"].AsLong();
  next_start_time = token["next_start_time"].AsLong();
  next_end_time = token["next_end_time"].AsLong();
}

std::vector<ShopCellData> ArrangeShop(const ShopItemInfo::List& records, int32_t shopGroup,
                                      int32_t limitProperty, int64_t now) {
  std::vector<ShopCellData> cells = AllCells(records, shopGroup, now);
  // Two thresholds apply: with MinDisplayLevel 3 and MinBuyLevel 8, goods are missing at 2, locked
  // at 5 and open from 8 on.
  std::erase_if(cells, [&](const auto& cell) { return limitProperty < cell.baseConfig->MinDisplayLevel; });
  for (ShopCellData& cell : cells) {
    cell.locked = limitProperty < cell.baseConfig->MinBuyLevel();
  }
  // `locked` is part of the key, so it must be set by now. Goods with equal keys keep their order:
  // records first, then rows.
  std::ranges::stable_sort(cells, {}, &PlaceInShop);
  return cells;
}

int64_t NextChangeOf(const std::vector<ShopCellData>& cells, int64_t now) {
  int64_t next = 0;
  for (const ShopCellData& cell : cells) {
    const ShopItemInfo sale = cell.runTimeInfo ? *cell.runTimeInfo : ShopItemInfo();
    for (const int64_t time : {sale.end_time, sale.next_start_time}) {
      // Unset times are 0 and never lie after `now`, so they drop out. At 100, an end at 150 and a
      // next start at 120 give 120.
      if (time > now && (next == 0 || time < next)) {
        next = time;
      }
    }
  }
  return next;
}
