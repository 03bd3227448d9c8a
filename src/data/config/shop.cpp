// Standard goods of items, and the ladders of purchase conditions.
#include "data/config/shop.h"

#include <cmath>
#include <limits>

#include "data/config/resources.h"
#include "framework/core/n_logger.h"
#include "util/localization/i18n.h"

namespace {

// Finds the standard goods and price of an item, and decides which purchase condition applies to
// goods at a given level. ShopMainConfig groups its rows by goods when it is registered and sorts
// each group by MinBuyLevel; the level lookups depend on that order. ShopLinkConfig and ShopConfig
// share one cached search for standard goods.
constexpr const char* StandardSale = "normal";
constexpr int32_t VisibleForBuyAndUse = 3;

/// The standard goods of an item: the last one in the file. Misses are looked for again each time.
template <class Table, class Row>
Row* FindNormal(const Table& table, std::unordered_map<int32_t, Row*>& cache, int32_t item) {
  // One miss stores the standard goods of all items, so later requests for them need no scan.
  const auto found = cache.find(item);
  if (found != cache.end()) return found->second;
  for (Row* row : table.Rows())
    if (row->SaleType == StandardSale) cache[row->Itemid] = row;
  const auto again = cache.find(item);
  return again == cache.end() ? nullptr : again->second;
}

}  // namespace

// Goods whose group is not found report currency 0.
int32_t ShopLinkConfigCell::CurrencyType() const {
  const ShopGroupConfigCell* shop = Group2Cell();
  return shop ? shop->Currency : 0;
}

ResourceMainConfigCell* ShopLinkConfigCell::CurrencyType2Cell() const {
  const ShopGroupConfigCell* shop = Group2Cell();
  return shop ? shop->Currency2Cell() : nullptr;
}

// Discount is a fraction: 0.25 gives 25, while 0.125 makes 12.5 and so 12.
int32_t ShopLinkConfigCell::DiscountPercent() const {
  // A half goes to the even side.
  return static_cast<int32_t>(std::nearbyint(static_cast<float>(Discount) * 100.0f));
}

// The id of these goods is the Group under which ShopMainConfig files their conditions.
int32_t ShopLinkConfigCell::MinBuyLevel() const {
  return ConfigRefer::ShopMainConfig().GetMinBuyLevel(InternalId);
}

int32_t ShopLinkConfigCell::GetMinBuyLevelNumber() const {
  return ConfigRefer::ShopMainConfig().GetMinBuyLevelNumber(InternalId);
}

// A time limit takes precedence over a limited number; with neither, SaleType itself serves as the
// text key.
std::string ShopLinkConfigCell::LocCornerText() const {
  return Utils::I18N(IsLimitTime ? "id_limited_offer" : IsLimitNum ? "id_limited_supply" : SaleType);
}

ShopLinkConfigCell* ShopLinkConfig::GetNormalByItemId(int32_t i_item) const {
  return FindNormal(*this, _item2NormalShopCache, i_item);
}

int32_t ShopLinkConfig::GetNormalItemPrice(int32_t i_item) const {
  const ShopLinkConfigCell* goods = GetNormalByItemId(i_item);
  return goods ? goods->Price : 0;
}

std::vector<ShopLinkConfigCell*> ShopLinkConfig::GetByShopLocation(const std::string& category) const {
  return All([&](const ShopLinkConfigCell& row) { return row.Location == category; });
}

bool ShopLinkConfig::IsResCanBuyAndUse(const std::string& resType) const {
  return First([&](const ShopLinkConfigCell& row) {
    return row.Category == resType && row.Visible == VisibleForBuyAndUse;
  });
}

bool ShopLinkConfig::IsItemCanBuyAndUse(int32_t itemId) const {
  return First([&](const ShopLinkConfigCell& row) { return row.Itemid == itemId && row.Location == "shop"; });
}

