// The table of the grades' colours.
#include "util/localization/quality_color.h"

#include <algorithm>
#include <iterator>

#include "framework/core/n_logger.h"
#include "util/ui/brim_gui_utils.h"

namespace Utils {

// Picks a colour by quality grade and wraps texts in it; BrimGUIUtils::GetColoredText builds the
// tag, and a grade outside the table falls back to the first colour.
std::string GetQualityColor(int32_t quality) {
  constexpr const char* Colors[] = {"#BCB5ACFF", "#D5DED4FF", "#29BE19FF", "#1786DDFF",
                                    "#C01BD2FF", "#DE7F13FF", "#FFCC19FF"};
  if (quality >= 0 && quality < static_cast<int32_t>(std::size(Colors))) return Colors[quality];
  Brimwork::NLogger::Warn("undefined quality {0}", quality);
  return Colors[0];
}

std::string SetupColor(std::string_view content, std::string_view color) {
  if (content.empty() || color.empty()) return std::string(content);
  return BrimGUIUtils::GetColoredText(color, content);
}

// Raising the grade to 0 first keeps a negative one from logging a warning: -3 becomes 0, while 7
// still warns and gets the first colour.
std::string SetupColorByQuality(std::string_view content, int32_t quality) {
  return SetupColor(content, GetQualityColor(std::max(0, quality)));
}

std::string GetQualityColoredText(int32_t quality, std::string_view text) {
  return BrimGUIUtils::GetColoredText(GetQualityColor(quality), text);
}

}  // namespace Utils
