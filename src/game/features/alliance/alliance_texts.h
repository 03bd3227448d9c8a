// The texts that several windows of alliances show, and the rules for what is typed into them. Limits count
// bytes of UTF-8.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/trim.h"

class AllianceDatabaseCell;

namespace AllianceTexts {

constexpr size_t LongestName = 20;

/// A name as it is checked: trimmed, in one line, and without the brackets that stand around tags.
std::string ProcessName(std::string_view typed);
/// The character if it may follow that text, else 0: the text is below the limit, and it is no half of an
/// emoji.
char16_t WithinLimit(std::string_view before, size_t limit, char16_t added);
/// For the onValidateInput of a motto, which is one line of about 300 bytes at most.
char16_t MottoValidator(const std::string& before, int charIndex, char16_t added);

/// "12/50"
std::string Share(int64_t part, int64_t whole);
/// Who has last changed the announcement, or who may.
std::string EditorLine(const AllianceDatabaseCell& alliance);
/// Empty for a player who isn't known.
std::string NameOfPlayer(int64_t uid);
/// The sprite beside a member's name.
std::string BadgeOfTitle(int32_t title);

}  // namespace AllianceTexts
