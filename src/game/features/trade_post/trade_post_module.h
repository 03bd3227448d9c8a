// TradePostModule: goods that players buy from and sell to each other.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/module_manager.h"

struct WarehouseData {
  int32_t item_id = 0;
  int64_t quantity = 0;
};

class TradePostModule : public BaseModule {
 public:
  /// What lies in the player's warehouse.
  std::vector<WarehouseData> GetUserWarehouseDataList() const;
};
