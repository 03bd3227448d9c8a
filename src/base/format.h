// Texts with numbered placeholders, as logs, tables and language texts use them:
//
//   Format("{0} of {1:N0}", name, count)      // "{{" stands for a brace
//
// Formats after the colon: N, F and P with the number of decimals (N groups the digits), D and X with the
// least number of digits, or a picture of the number such as 00, 0.0 or 0.##.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

/// A value on its way into a text. Refers to texts that it was made from: only for use during a call.
class FormatArgument {
 public:
  FormatArgument(std::nullptr_t) : _value(std::string_view()) {}
  FormatArgument(bool value) : _value(value) {}
  FormatArgument(float value) : _value(value) {}
  FormatArgument(double value) : _value(value) {}
  template <class T>
  requires(std::is_integral_v<T> && !std::is_same_v<T, bool>) FormatArgument(T value)
      : _value(static_cast<Integer<T>>(value)) {}
  template <class T>
  requires(std::is_enum_v<T>) FormatArgument(T value)
      : FormatArgument(static_cast<std::underlying_type_t<T>>(value)) {}
  FormatArgument(std::string_view value) : _value(value) {}
  FormatArgument(const std::string& value) : _value(std::string_view(value)) {}
  FormatArgument(const char* value) : _value(value ? std::string_view(value) : std::string_view()) {}

  /// The value as plain text, or as the format says.
  void AppendTo(std::string& text, std::string_view format = {}) const;

 private:
  template <class T>
  using Integer = std::conditional_t<std::is_unsigned_v<T>, uint64_t, int64_t>;

  std::variant<bool, int64_t, uint64_t, float, double, std::string_view> _value;
};

/// Fills the placeholders. Throws std::runtime_error when one has no argument or can't be read; without any
/// arguments the text stays as it is.
std::string FormatWith(std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... A>
std::string Format(std::string_view pattern, const A&... arguments) {
  if constexpr (sizeof...(A) == 0) {
    return std::string(pattern);
  } else {
    const FormatArgument list[] = {FormatArgument(arguments)...};
    return FormatWith(pattern, list);
  }
}

/// The plain text of a value: "True", "-5", "0.5", the text itself, nothing for null.
std::string ToText(const FormatArgument& value);

// Numbers as plain decimal texts: an optional "-", digits, and "." with a fraction; never an exponent.

/// Rounded to 15 significant digits, without zeros at the end of the fraction. What is no number gives "0".
std::string DecimalText(double value);
/// Rounded to so many decimals, halves away from zero; missing ones are filled with zeros.
std::string RoundDecimalText(std::string_view number, int decimals);
/// Puts a separator between groups of three digits of the whole part.
std::string GroupDigits(std::string_view number, std::string_view separator = ",");
