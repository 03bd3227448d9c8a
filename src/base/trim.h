// TrimBlanks: a text without the white space at its ends.
#pragma once

#include <string>
#include <string_view>

/// Also takes off the blanks beyond ASCII that keyboards offer, such as the ideographic space.
std::string TrimBlanks(std::string_view text);
