// Joining Arabic letters with FriBidi's tables.
#include "engine/text/arabic_letters.h"

#include <fribidi.h>

#include <algorithm>
#include <ranges>
#include <vector>

namespace engine {

namespace {

/// The first of four characters for lam with an alef, each followed by its final form.
constexpr char16_t FirstLamAlef = 0xFEF5;
constexpr std::u16string_view Alefs = u"\u0622\u0623\u0625\u0627";

bool IsLamAlef(char16_t unit) {
  return unit >= FirstLamAlef && unit < FirstLamAlef + 2 * Alefs.size();
}

/// Letters that already are joined forms, as a text that was shaped before has them. Keyboards, too, have whole
/// words and lam with alef.
bool IsJoinedForm(char16_t unit) {
  const bool isTyped = IsLamAlef(unit) && (unit - FirstLamAlef) % 2 == 0;
  return (unit >= 0xFB50 && unit <= 0xFBFF) || (unit >= 0xFE70 && unit <= 0xFEFC && !isTyped);
}

}  // namespace

std::u16string SeparateArabicLetters(std::u16string_view text) {
  std::u16string letters;
  for (const char16_t unit : text) {
    if (IsLamAlef(unit)) {
      constexpr char16_t Lam = 0x0644;
      letters += {Lam, Alefs[static_cast<size_t>(unit - FirstLamAlef) / 2]};
    } else {
      letters += unit;
    }
  }
  return letters;
}

std::u16string JoinArabicLetters(std::u16string_view typed) {
  if (typed.empty() || std::ranges::any_of(typed, IsJoinedForm)) {
    return std::u16string(typed);
  }
  const std::u16string word = SeparateArabicLetters(typed);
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
