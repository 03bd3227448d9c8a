// Finds inline-image tags. The text may come from other players, so the search takes linear steps only.
#include "framework/ui/inline_image.h"

#include <charconv>

#include "base/unicode.h"

namespace Brimwork {
namespace {

constexpr std::u16string_view kStart = u"<quad name=";
constexpr std::u16string_view kSize = u" size=";
constexpr std::u16string_view kWidth = u" width=";
constexpr std::u16string_view kEnd = u" />";

bool IsDigit(char16_t c) {
  return c >= u'0' && c <= u'9';
}

/// Length of a number such as 32, 1.5, .5 or 40% at the start of a text; 0 when there is none.
size_t NumberLength(std::u16string_view text) {
  size_t at = 0;
  while (at < text.size() && IsDigit(text[at])) {
    ++at;
  }
  if (at + 1 < text.size() && text[at] == u'.' && IsDigit(text[at + 1])) {
    ++at;
    while (at < text.size() && IsDigit(text[at])) {
      ++at;
    }
  }
  if (at > 0 && at < text.size() && text[at] == u'%') {
    ++at;
  }
  return at;
}

float ReadNumber(std::u16string_view digits) {
  const std::string text(digits.begin(), digits.end());
  if (text.back() == '%') {
    return 0;
  }
  float value = 0;
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

/// Reads what follows the name: both numbers and the end. Gives the length, 0 when it is something else.
size_t ReadRest(std::u16string_view text, float& size) {
  const size_t first = NumberLength(text.substr(kSize.size()));
  size_t at = kSize.size() + first;
  if (first == 0 || !text.substr(at).starts_with(kWidth)) {
    return 0;
  }
  at += kWidth.size();
  const size_t second = NumberLength(text.substr(at));
  if (second == 0 || !text.substr(at + second).starts_with(kEnd)) {
    return 0;
  }
  size = ReadNumber(text.substr(kSize.size(), first));
  return at + second + kEnd.size();
}

}  // namespace

std::optional<InlineImageTag> FindInlineImageTag(std::u16string_view text, size_t from) {
  const size_t begin = text.find(kStart, from);
  if (begin == std::u16string_view::npos) {
    return std::nullopt;
  }
  const size_t name = begin + kStart.size();
  for (size_t end = text.find(kSize, name + 1); end != std::u16string_view::npos;
       end = text.find(kSize, end + 1)) {
    float size = 0;
    if (const size_t rest = ReadRest(text.substr(end), size)) {
      return InlineImageTag{begin, end + rest - begin, ToUtf8(text.substr(name, end - name)), size};
    }
  }
  return std::nullopt;  // no later tag can be complete either: its end would have been found here
}

}  // namespace Brimwork
