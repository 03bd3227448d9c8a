// Filling placeholders and writing numbers.
#include "base/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace {

// Turns values into text with one common form for numbers: DecimalText writes a real number as
// plain digits, and rounding, padding and grouping then work on those characters. FormatWith reads
// the placeholders and hands each to AppendTo, which writes plain values itself and sends decimal
// formats to FormatNumber. That one combines RoundDecimalText, GroupDigits and Picture. These
// helpers can't read an exponent, so none may reach them.
template <class... A>
void AppendChars(std::string& text, A... arguments) {
  char buffer[64];
  text.append(buffer, std::to_chars(buffer, buffer + sizeof(buffer), arguments...).ptr);
}

/// Adds one to the last digit of a text of digits and perhaps a point.
void AddOne(std::string& digits) {
  // Carries from right to left: a 9 becomes 0 and passes the one on, the point is skipped. If only
  // nines were met, the text grows: 9.9 becomes 0.0 and then 10.0.
  for (size_t i = digits.size(); i-- > 0;) {
    if (digits[i] == '9') {
      digits[i] = '0';
    } else if (digits[i] != '.') {
      ++digits[i];
      return;
    }
  }
  digits.insert(digits.begin(), '1');
}

/// A picture such as 00, 0.0 or 0.##: zeros are digits that always stand, # those that stand when they say
/// something.
std::string Picture(std::string_view number, std::string_view picture) {
  const size_t point = picture.find('.');
  const std::string_view whole = picture.substr(0, point);
  const std::string_view fraction =
      point == std::string_view::npos ? std::string_view() : picture.substr(point + 1);
  // Rounds to all places of the picture first; zeros that only a # stands for are taken off
  // afterwards. With 0.##, 1.5 becomes 1.50 and then 1.5.
  std::string text = RoundDecimalText(number, static_cast<int>(fraction.size()));
  const size_t least = fraction.find('#') == std::string_view::npos ? fraction.size() : fraction.find('#');
  for (size_t extra = fraction.size() - least; extra > 0 && text.back() == '0'; --extra) {
    text.pop_back();
  }
  if (text.back() == '.') {
    text.pop_back();
  }
  const size_t sign = text.front() == '-';
  const size_t digits = std::min(text.find('.'), text.size()) - sign;
  const size_t wanted = static_cast<size_t>(std::count(whole.begin(), whole.end(), '0'));
  // The zeros go behind the sign, so -7 with 00 gives -07. They come before the grouping to be
  // grouped as well: 12 with 0,000 gives 0,012.
  text.insert(sign, wanted > digits ? wanted - digits : 0, '0');
  return whole.find(',') == std::string_view::npos ? text : GroupDigits(text);
}

std::string FormatNumber(std::string_view number, std::string_view format) {
  // Makes a small letter large, so n2 works like N2. The format must not be empty, which AppendTo
  // sees to.
  const char kind = static_cast<char>(format.front() & ~0x20);
  if (kind != 'N' && kind != 'F' && kind != 'P' && kind != 'D') {
    return Picture(number, format);
  }
  int count = kind == 'D' ? 1 : 2;
  // Without digits after the letter the count stays as it is: N alone means two decimals.
  std::from_chars(format.data() + 1, format.data() + format.size(), count);
  switch (kind) {
    case 'N':
      return GroupDigits(RoundDecimalText(number, count));
    case 'F':
      return RoundDecimalText(number, count);
    case 'D':
      return Picture(number, std::string(static_cast<size_t>(count), '0'));
    default:
      // The product may be slightly off, as 0.07 * 100 is 7.000000000000001; DecimalText rounds
      // that back to 7.
      return GroupDigits(RoundDecimalText(DecimalText(std::stod(std::string(number)) * 100), count)) + "%";
  }
}

}  // namespace

void FormatArgument::AppendTo(std::string& text, std::string_view format) const {
  if (const auto* value = std::get_if<std::string_view>(&_value)) {
    text.append(*value);
  } else if (const auto* flag = std::get_if<bool>(&_value)) {
    text.append(*flag ? "True" : "False");
  } else if (format.empty()) {
    // A float is written as a float: 0.1f gives 0.1, where a double made from it would show
    // 0.10000000149011612.
    std::visit(
        [&](auto number) {
          if constexpr (std::is_arithmetic_v<decltype(number)> && !std::is_same_v<decltype(number), bool>) {
            AppendChars(text, number);
          }
        },
        _value);
  } else if (const auto* real = std::get_if<double>(&_value)) {
    text.append(FormatNumber(DecimalText(*real), format));
  } else if (const auto* single = std::get_if<float>(&_value)) {
    text.append(FormatNumber(DecimalText(static_cast<double>(*single)), format));
  } else {
    const auto* whole = std::get_if<int64_t>(&_value);
    const uint64_t bits = whole ? static_cast<uint64_t>(*whole) : std::get<uint64_t>(_value);
    if (format.front() == 'X' || format.front() == 'x') {
      // Room for the 16 digits of 64 bits and the closing zero. Negative numbers show their bits:
      // -1 gives sixteen F.
      char buffer[17];
      std::snprintf(buffer, sizeof(buffer), format.front() == 'X' ? "%0*llX" : "%0*llx",
                    std::min(16, std::atoi(std::string(format.substr(1)).c_str())),
                    static_cast<unsigned long long>(bits));
      text.append(buffer);
    } else {
      text.append(FormatNumber(whole ? std::to_string(*whole) : std::to_string(bits), format));
    }
  }
}

