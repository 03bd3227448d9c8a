// Finds inline-image tags. The text may come from other players; RE2 takes linear time on any.
#include "framework/ui/inline_image.h"

#include <re2/re2.h>

#include <algorithm>

#include "base/parse_number.h"
#include "base/unicode.h"

namespace Brimwork {
namespace {

/// One byte for each unit of the text, so that places in both are the same.
std::string Narrowed(std::u16string_view text) {
  std::string bytes(text.size(), '?');
  std::ranges::transform(text, bytes.begin(),
                         [](char16_t c) { return c < 0x80 ? static_cast<char>(c) : '?'; });
  return bytes;
}

float ReadSize(re2::StringPiece digits) {
  return ReadNumber<float>({digits.data(), digits.size()}).value_or(0);
}

}  // namespace

std::vector<InlineImageTag> FindInlineImageTags(std::u16string_view text) {
  if (text.find(u"<quad ") == std::u16string_view::npos) {
    return {};
  }
  static const RE2 s_ImageRegex(R"((?s)(<quad name=(.+?) size=(\d*\.?\d+%?) width=(\d*\.?\d+%?) />))");
  const std::string bytes = Narrowed(text);
  const auto placeOf = [&bytes](re2::StringPiece part) {
    return static_cast<size_t>(part.data() - bytes.data());
  };
  std::vector<InlineImageTag> tags;
  re2::StringPiece rest(bytes);
  for (re2::StringPiece tag, name, size; RE2::FindAndConsume(&rest, s_ImageRegex, &tag, &name, &size);) {
    tags.push_back({placeOf(tag), ToUtf8(text.substr(placeOf(name), name.size())), ReadSize(size)});
  }
  return tags;
}

}  // namespace Brimwork
