// The rules for the names, tags and other texts of alliances. Lengths count bytes of UTF-8.
#pragma once

#include <string>
#include <string_view>

#include "server/rules/call.h"

namespace server {

/// The name as it is stored: trimmed, in one line, and without the brackets that stand around tags. Refuses
/// one that is too long, forbidden or taken.
std::string FreeAllianceName(Call& call, std::string_view typed);
/// Refuses a tag that is malformed or taken.
void RequireFreeTag(Call& call, std::string_view tag);
/// A tag for a new alliance, from the letters of its name.
std::string TagFor(Call& call, std::string_view name);

/// Refuses a text that is longer than the client lets anybody type at that limit.
const std::string& WithinLimit(const std::string& text, int64_t limit);
constexpr int64_t MottoLimit = 302;

/// Whether a search for `wanted` finds this text, whatever the case of its letters.
bool IsFoundIn(std::string_view wanted, std::string_view text);
std::string_view WithoutOuterBlanks(std::string_view text);

}  // namespace server
