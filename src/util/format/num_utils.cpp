// Works on plain decimal texts throughout, so that no digit is lost on the way.
#include "util/format/num_utils.h"

#include "base/format.h"
#include "data/config/common.h"
#include "data/config/platform.h"
#include "framework/core/n_logger.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"

namespace NumUtils {

namespace {

// Turns amounts into display text by way of plain decimal strings. A whole number is shifted by
// moving its decimal point, a double goes through DecimalText, and both end in FormatNumbers,
// which rounds, groups the digits and puts in the language's symbols. The abbreviating functions
// first choose a unit from a list, then have WithUnit add its letter. Symbols and letters are
// looked up for each text, with English ones as the fallback, so no state is kept here.
struct Unit {
  // The smallest amount shown in this unit. It equals 10 to the power of places, which Shift
  // relies on.
  int64_t from;
  int places;  // how far the decimal point moves
  std::string_view key;
};

// The last step begins at 10^15, not at 10^12.
constexpr Unit Thousand{1'000, 3, NUMERICAL_K};
constexpr Unit Million{1'000'000, 6, NUMERICAL_M};
constexpr Unit Billion{1'000'000'000, 9, NUMERICAL_B};
constexpr Unit Trillion{1'000'000'000'000'000, 15, NUMERICAL_T};

/// A whole number divided by a power of ten, exactly.
std::string Shift(int64_t value, int places) {
  std::string text = std::to_string(value);
  // Needs more digits than places, which holds because callers pass only values that reach the
  // unit's from.
  text.insert(text.size() - static_cast<size_t>(places), ".");
  // Stops at the point at the latest, so zeros of the whole part survive: 20000 by 3 places
  // becomes "20.000", then "20.", then "20".
  text.erase(text.find_last_not_of('0') + 1);
  if (text.back() == '.') {
    text.pop_back();
  }
  return text;
}

/// "1.5" and a unit: "1.5K". A whole quotient gets a zero behind the point.
std::string WithUnit(std::string_view quotient, const Unit& unit, RoundOffType roundOffType) {
  std::string text = FormatNumbers(quotient, roundOffType, 1, false);
  // Asked for with the same flag as in the call above, so that the search looks for the very
  // symbol FormatNumbers wrote.
  const std::string point = GetFractionPoint(false);
  if (text.find(point) == std::string::npos) {
    text.append(point).append("0");
  }
  return text.append(GetNumUnitAbbr(unit.key));
}

// Takes the first unit that the value reaches, so the list must run from the largest to the
// smallest. With TRUNC_MANTISSA 1234567 becomes "1.234567" and then "1.2M" in English.
template <size_t N>
std::string Abbreviate(int64_t value, const Unit (&units)[N], RoundOffType roundOffType) {
  for (const Unit& unit : units) {
    if (value >= unit.from) {
      return WithUnit(Shift(value, unit.places), unit, roundOffType);
    }
  }
  // Reached only by values below the smallest unit, which the callers format themselves
  // beforehand.
  return "";
}

// Unlike the version for whole numbers, this one also handles values below the smallest unit: they
// keep their size and get at most one decimal. Negative values always go that way.
template <size_t N>
std::string Abbreviate(double value, const Unit (&units)[N], RoundOffType roundOffType) {
  for (const Unit& unit : units) {
    if (value >= static_cast<double>(unit.from)) {
      return WithUnit(DecimalText(value / static_cast<double>(unit.from)), unit, roundOffType);
    }
  }
  return FormatNumbers(DecimalText(value), roundOffType, 1, false);
}

// Looks for any character besides signs, zeros and points, so "-0.00" counts as zero.
bool IsZero(std::string_view number) {
  return number.find_first_not_of("-0.") == std::string_view::npos;
}

/// Adds one unit of the last place; to a negative number, too, which therefore comes nearer to zero.
std::string AddUnit(std::string_view number) {
  const bool isNegative = number.starts_with('-');
  std::string text(number.substr(isNegative));
  // A negative number loses a unit from its absolute value, so the loop borrows instead of
  // carrying: "-1.0" becomes "-0.9".
  const bool shrinks = isNegative && !IsZero(text);
  size_t i = text.size();
  while (i-- > 0) {
    if (text[i] == '.') {
      continue;
    }
    if (text[i] != (shrinks ? '0' : '9')) {
      text[i] = static_cast<char>(text[i] + (shrinks ? -1 : 1));
      break;
    }
    // The digit rolls over and the loop goes on to the next one on the left: "1.9" becomes "2.0".
    text[i] = shrinks ? '9' : '0';
  }
  // Only zeros are left when every digit was a 9: "9.9" has become "0.0" and now gets its 1,
  // "10.0".
  if (!shrinks && text.find_first_not_of("0.") == std::string::npos) {
    text.insert(text.begin(), '1');  // carried out of the first digit
  }
  // Borrowing can leave a leading zero, as when "10.0" becomes "09.9"; the zero directly before
  // the point stays.
  if (shrinks && text.size() > 1 && text[0] == '0' && text[1] != '.') {
    text.erase(0, 1);
  }
  return shrinks ? "-" + text : text;
}

// One switch for both kinds of number; the type of value picks the overload that is called.
template <class Number>
std::string FormatByRule(Number value, NumRuleType applyRule, RoundOffType roundOffType) {
  switch (applyRule) {
    case NumRuleType::SHOW_ORIGINAL_NUMBERS:
      return FormatOriginalNumbers(value, roundOffType);
    case NumRuleType::SHOW_STANDARD_ABBR:
      return FormatStandardAbbr(value, roundOffType);
    case NumRuleType::SHOW_ADVANCED_ABBR:
      return FormatAdvancedAbbr(value, roundOffType);
    default:
      return "";
  }
}

}  // namespace

std::string Format(int64_t value, NumRuleType applyRule, RoundOffType roundOffType) {
  return FormatByRule(value, applyRule, roundOffType);
}

std::string Format(double value, NumRuleType applyRule, RoundOffType roundOffType) {
  return FormatByRule(value, applyRule, roundOffType);
}

// Amounts below a thousand keep their plain digits. As trillions begin at 10^15, 5000000000000 is
// still counted in billions, "5,000.0B" in English.
std::string FormatStandardAbbr(int64_t value, RoundOffType roundOffType) {
  constexpr Unit Units[] = {Trillion, Billion, Million, Thousand};
  return value < Thousand.from ? std::to_string(value) : Abbreviate(value, Units, roundOffType);
}

// The list has no trillions, so large doubles stay in billions.
std::string FormatStandardAbbr(double value, RoundOffType roundOffType) {
  constexpr Unit Units[] = {Billion, Million, Thousand};
  return Abbreviate(value, Units, roundOffType);
}

// Up to 999999 all digits are shown, grouped; 1000000 becomes "1.0M" in English.
std::string FormatAdvancedAbbr(int64_t value, RoundOffType roundOffType) {
  constexpr Unit Units[] = {Trillion, Billion, Million};
  return value < Million.from ? FormatOriginalNumbers(value, roundOffType)
                              : Abbreviate(value, Units, roundOffType);
}

std::string FormatAdvancedAbbr(double value, RoundOffType roundOffType) {
  constexpr Unit Units[] = {Billion, Million};
  return Abbreviate(value, Units, roundOffType);
}

std::string FormatOriginalNumbers(int64_t value, RoundOffType roundOffType) {
  // The text has no point, so only grouping takes place and the rounding type has no effect.
  return FormatNumbers(std::to_string(value), roundOffType, 0, false);
}

std::string FormatOriginalNumbers(double value, RoundOffType roundOffType) {
  // Up to two decimals: 1234.5 becomes "1,234.50" in English.
  return FormatNumbers(DecimalText(value), roundOffType, 2, false);
}

std::string FormatBenefit(double value, std::string_view benefitType, BenefitDisplayRule displayRuleType,
                          RoundOffType) {
  const bool isMinutes = displayRuleType == BenefitDisplayRule::DISPLAY_MINUTE;
  if (isMinutes) {
    value /= 60;
  }
  std::string text;
  if (benefitType == "integer" || benefitType == "float") {
    text = FormatStandardAbbr(value, RoundOffType::TRUNC_MANTISSA);
  } else if (benefitType == "percent") {
    // The leading colons are needed because the Format functions of this namespace hide the global
    // one.
    text = ::Format("{0:P2}", value);
    if (const size_t zeros = text.find(".00"); zeros != std::string::npos) {
      // Removes the second zero only: "5.00%" becomes "5.0%".
      text.erase(zeros + 2, 1);
    }
  }
  return isMinutes ? text + Utils::I18N("id_minutes") : text;
}

std::string FormatBenefit(double value, std::string_view benefitType, int displayRuleType,
                          RoundOffType roundOffType) {
  return FormatBenefit(value, benefitType, static_cast<BenefitDisplayRule>(displayRuleType), roundOffType);
}

std::string FormatBenefitIntegerDisplay(double value, RoundOffType roundOffType) {
  return FormatOriginalNumbers(value, roundOffType);
}

std::string FormatBenefitPercentageDisplay(double value, RoundOffType roundOffType) {
  std::string number = DecimalText(value * 100);
  if (number.find('.') == std::string::npos) {
    // Without a point FormatNumbers would return the bare whole number; with it 5 becomes "5.0%",
    // though zero still ends as "0%".
    number.append(".0");
  }
  return FormatNumbers(number, roundOffType, 2, true) + "%";
}

std::string FormatNumbers(std::string_view src, RoundOffType roundOffType, int digit, bool isPercentage) {
  const std::string separator = GetSeparator(isPercentage);
  const size_t point = src.find('.', 1);
  if (point == std::string_view::npos) {
    return GroupDigits(src, separator);
  }
  // Only the first dropped digit decides about rounding.
  std::string text(src);
  // Cuts or pads the text to one decimal more than wanted; that extra digit is what rounding looks
  // at.
  text.resize(point + 1 + static_cast<size_t>(digit) + 1, '0');
  // Any extra digit but zero rounds up, not only 5 and above: for one decimal "1.23" gives "1.3",
  // while "1.203" is first cut to "1.20" and gives "1.2".
  if (roundOffType == RoundOffType::ROUND_UP && text.back() != '0') {
    text.pop_back();
    text = AddUnit(text);
  }
  text = GetFormattedTail(text, digit);
  // Drops the sign and the decimals of what has shrunk to nothing: "-0.04" truncated to one
  // decimal is "0", not "-0.0".
  if (IsZero(text)) {
    return "0";
  }
  // GetFormattedTail always leaves a point in the text, so one is found here.
  const size_t end = text.find('.');
  return GroupDigits(std::string_view(text).substr(0, end), separator) + GetFractionPoint(isPercentage) +
         text.substr(end + 1);
}

std::string GetFormattedTail(std::string_view src, int digit) {
  std::string text(src);
  if (text.find('.') == std::string::npos) {
    text.push_back('.');
  }
  const size_t fraction = text.find('.') + 1;
  const size_t end = fraction + static_cast<size_t>(digit);
  if (text.size() < end) {
    text.resize(end, '0');
  }
  // A fraction of zeros shrinks to a single one: with two digits "2.000" becomes "2.0", but
  // "2.500" becomes "2.50".
  const bool isWhole = text.find_first_not_of('0', fraction) == std::string::npos;
  text.resize(isWhole ? fraction + 1 : end, '0');
  return text;
}

const NumberDisplayConfigCell* GetNumDisplayConfigCell() {
  // Read at each call, so a change of language shows in the next number formatted.
  const std::string language = Localization::Instance().CurrentLanguage();
  const LanguageConfigCell* cell = ConfigRefer::LanguageConfig().Find(language);
  if (cell == nullptr) {
    NLogger::Log("Can't get LanguageConfigCell with language code: {0}", language);
    cell = ConfigRefer::LanguageConfig().Find("en");
  }
  return cell ? cell->NumberDisplayType2Cell() : nullptr;
}

std::string GetNumUnitAbbr(std::string_view key) {
  std::string text = Localization::Instance().Get(key);
  // A text equal to its key counts as untranslated; the built-in letter then steps in, and an
  // unknown key comes back as it is.
  if (text != key) {
    return text;
  }
  for (const auto& [unit, letter] :
       {std::pair(NUMERICAL_K, "K"), {NUMERICAL_M, "M"}, {NUMERICAL_B, "B"}, {NUMERICAL_T, "T"}}) {
    if (key == unit) {
      return letter;
    }
  }
  return text;
}

// Percentages have symbols of their own in the row, so callers must use one flag for all parts of
// a text.
std::string GetSeparator(bool isPercentage) {
  return isPercentage ? GetSeparatorPercentageSymbol() : GetSeparatorSymbol();
}

std::string GetFractionPoint(bool isPercentage) {
  return isPercentage ? GetFractionPercentageSymbol() : GetFractionSymbol();
}

// Without any row numbers look English.

std::string GetSeparatorSymbol() {
  const NumberDisplayConfigCell* cell = GetNumDisplayConfigCell();
  return cell ? cell->Separators : ",";
}

std::string GetSeparatorPercentageSymbol() {
  const NumberDisplayConfigCell* cell = GetNumDisplayConfigCell();
  return cell ? cell->SeparatorsPercentage : ",";
}

std::string GetFractionSymbol() {
  const NumberDisplayConfigCell* cell = GetNumDisplayConfigCell();
  return cell ? cell->DecimalPoint : ".";
}

std::string GetFractionPercentageSymbol() {
  const NumberDisplayConfigCell* cell = GetNumDisplayConfigCell();
  return cell ? cell->DecimalPointPercentage : ".";
}

}  // namespace NumUtils
