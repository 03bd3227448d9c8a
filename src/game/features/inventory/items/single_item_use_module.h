// SingleItemUseModule: using and buying single items.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"
#include "game/features/economy/resources/formula_helper.h"

class SingleItemUseModule : public BaseModule {
 public:
  /// What the player lacks of some items: missing number by item.
  Amounts GetLackItems(const Amounts& needItems) const;
  Amounts GetLackItems(const OrderedMap<int32_t, int32_t>& needItems) const;
  /// The same by shop link: the link's item is counted.
  Amounts GetLackShopItems(const OrderedMap<int32_t, int32_t>& needShopItems) const;
};