std::string FormatWith(std::string_view pattern, std::span<const FormatArgument> arguments) {
  if (arguments.empty()) {
    return std::string(pattern);
  }
  std::string text;
  text.reserve(pattern.size() + 16 * arguments.size());
  for (size_t i = 0; i < pattern.size(); ++i) {
    const char c = pattern[i];
    if (c != '{' && c != '}') {
      text.push_back(c);
      continue;
    }
    if (i + 1 < pattern.size() && pattern[i + 1] == c) {
      text.push_back(c);
      ++i;
      continue;
    }
    // A lone closing brace, or an opening one without an end, leaves nothing to read, so
    // from_chars fails and the throw follows.
    const size_t end = c == '{' ? pattern.find('}', i) : std::string_view::npos;
    size_t index = 0;
    const char* first = pattern.data() + i + 1;
    const char* last = end == std::string_view::npos ? first : pattern.data() + end;
    const auto [rest, problem] = std::from_chars(first, last, index);
    if (problem != std::errc() || (rest != last && *rest != ':') || index >= arguments.size()) {
      throw std::runtime_error("no argument fits the placeholders of: " + std::string(pattern));
    }
    arguments[index].AppendTo(text, rest == last ? std::string_view() : std::string_view(rest + 1, last));
    i = end;
  }
  return text;
}

std::string ToText(const FormatArgument& value) {
  std::string text;
  value.AppendTo(text);
  return text;
}

std::string DecimalText(double value) {
  if (!std::isfinite(value) || value == 0) {
    return "0";
  }
  // One digit, point, 14 digits, exponent: the digits are then put around the point's real place.
  char buffer[40];
  std::snprintf(buffer, sizeof(buffer), "%.14e", std::abs(value));
  std::string digits(1, buffer[0]);
  digits.append(buffer + 2, 14);
  // The exponent stands behind the e at place 16, and one more than it is the number of digits
  // before the point. 1234.5 is printed as 1.23450000000000e+03, so whole is 4.
  int whole = std::atoi(buffer + 17) + 1;
  digits.erase(digits.find_last_not_of('0') + 1);
  // For 0.05 whole is -1: two zeros before the 5 make 005, and the point goes behind the first.
  if (whole <= 0) {
    digits.insert(0, static_cast<size_t>(1 - whole), '0');
    whole = 1;
  }
  if (digits.size() <= static_cast<size_t>(whole)) {
    digits.append(static_cast<size_t>(whole) - digits.size(), '0');
  } else {
    digits.insert(static_cast<size_t>(whole), ".");
  }
  return value < 0 ? "-" + digits : digits;
}

std::string RoundDecimalText(std::string_view number, int decimals) {
  const bool isNegative = number.starts_with('-');
  std::string text(number.substr(isNegative));
  if (text.find('.') == std::string::npos) {
    text.push_back('.');
  }
  // The place behind the last decimal that stays; the digit there decides. For 2.345 with two
  // decimals it is 4, and the 5 found there turns 2.34 into 2.35.
  const size_t end = text.find('.') + 1 + static_cast<size_t>(std::max(0, decimals));
  const bool roundsUp = text.size() > end && text[end] >= '5';
  text.resize(end, '0');
  if (roundsUp) {
    AddOne(text);
  }
  if (text.back() == '.') {
    text.pop_back();
  }
  // What was rounded to nothing loses its minus: -0.4 without decimals gives 0.
  return isNegative && text.find_first_not_of("0.") != std::string::npos ? "-" + text : text;
}

std::string GroupDigits(std::string_view number, std::string_view separator) {
  const size_t sign = number.starts_with('-');
  const size_t whole = std::min(number.find('.'), number.size());
  std::string text;
  for (size_t i = 0; i < number.size(); ++i) {
    // Counts from the end of the whole part, so 1234567 becomes 1,234,567. Comparing with sign
    // prevents a separator right behind the minus of -123456.
    if (i > sign && i < whole && (whole - i) % 3 == 0) {
      text.append(separator);
    }
    text.push_back(number[i]);
  }
  return text;
}
