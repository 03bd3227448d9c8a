// Joining Arabic letters with FriBidi's tables.
#include "engine/text/arabic_letters.h"

#include <fribidi.h>

#include <algorithm>
#include <ranges>
#include <vector>

namespace engine {

namespace {

/// Letters that already are joined forms, as a text that was shaped before has them.
bool IsJoinedForm(char16_t unit) {
  return (unit >= 0xFB50 && unit <= 0xFDFF) || (unit >= 0xFE70 && unit <= 0xFEFC);
}

}  // namespace

std::u16string JoinArabicLetters(std::u16string_view word) {
  if (word.empty() || std::ranges::any_of(word, IsJoinedForm)) {
    return std::u16string(word);
  }
  const auto length = static_cast<FriBidiStrIndex>(word.size());
  std::vector<FriBidiChar> letters(word.begin(), word.end());
  std::vector<FriBidiArabicProp> forms(word.size());
  const std::vector<FriBidiLevel> levels(word.size(), 1);  // all right to left
  std::vector<FriBidiCharType> types(word.size());
  fribidi_get_bidi_types(letters.data(), length, types.data());
  fribidi_get_joining_types(letters.data(), length, forms.data());
  fribidi_join_arabic(types.data(), length, levels.data(), forms.data());
  fribidi_shape_arabic(FRIBIDI_FLAGS_ARABIC, levels.data(), length, forms.data(), letters.data());

  std::u16string result;
  for (const FriBidiChar letter : std::views::reverse(letters)) {
    if (letter != FRIBIDI_CHAR_FILL) {  // stands where a ligature took up a letter
      result += static_cast<char16_t>(letter);
    }
  }
  return result;
}

}  // namespace engine
