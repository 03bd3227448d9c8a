// One product that the store sells for real money.
#pragma once

#include <cstdint>
#include <string>

struct PLIAPProduct {
  std::string productId = {};
  std::string title = {};
  std::string description = {};
  std::string currency = {};        // its ISO code
  int64_t price = 0;                // in millionths of the currency unit
  std::string formattedPrice = {};  // as the store shows it
};
