// The goods of a shop as its window lists them: rows of the tables, with the server's records of limited
// sales.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/json.h"

class ShopLinkConfigCell;

namespace StoreCatgory {
inline constexpr const char* All = "all";  // stands for every category
inline constexpr const char* Activity = "activity";
inline constexpr const char* MonthLimit = "monthlimit";
inline constexpr const char* General = "general";
inline constexpr const char* WeekLimit = "weeklimit";
inline constexpr const char* Chest = "chest";
}  // namespace StoreCatgory

/// What is left of limited goods, and when they are on sale, in server seconds.
struct ShopItemInfo {
  using List = std::vector<std::shared_ptr<ShopItemInfo>>;

  int32_t i_shop = 0;
  int32_t remainder = 0;
  int64_t start_time = 0;
  int64_t end_time = 0;
  int64_t next_start_time = 0;
  int64_t next_end_time = 0;

  void ReadJson(const Json& token);
  bool IsOnSale(int64_t now) const { return start_time < now && now < end_time && remainder >= 1; }
};

struct ShopCellData {
  /// Goods are listed block by block.
  enum class Block { LimitedSale = 1, LimitedDiscount = 2, Recorded = 3, FromTable = 4 };

  const ShopLinkConfigCell* baseConfig = nullptr;
  std::shared_ptr<const ShopItemInfo> runTimeInfo;  // null for goods that the server hasn't listed
  Block priority = Block::FromTable;
  bool locked = false;
  int32_t currencyType = 0;

  bool IsSoldOut() const { return runTimeInfo && runTimeInfo->remainder < 1; }
};

/// All that a shop shows to a player who has reached `limitProperty`, in order; locked goods come last.
std::vector<ShopCellData> ArrangeShop(const ShopItemInfo::List& records, int32_t shopGroup,
                                      int32_t limitProperty, int64_t now);

/// When the next of these sales ends or begins; 0 for never. Only the server knows what is on sale then.
int64_t NextChangeOf(const std::vector<ShopCellData>& cells, int64_t now);
