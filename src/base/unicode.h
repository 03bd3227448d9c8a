// Conversion between UTF-8, which texts are kept in, and UTF-16, in whose units the player's texts are
// counted.
#pragma once

#include <string>
#include <string_view>

/// Broken bytes become U+FFFD.
std::u16string ToUtf16(std::string_view text);

/// Halves of a pair that stand alone become U+FFFD.
std::string ToUtf8(std::u16string_view text);

/// For comparisons that ignore the case of letters, in all scripts.
std::string ToLower(std::string_view text);

/// Length of a text in UTF-16 units.
size_t Utf16Length(std::string_view text);
