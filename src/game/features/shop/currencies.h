// CurrencyUtils: what shops are paid with, by the resource that it is.
#pragma once

#include <cstdint>
#include <memory>

#include "game/ui/costs/currency.h"

namespace CurrencyType {
// Internal ids of resources.
int32_t Diamond();
int32_t DungeonCoin();
int32_t BeastMineCoin();
}  // namespace CurrencyType

namespace CurrencyUtils {

/// Throws for a resource that no shop takes.
std::shared_ptr<ICurrency> GetCurrency(int32_t currencyType);
inline std::shared_ptr<ICurrency> Diamond() {
  return GetCurrency(CurrencyType::Diamond());
}

}  // namespace CurrencyUtils
