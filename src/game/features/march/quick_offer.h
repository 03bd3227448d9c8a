// The shop's offers that windows sell on the spot.
#pragma once

#include <string>

#include "data/config/shop.h"

/// By an Id of the table shop_quick; null when a row on the way is missing.
inline const ShopLinkConfigCell* QuickOffer(const std::string& id) {
  const auto* quick = ConfigRefer::ShopQuickConfig().Find(id);
  const auto* goods = quick ? quick->ShopId2Cell() : nullptr;
  return goods ? goods->Group2Cell() : nullptr;
}
