// Numbers from texts that people write: blanks around them are allowed, anything else that doesn't belong to
// a number makes the whole text none.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

/// A whole number with an optional sign: "12", " -3 ". Not "2.5", "1,000", "1e3" or "".
std::optional<int32_t> ToInt(std::string_view text);
std::optional<int64_t> ToLong(std::string_view text);

/// A number with an optional fraction, exponent and group separators: "0.5", "-2", "1e3", "1,000".
std::optional<double> ToDouble(std::string_view text);

inline int32_t ParseInt(std::string_view text, int32_t fallback = 0) {
  return ToInt(text).value_or(fallback);
}
inline double ParseDouble(std::string_view text, double fallback = 0) {
  return ToDouble(text).value_or(fallback);
}
