// Where letters begin and end, as a reader sees them.
//
// A letter has its marks with it: accents and vowel signs, an emoji's skin tone and colours, the emoji that are
// joined to it, a flag's second half. Places count UTF-16 units.
#pragma once

#include <cstddef>
#include <string_view>

namespace engine {

/// The character that begins there, which may take two units.
char32_t CharacterFrom(std::u16string_view text, size_t at);
/// False inside a letter. The text's ends are bounds, too.
bool IsLetterBound(std::u16string_view text, size_t at);
/// The first bound behind a place; at the text's end, that end.
size_t NextLetterBound(std::u16string_view text, size_t at);
/// The last bound before a place; at the text's beginning, that beginning.
size_t PreviousLetterBound(std::u16string_view text, size_t at);
/// Where that begins which Backspace takes: an emoji goes as a whole, of other letters only the last mark.
size_t BackspaceBound(std::u16string_view text, size_t at);

}  // namespace engine
