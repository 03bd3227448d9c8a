// Finding whole letters. These are the rules of Unicode's text segmentation that texts of players need.
#include "engine/text/letter_bounds.h"

#include <wctype.h>

#include <algorithm>
#include <clocale>

namespace engine {

namespace {

// Decides between which UTF-16 units a text may be divided without tearing what a reader sees as
// one letter. IsLetterBound holds the rules and looks at the characters on both sides of a place;
// for flags it also counts backwards. The searches forwards and backwards step unit by unit until
// it agrees, and deleting uses them with an exception for marks. Nothing is kept between calls
// except the system's table of combining marks.
constexpr char32_t Joiner = 0x200D;

bool IsIn(char32_t character, char32_t first, char32_t last) {
  return character >= first && character <= last;
}

// Safe to ask for any place: the last unit can't begin a pair.
bool IsPair(std::u16string_view text, size_t at) {
  return at + 1 < text.size() && IsIn(text[at], 0xD800, 0xDBFF) && IsIn(text[at + 1], 0xDC00, 0xDFFF);
}

/// Where the character before a place begins.
size_t CharacterBefore(std::u16string_view text, size_t at) {
  // `at` must be above 0, or the subtraction would wrap around.
  return at >= 2 && IsPair(text, at - 2) ? at - 2 : at - 1;
}

bool IsCombining(char32_t character) {
  // Looked up once and kept. If the locale is missing, no character counts as combining, and only
  // the fixed ranges still hold letters together.
  static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  static const wctype_t marks = letters != nullptr ? wctype_l("combining", letters) : 0;
  return marks != 0 && iswctype_l(static_cast<wint_t>(character), marks, letters) != 0;
}

/// Marks that can't be seen by themselves, or only around an emoji.
bool ChoosesLook(char32_t character) {
  return IsIn(character, 0xFE00, 0xFE0F) || IsIn(character, 0xE0100, 0xE01EF) || character == 0x20E3;
}

bool BelongsToLetterBefore(char32_t character) {
  const bool isSkinTone = IsIn(character, 0x1F3FB, 0x1F3FF);
  const bool isTag = IsIn(character, 0xE0020, 0xE007F);  // of the flags of countries' parts
  // The comparison spares Latin text the slower look into the locale.
  return character >= 0x300 &&
         (isSkinTone || isTag || IsIn(character, 0x200C, Joiner) || IsCombining(character));
}

bool IsPicture(char32_t character) {
  return IsIn(character, 0x2190, 0x2BFF) || IsIn(character, 0x1F000, 0x1FAFF);
}

bool IsHalfOfFlag(char32_t character) {
  return IsIn(character, 0x1F1E6, 0x1F1FF);
}

/// Whether a flag's first half ends there: flags may stand side by side.
bool IsInFlag(std::u16string_view text, size_t at) {
  bool isOdd = false;
  // Each half takes two units, hence the step. Of four halves in a row, two stand before the
  // third, which is even, so a new flag begins there; three stand before the fourth, so that place
  // is inside a flag.
  for (; at > 0 && IsHalfOfFlag(CharacterFrom(text, CharacterBefore(text, at))); at -= 2) {
    isOdd = !isOdd;
  }
  return isOdd;
}

}  // namespace

// `at` must lie inside the text. Half a pair that stands alone is returned as it is.
char32_t CharacterFrom(std::u16string_view text, size_t at) {
  return IsPair(text, at) ? 0x10000 + ((text[at] & 0x3FFu) << 10) + (text[at + 1] & 0x3FFu) : text[at];
}

bool IsLetterBound(std::u16string_view text, size_t at) {
  if (at == 0 || at >= text.size()) {
    return true;
  }
  if (IsPair(text, at - 1)) {
    return false;
  }
  const char32_t before = CharacterFrom(text, CharacterBefore(text, at));
  const char32_t next = CharacterFrom(text, at);
  // A mark at the beginning of a line has no letter to belong to and stands for itself.
  if (before == U'\n') {
    return true;
  }
  // A joiner binds the next character only if that is a picture; between other letters it just
  // stays with the one before it.
  return !BelongsToLetterBefore(next) && !(before == Joiner && IsPicture(next)) &&
         !(IsHalfOfFlag(next) && IsInFlag(text, at));
}

size_t NextLetterBound(std::u16string_view text, size_t at) {
  at = std::min(at, text.size());
  // Ends at the latest at the text's end, which always is a bound.
  while (at < text.size() && !IsLetterBound(text, ++at)) {
  }
  return at;
}

size_t PreviousLetterBound(std::u16string_view text, size_t at) {
  at = std::min(at, text.size());
  while (at > 0 && !IsLetterBound(text, --at)) {
  }
  return at;
}

size_t BackspaceBound(std::u16string_view text, size_t at) {
  at = std::min(at, text.size());
  if (at == 0) {
    return 0;
  }
  const size_t last = CharacterBefore(text, at);
  const char32_t character = CharacterFrom(text, last);
  // Typed marks and joiners go one at a time: after e and U+0301 only the accent is taken. Marks
  // that merely choose an emoji's look go with the whole letter.
  const bool isOwnMark =
      IsIn(character, 0x200C, Joiner) || (IsCombining(character) && !ChoosesLook(character));
  return isOwnMark ? last : PreviousLetterBound(text, at);
}

}  // namespace engine
