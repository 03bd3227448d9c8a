// The catalogue of products for real money: what the store sells, and under which payment of the tables.
#pragma once

#include <map>
#include <string>

#include "sdk/pl_iap_product.h"

namespace IAPHelper {

/// Prices are kept in millionths of the currency unit.
inline constexpr int64_t MICRO_UNITS = 1'000'000;

inline std::map<std::string, PLIAPProduct> IapProducts;        // by the store's product id
inline std::map<std::string, std::string> Payment2ProductMap;  // payment id -> key above

}  // namespace IAPHelper
