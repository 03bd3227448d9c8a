// SingleItemUseModule: which items the player lacks, and using or buying one item by its name.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/base/amounts.h"

class SingleItemUseModule : public BaseModule {
 public:
  /// What the player lacks of some items: missing number by item.
  Amounts GetLackItems(const Amounts& needItems) const;
  Amounts GetLackItems(const OrderedMap<int32_t, int32_t>& needItems) const;
  /// The same by shop link: the link's item is counted.
  Amounts GetLackShopItems(const OrderedMap<int32_t, int32_t>& needShopItems) const;

  /// The item's normal shop link; 0 when it has none.
  int32_t GetShopByItemSid(const std::string& s_item) const;
  std::optional<SentRequest> OnUseItem(const std::string& s_item) const;
  SentRequest OnBuyAndUseItem(const std::string& s_item) const;
};
