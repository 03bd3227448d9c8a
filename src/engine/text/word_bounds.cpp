// Tells words by the kinds of their letters.
#include "engine/text/word_bounds.h"

#include <wctype.h>

#include <algorithm>
#include <array>
#include <clocale>

#include "engine/text/letter_bounds.h"

namespace engine {

namespace {

// Divides a UTF-16 text into words by giving each letter one of four kinds: a word ends where the
// kind changes, and a WholeWord letter is always a word of its own. PartAt finds the kind, and
// IsInWord compares the letters on both sides of a place. IsWordStart and IsWordEnd add that
// blanks belong to no word. The functions that search step from letter bound to letter bound until
// one of these two holds or the text ends.
enum class WordPart { Blank, Sign, Letter, WholeWord };

/// Emojis, and scripts that put no blanks between words.
constexpr std::array<std::pair<char32_t, char32_t>, 10> WholeWords{{{0x0E00, 0x0EFF},  // Thai, Lao
                                                                    {0x1000, 0x109F},  // Burmese
                                                                    {0x1780, 0x17FF},  // Khmer
                                                                    {0x2190, 0x2BFF},  // pictures
                                                                    {0x3005, 0x3007},  // Chinese, Japanese
                                                                    {0x3041, 0x30FF},
                                                                    {0x31F0, 0x31FF},
                                                                    {0x3400, 0x9FFF},
                                                                    {0xF900, 0xFAFF},
                                                                    {0x1F000, 0x3FFFF}}};

bool IsLetterOrDigit(char32_t character) {
  // Made once, at the first call, and kept for good. Naming the locale makes the answer
  // independent of the one the program has set. Without it, only the underscore counts as a
  // letter.
  static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return character == U'_' ||
         (letters != nullptr && iswalnum_l(static_cast<wint_t>(character), letters) != 0);
}

bool IsDigit(char16_t character) {
  return character >= u'0' && character <= u'9';
}

/// As in "don't" and "1,234.5".
bool IsSignInWord(std::u16string_view text, size_t at) {
  // A sign at either end of the text lacks a neighbour, so the last one in "dogs'" stays a Sign.
  // This also keeps both reads below within the text.
  if (at == 0 || at + 1 >= text.size()) {
    return false;
  }
  const char16_t before = text[at - 1];
  const char16_t next = text[at + 1];
  return text[at] == u'\'' || text[at] == u'\u2019'
             ? IsLetterOrDigit(before) && IsLetterOrDigit(next)
             : (text[at] == u',' || text[at] == u'.') && IsDigit(before) && IsDigit(next);
}

/// What the letter is that begins there.
WordPart PartAt(std::u16string_view text, size_t at) {
  const char32_t character = CharacterFrom(text, at);
  if (character <= U' ' || character == 0xA0 || character == 0x3000) {
    return WordPart::Blank;
  }
  // Has to come before the test for letters: Thai letters are alphanumeric too, and a row of them
  // would otherwise become a single word.
  if (std::ranges::any_of(WholeWords, [character](const auto& range) {
        return character >= range.first && character <= range.second;
      })) {
    return WordPart::WholeWord;
  }
  return IsLetterOrDigit(character) || IsSignInWord(text, at) ? WordPart::Letter : WordPart::Sign;
}

bool IsInWord(std::u16string_view text, size_t at) {
  // A place within a letter can't divide words.
  if (!IsLetterBound(text, at)) {
    return true;
  }
  const WordPart next = PartAt(text, at);
  // Testing only the letter behind for WholeWord is enough: if just the one before is of that
  // kind, the two differ anyway. Callers rule out place 0, which has no letter before it.
  return next != WordPart::WholeWord && next == PartAt(text, PreviousLetterBound(text, at));
}

}  // namespace

bool IsWordStart(std::u16string_view text, size_t at) {
  return at < text.size() && PartAt(text, at) != WordPart::Blank && (at == 0 || !IsInWord(text, at));
}

bool IsWordEnd(std::u16string_view text, size_t at) {
  return at > 0 && PartAt(text, PreviousLetterBound(text, at)) != WordPart::Blank &&
         (at >= text.size() || !IsInWord(text, at));
}

size_t PreviousWordStart(std::u16string_view text, size_t at) {
  // Steps before it tests, so a call from a word's start reaches the word before: in "ab cd", 3
  // leads to 0.
  do {
    at = PreviousLetterBound(text, at);
  } while (at > 0 && !IsWordStart(text, at));
  return at;
}

size_t NextWordEnd(std::u16string_view text, size_t at) {
  do {
    at = NextLetterBound(text, at);
  } while (at < text.size() && !IsWordEnd(text, at));
  return at;
}

std::pair<size_t, size_t> WordAt(std::u16string_view text, size_t at) {
  const size_t start = IsWordStart(text, at) ? at : PreviousWordStart(text, at);
  const size_t end = NextWordEnd(text, start);
  // In "ab  cd", place 2 still gives 0 and 2, but place 3 lies beyond that end and gives the empty
  // range 3, 3.
  return end < at ? std::pair(at, at) : std::pair(start, end);
}

}  // namespace engine
