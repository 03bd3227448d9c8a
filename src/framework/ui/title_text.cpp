// Changes letters, except in tags.
#include "framework/ui/title_text.h"

#include <clocale>
#include <cwctype>
#include <utility>

#include "base/unicode.h"
#include "engine/scene/component_type.h"

namespace Brimwork {

// SetText keeps the given text for GetText and shows a rewritten one: each UTF-16 unit outside
// tags goes through Written, which the derived classes define.
REGISTER_COMPONENT(TitleText);
REGISTER_COMPONENT(HeadingText);

namespace {

locale_t AllLetters() {
  static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return letters;
}

}  // namespace

void RewrittenText::SetText(std::string_view text) {
  _given = text;
  std::u16string units = ToUtf16(text);
  bool isInTag = false;
  bool isFirst = true;
  for (char16_t& unit : units) {
    isInTag = unit == u'<' || (isInTag && unit != u'>');
    // The '>' has already ended the tag here, so it needs its own test. Without a locale the
    // letters stay as given.
    if (!isInTag && unit != u'>' && AllLetters() != nullptr) {
      unit = Written(unit, std::exchange(isFirst, false));
    }
  }
  ShrinkText::SetText(ToUtf8(units));
}

char16_t TitleText::Written(char16_t letter, bool) const {
  return static_cast<char16_t>(towupper_l(letter, AllLetters()));
}

// The first unit stays as given, and a leading space or digit uses up that place.
char16_t HeadingText::Written(char16_t letter, bool isFirst) const {
  return isFirst ? letter : static_cast<char16_t>(towlower_l(letter, AllLetters()));
}

}  // namespace Brimwork