// The base registration runs before the rows are read. Sorting puts the lowest level first, which
// GetMinBuyLevel and GetAvaliableCellIndex rely on; rows of equal level keep their order.
void ShopMainConfig::OnRegister() {
  BaseConfig::OnRegister();
  for (ShopMainConfigCell* row : Rows()) _sortedDataCache[row->Group].push_back(row);
  for (auto& [goods, rungs] : _sortedDataCache)
    std::ranges::stable_sort(rungs, [](const Row* x, const Row* y) { return SortWithBuyLevel(*x, *y) < 0; });
}

// Gives 1, 0 or -1 by comparing instead of subtracting, which could overflow.
int32_t ShopMainConfig::SortWithBuyLevel(const ShopMainConfigCell& x, const ShopMainConfigCell& y) {
  return (x.MinBuyLevel > y.MinBuyLevel) - (x.MinBuyLevel < y.MinBuyLevel);
}

void ShopMainConfig::Release() {
  BaseConfig::Release();
  // OnRegister appends to these groups, so leftovers would mix old row pointers with new ones.
  _sortedDataCache.clear();
}

const std::vector<ShopMainConfigCell*>* ShopMainConfig::GetCells(int32_t id) const {
  return _sortedDataCache.Find(id);
}

// Same lookup as GetCells, but a miss is logged.
const std::vector<ShopMainConfigCell*>* ShopMainConfig::CellsOrError(int32_t id) const {
  const auto* rungs = GetCells(id);
  if (!rungs) NLogger::Error("ShopMainConfig找不到这项商品:" + std::to_string(id));  // no such goods
  return rungs;
}

// Unknown goods get the largest int32, so ordinary levels stay below the requirement.
int32_t ShopMainConfig::GetMinBuyLevel(int32_t id) const {
  const auto* rungs = CellsOrError(id);
  return rungs && !rungs->empty() ? rungs->front()->MinBuyLevel : std::numeric_limits<int32_t>::max();
}

// Reads Value from the rung with the lowest level, or 0 when there is none.
int32_t ShopMainConfig::GetMinBuyLevelNumber(int32_t id) const {
  const auto* rungs = CellsOrError(id);
  return rungs && !rungs->empty() ? rungs->front()->Value : 0;
}

int32_t ShopMainConfig::GetAvaliableCellIndex(int32_t id, int32_t condition) const {
  const auto* rungs = CellsOrError(id);
  if (!rungs) return -1;
  if (rungs->empty()) {
    // The goods have no row with conditions.
    NLogger::Error("ShopMainConfig找不到这项商品的条件配置:" + std::to_string(id));
    return -1;
  }
  // Levels ascend, so the last rung that passes is the highest one reached. With rungs at 1, 5 and
  // 10, condition 7 gives index 1 and condition 0 gives -1.
  int32_t index = -1;
  for (size_t place = 0; place < rungs->size(); ++place)
    if ((*rungs)[place]->MinBuyLevel <= condition) index = static_cast<int32_t>(place);
  return index;
}

ShopMainConfigCell* ShopMainConfig::GetAvaliableCell(int32_t id, int32_t condition) const {
  const int32_t index = GetAvaliableCellIndex(id, condition);
  // An index of 0 or more proves that the group exists, so the pointer can be dereferenced.
  return index < 0 ? nullptr : (*GetCells(id))[static_cast<size_t>(index)];
}

ShopConfigCell* ShopConfig::GetNormalByItemId(int32_t i_item) const {
  return FindNormal(*this, _item2NormalShopCache, i_item);
}

// A missing price is logged here, whereas ShopLinkConfig returns 0 silently.
int32_t ShopConfig::GetNormalItemPrice(int32_t i_item) const {
  if (const ShopConfigCell* goods = GetNormalByItemId(i_item)) return goods->Price;
  NLogger::Error("[ShopConfig] cannot find item price, item id {0}", i_item);
  return 0;
}

std::vector<ShopConfigCell*> ShopConfig::GetByShopLocation(const std::string& category) const {
  return All([&](const ShopConfigCell& row) { return row.Location == category; });
}
