// Turns small letters into capitals, except in tags.
#include "framework/ui/title_text.h"

#include <clocale>
#include <cwctype>

#include "base/unicode.h"
#include "engine/scene/component_type.h"

namespace Brimwork {

REGISTER_COMPONENT(TitleText);

namespace {

std::string InCapitals(std::string_view text) {
  static const locale_t allLetters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  std::u16string units = ToUtf16(text);
  bool isInTag = false;
  for (char16_t& unit : units) {
    isInTag = unit == u'<' || (isInTag && unit != u'>');
    if (!isInTag && allLetters != nullptr) {
      unit = static_cast<char16_t>(towupper_l(unit, allLetters));
    }
  }
  return ToUtf8(units);
}

}  // namespace

void TitleText::SetText(std::string_view text) {
  _title = text;
  ShrinkText::SetText(InCapitals(text));
}

}  // namespace Brimwork
