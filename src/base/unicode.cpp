// Decodes and encodes by hand: it runs for every text that is shown.
#include "base/unicode.h"

#include <locale.h>
#include <wctype.h>

#include <cstdint>

namespace {

constexpr char32_t Replacement = 0xFFFD;

/// Takes the next character of a text that is not empty.
char32_t TakeCharacter(std::string_view& text) {
  const auto first = static_cast<uint8_t>(text[0]);
  text.remove_prefix(1);
  if (first < 0x80) {
    return first;
  }
  // Counts the bytes that must follow. Stray continuation bytes, 0xC0, 0xC1 and everything from
  // 0xF5 cannot start a character, so each is replaced on its own.
  const int more = first >= 0xF0 && first < 0xF5   ? 3
                   : first >= 0xE0 && first < 0xF0 ? 2
                   : first >= 0xC2 && first < 0xE0 ? 1
                                                   : 0;
  if (more == 0) {
    return Replacement;
  }
  // Keeps the payload bits of the first byte. E2 82 AC gives 2, then 0x82, then 0x20AC, the euro
  // sign.
  char32_t character = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    // The byte that doesn't fit stays in the text and is read as the next start: C3 41 gives
    // U+FFFD and then "A".
    if (text.empty() || (static_cast<uint8_t>(text[0]) & 0xC0) != 0x80) {
      return Replacement;
    }
    character = character << 6 | (static_cast<uint8_t>(text[0]) & 0x3F);
    text.remove_prefix(1);
  }
  // Refuses characters written with more bytes than they need: E0 80 80 decodes to 0, below the
  // 0x800 that three bytes require.
  constexpr char32_t Smallest[] = {0, 0x80, 0x800, 0x10000};
  const bool isHalf = character >= 0xD800 && character < 0xE000;
  return character < Smallest[more] || isHalf || character > 0x10FFFF ? Replacement : character;
}

void AddUtf8(std::string& text, char32_t c) {
  const auto add = [&text](char32_t byte) { text += static_cast<char>(byte); };
  if (c < 0x80) {
    add(c);
  } else if (c < 0x800) {
    add(0xC0 | c >> 6);
    add(0x80 | (c & 0x3F));
  } else if (c < 0x10000) {
    add(0xE0 | c >> 12);
    add(0x80 | (c >> 6 & 0x3F));
    add(0x80 | (c & 0x3F));
  } else {
    add(0xF0 | c >> 18);
    add(0x80 | (c >> 12 & 0x3F));
    add(0x80 | (c >> 6 & 0x3F));
    add(0x80 | (c & 0x3F));
  }
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
  std::u16string result;
  // Enough for any input, as no character takes more UTF-16 units than it has bytes in UTF-8.
  result.reserve(text.size());
  while (!text.empty()) {
    const char32_t c = TakeCharacter(text);
    if (c < 0x10000) {
      result += static_cast<char16_t>(c);
    } else {
      // U+1F600 less 0x10000 is 0xF600; its upper ten bits give D83D, its lower ten DE00.
      result += static_cast<char16_t>(0xD800 + ((c - 0x10000) >> 10));
      result += static_cast<char16_t>(0xDC00 + ((c - 0x10000) & 0x3FF));
    }
  }
  return result;
}

std::string ToUtf8(std::u16string_view text) {
  std::string result;
  result.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    char32_t c = text[i];
    if (c >= 0xD800 && c < 0xE000) {
      const bool isPair = c < 0xDC00 && i + 1 < text.size() && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000;
      // Advancing the index here consumes the second half, so the loop doesn't meet it again as a
      // lone one.
      c = isPair ? 0x10000 + ((c - 0xD800) << 10) + (text[++i] - 0xDC00) : Replacement;
    }
    AddUtf8(result, c);
  }
  return result;
}

std::string ToLower(std::string_view text) {
  // Made once and kept for the whole run. If the locale can't be had, letters keep their case.
  static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  std::string result;
  while (!text.empty()) {
    const char32_t c = TakeCharacter(text);
    AddUtf8(result, letters != nullptr ? towlower_l(static_cast<wint_t>(c), letters) : c);
  }
  return result;
}

size_t Utf16Length(std::string_view text) {
  size_t length = 0;
  while (!text.empty()) {
    length += TakeCharacter(text) < 0x10000 ? 1 : 2;
  }
  return length;
}
