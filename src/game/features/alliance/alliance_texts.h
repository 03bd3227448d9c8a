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
/// A motto is one line, and may have emojis.
void LimitMotto(engine::InputField& field);
/// For a text that may change while it is edited, if only by an order of before the window was opened. What the
/// player has typed stays. `shown` is what the field was last given.
void ShowUnlessTyped(engine::InputField& field, std::string& shown, std::string present);

/// "12/50"
std::string Share(int64_t part, int64_t whole);
/// Who has last changed the announcement, or who may.
std::string EditorLine(const AllianceDatabaseCell& alliance);
/// Empty for a player who isn't known.
std::string NameOfPlayer(int64_t uid);
/// The sprite beside a member's name.
std::string BadgeOfTitle(int32_t title);

}  // namespace AllianceTexts
