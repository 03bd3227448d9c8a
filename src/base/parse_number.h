// Numbers from texts. What doesn't belong to a number makes the whole text none.
#pragma once

#include <charconv>
#include <cstdint>
#include <optional>
#include <string_view>

/// A number as programs write it, without blanks and without a "+".
template <class Number>
std::optional<Number> ReadNumber(std::string_view text) {
  Number value{};
  const char* const end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, value);
  return error == std::errc() && stop == end ? std::optional(value) : std::nullopt;
}

// People also write blanks around a number.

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
