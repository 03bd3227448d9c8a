// Trims texts.
#include "base/trim.h"

#include "base/unicode.h"

std::string TrimBlanks(std::string_view text) {
  constexpr std::u16string_view blanks =
      u" \t\n\v\f\r\u0085\u00A0\u1680\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2007\u2008\u2009\u200A"
      u"\u2028\u2029\u202F\u205F\u3000";
  // The search compares single units, and each blank listed is one unit in UTF-16, whereas in
  // UTF-8 many take two or three bytes.
  const std::u16string units = ToUtf16(text);
  const size_t first = units.find_first_not_of(blanks);
  return first == units.npos ? "" : ToUtf8(units.substr(first, units.find_last_not_of(blanks) - first + 1));
}
