// The three ways in which icons, sliders and prices write an amount.
#pragma once

#include <cstdint>
#include <string>

#include "util/format/num_utils.h"

namespace AmountFormat {

/// "1,234,567"
inline std::string Whole(int64_t amount) {
  return NumUtils::Format(amount, NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA);
}

/// "1.2M", but all digits up to a million.
inline std::string Short(int64_t amount, RoundOffType rounding = RoundOffType::TRUNC_MANTISSA) {
  return NumUtils::Format(amount, NumRuleType::SHOW_ADVANCED_ABBR, rounding);
}

/// "12.3K", where there is little room.
template <class Number>
std::string Shortest(Number amount, RoundOffType rounding = RoundOffType::TRUNC_MANTISSA) {
  return NumUtils::Format(amount, NumRuleType::SHOW_STANDARD_ABBR, rounding);
}

}  // namespace AmountFormat
