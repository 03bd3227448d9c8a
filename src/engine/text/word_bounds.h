// Where words begin and end, for keys and clicks that take whole ones.
//
// A row of signs is a word, too. An emoji is one, and so is each letter of a script without blanks. Places count
// UTF-16 units.
#pragma once

#include <cstddef>
#include <string_view>
#include <utility>

namespace engine {

bool IsWordStart(std::u16string_view text, size_t at);
bool IsWordEnd(std::u16string_view text, size_t at);
/// Where the word begins that stands around or before a place; at the text's beginning, that beginning.
size_t PreviousWordStart(std::u16string_view text, size_t at);
/// Where the word ends that stands around or behind a place; at the text's end, that end.
size_t NextWordEnd(std::u16string_view text, size_t at);
/// Start and end of the word to which the letter behind a place belongs; with a blank, the word before it.
std::pair<size_t, size_t> WordAt(std::u16string_view text, size_t at);

}  // namespace engine
