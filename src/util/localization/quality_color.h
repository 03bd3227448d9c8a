// The colours of quality grades, from 0 to 6, and texts in them.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Utils {

/// "#RRGGBBAA"; grey, with a warning, for an unknown grade.
std::string GetQualityColor(int32_t quality);
std::string GetQualityColoredText(int32_t quality, std::string_view text);

/// The text inside a colour tag; unchanged when it or the colour is empty.
std::string SetupColor(std::string_view content, std::string_view color);
/// A negative grade counts as 0.
std::string SetupColorByQuality(std::string_view content, int32_t quality);

}  // namespace Utils
