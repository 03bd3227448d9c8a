// Joined forms of Arabic letters.
#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Takes the letters of one Arabic word and returns their joined forms in display order: the last letter first.
/// Marks stand before their letter: there the fonts want them.
std::u16string JoinArabicLetters(std::u16string_view word);
/// Linux's Arabic keyboard types lam and alef as one character, which joins no other. Gives both letters.
std::u16string SeparateArabicLetters(std::u16string_view text);

}  // namespace engine
