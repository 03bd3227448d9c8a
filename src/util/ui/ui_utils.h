// UIUtils: small texts of amounts, speeds, requirements and names.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/render/color.h"
#include "util/format/num_utils.h"

namespace UIUtils {

/// "5/10"
std::string GetSimpleDisplayText(int64_t current, int64_t max);
std::string GetDisplayText(int64_t current, int64_t max, NumRuleType ruleType);
std::string GetStandardDisplayText(int64_t current, int64_t max);
/// "1.2K/h"
std::string GetSpeedDisplayText(int64_t value);
/// "5/10", with what is lacking in red.
std::string GetRequirementDisplayText(int64_t current, int64_t require);

std::string Colorful(std::string_view source, std::string_view color);
std::string Colorful(std::string_view source, engine::Color color);

/// Red for the last half hour, otherwise green.
engine::Color GetCountdownColor(int64_t leftTime);
bool GetCountdownColor(int64_t leftTime, engine::Color& color);

/// What a player has written, for a label that reads tags: it shows his instead of obeying them.
std::string AsWritten(std::string_view text);

/// "[TAG]Name"
std::string GetPlayerDisplayName(std::string_view allinaceTag, std::string_view playerName);

}  // namespace UIUtils
