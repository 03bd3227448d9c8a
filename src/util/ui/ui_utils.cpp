// Display texts.
#include "util/ui/ui_utils.h"

#include "util/ui/brim_gui_utils.h"

namespace UIUtils {

namespace {

// The times compared with this are in seconds: 1800 of them are 30 minutes.
constexpr int64_t LastHalfHour = 1800;
constexpr engine::Color Red{1, 0, 0};
constexpr engine::Color Green{0, 1, 0};

std::string Whole(int64_t amount) {
  return NumUtils::Format(amount, NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA);
}

}  // namespace

std::string GetSimpleDisplayText(int64_t current, int64_t max) {
  return Whole(current) + "/" + Whole(max);
}

std::string GetDisplayText(int64_t current, int64_t max, NumRuleType ruleType) {
  // Both numbers follow the same rule, and both are cut off instead of rounded.
  return NumUtils::Format(current, ruleType, RoundOffType::TRUNC_MANTISSA) + "/" +
         NumUtils::Format(max, ruleType, RoundOffType::TRUNC_MANTISSA);
}

std::string GetStandardDisplayText(int64_t current, int64_t max) {
  return GetDisplayText(current, max, NumRuleType::SHOW_STANDARD_ABBR);
}

std::string GetSpeedDisplayText(int64_t value) {
  return NumUtils::Format(value, NumRuleType::SHOW_STANDARD_ABBR, RoundOffType::TRUNC_MANTISSA) + "/h";
}

std::string GetRequirementDisplayText(int64_t current, int64_t require) {
  const std::string owned = Whole(current);
  // Only the owned amount is coloured, and having exactly enough counts as enough: 5 of 10 gives a
  // red 5, 10 of 10 stays plain.
  return (current < require ? Colorful(owned, Red) : owned) + "/" + Whole(require);
}

std::string Colorful(std::string_view source, std::string_view color) {
  return BrimGUIUtils::GetColoredText(color, source);
}

std::string Colorful(std::string_view source, engine::Color color) {
  return BrimGUIUtils::GetColoredText(color, source);
}

engine::Color GetCountdownColor(int64_t leftTime) {
  // The limit itself belongs to the last half hour: 1800 is red, 1801 green.
  return leftTime <= LastHalfHour ? Red : Green;
}

bool GetCountdownColor(int64_t leftTime, engine::Color& color) {
  if (leftTime > LastHalfHour) {
    // The colour isn't touched in this case, so the caller's own one stays in use.
    return false;
  }
  color = Red;
  return true;
}

std::string AsWritten(std::string_view text) {
  constexpr std::string_view BlankWithoutWidth = "\u200B";
  std::string shown;
  for (const char character : text) {
    shown += character;
    // With the blank behind its bracket, "<b>" no longer reads as a tag but looks the same. Going
    // byte by byte is fine for UTF-8, where no byte of a longer character equals '<'. The result
    // may be longer than the input.
    shown += character == '<' ? BlankWithoutWidth : "";
  }
  return shown;
}

std::string GetPlayerDisplayName(std::string_view allinaceTag, std::string_view playerName) {
  // Without a tag the brackets go too, so no "[]" stands before the name.
  return allinaceTag.empty() ? std::string(playerName)
                             : "[" + std::string(allinaceTag) + "]" + std::string(playerName);
}

}  // namespace UIUtils
