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
  int32_t TradeStatus = 0;  // above 0: the trade post has news for the player

  /// Asks for TradeStatus; the building in the city takes the answer.
  void LoadTradeStatus();
  /// What lies in the player's warehouse.
  std::vector<WarehouseData> GetUserWarehouseDataList() const;
};
