// Amounts as every window shows them: grouped or shortened, with the symbols of the player's language.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class NumberDisplayConfigCell;

enum class NumRuleType {
  SHOW_ORIGINAL_NUMBERS = 0,  // 1,234,567
  SHOW_PERCENTAGE = 1,        // has no formatter: gives the empty text
  SHOW_STANDARD_ABBR = 2,     // 1.2M
  SHOW_ADVANCED_ABBR = 3,     // all digits up to a million
};

enum class RoundOffType { ROUND_UP = 0, TRUNC_MANTISSA = 1 };

enum class BenefitDisplayRule { DISPLAY_NONE = 0, DISPLAY_MINUTE = 1 };

namespace NumUtils {

inline constexpr std::string_view NUMERICAL_K = "id_numerical_k";
inline constexpr std::string_view NUMERICAL_M = "id_numerical_m";
inline constexpr std::string_view NUMERICAL_B = "id_numerical_b";
inline constexpr std::string_view NUMERICAL_T = "id_numerical_t";

std::string Format(int64_t value, NumRuleType applyRule, RoundOffType roundOffType);
std::string Format(double value, NumRuleType applyRule, RoundOffType roundOffType);
inline std::string Format(int value, NumRuleType applyRule, RoundOffType roundOffType) {
  return Format(int64_t{value}, applyRule, roundOffType);
}

std::string FormatStandardAbbr(int64_t value, RoundOffType roundOffType);
std::string FormatStandardAbbr(double value, RoundOffType roundOffType);
std::string FormatAdvancedAbbr(int64_t value, RoundOffType roundOffType);
std::string FormatAdvancedAbbr(double value, RoundOffType roundOffType);
std::string FormatOriginalNumbers(int64_t value, RoundOffType roundOffType);
std::string FormatOriginalNumbers(double value, RoundOffType roundOffType);

/// A benefit's value by its type: "integer", "float" or "percent"; any other gives the empty text.
std::string FormatBenefit(double value, std::string_view benefitType,
                          BenefitDisplayRule displayRuleType = BenefitDisplayRule::DISPLAY_NONE,
                          RoundOffType roundOffType = RoundOffType::TRUNC_MANTISSA);
std::string FormatBenefit(double value, std::string_view benefitType, int displayRuleType,
                          RoundOffType roundOffType = RoundOffType::TRUNC_MANTISSA);
std::string FormatBenefitIntegerDisplay(double value, RoundOffType roundOffType);
std::string FormatBenefitPercentageDisplay(double value, RoundOffType roundOffType);

/// Shapes a plain decimal text: `digit` decimals, rounding, and the language's symbols. Whole numbers get no
/// decimals.
std::string FormatNumbers(std::string_view src, RoundOffType roundOffType, int digit, bool isPercentage);
std::string GetFormattedTail(std::string_view src, int digit);

/// The current language's row, or that of English; none when the tables have neither.
const NumberDisplayConfigCell* GetNumDisplayConfigCell();
std::string GetNumUnitAbbr(std::string_view key);

std::string GetSeparator(bool isPercentage);
std::string GetFractionPoint(bool isPercentage);
std::string GetSeparatorSymbol();
std::string GetSeparatorPercentageSymbol();
std::string GetFractionSymbol();
std::string GetFractionPercentageSymbol();

}  // namespace NumUtils
