// Numbers and times as windows show them.
#include <gmock/gmock.h>

#include "framework/service/config_manager.h"
#include "support/tables_folder.h"
#include "util/format/num_utils.h"
#include "util/localization/localization.h"
#include "util/localization/time_texts.h"

namespace {

// Compares the texts made from numbers, benefits, countdowns and dates with fixed expectations.
// The number tests share a fixture that writes a language table and a separator table, and the
// chosen language decides which separators are used; the time tests need no fixture. Cut and Up
// shorten the two roundings for the case tables: 12.34 in the standard form is 12.3 with Cut and
// 12.4 with Up.
constexpr auto Cut = RoundOffType::TRUNC_MANTISSA;
constexpr auto Up = RoundOffType::ROUND_UP;

class NumUtilsTest : public testing::Test {
 protected:
  NumUtilsTest() {
    ConfigManager::Instance().Initialize(nullptr);
    tables.Write("language", R"([{"InternalId": 1, "Id": "en", "NumberDisplayType": 1},
                                 {"InternalId": 2, "Id": "de", "NumberDisplayType": 2}])");
    // A language's NumberDisplayType is matched with the InternalId here: en has 1 and gets the
    // comma row, de has 2 and gets the point row. Percentages have separators of their own, which
    // is why German groups them with a space.
    tables.Write("number_display", R"([
        {"InternalId": 1, "Id": "comma", "Separators": ",", "DecimalPoint": ".",
         "SeparatorsPercentage": ",", "DecimalPointPercentage": "."},
        {"InternalId": 2, "Id": "point", "Separators": ".", "DecimalPoint": ",",
         "SeparatorsPercentage": " ", "DecimalPointPercentage": ","}])");
  }
  // These three are shared by the whole process. Without the reset, the language chosen in one
  // test and the tables of its folder would reach the next.
  ~NumUtilsTest() override {
    Localization::DestroyInstance();
    ConfigRefer::Reset();
    ConfigManager::Instance().Release();
  }

  TablesFolder tables;
};

TEST_F(NumUtilsTest, Integers) {
  struct Case {
    int64_t value;
    RoundOffType round;
    const char *standard, *advanced, *original;
  };
  // The unit is chosen before rounding: 999,999 is 999.999K, which Up turns into 1,000.0K and not
  // 1.0M. The advanced form keeps such a number whole and shortens only larger ones, such as
  // 1,230,000. B reaches far up, so 5,000,000,000,000 is 5,000.0B, and T stands for
  // 1,000,000,000,000,000.
  const Case cases[] = {
      {0, Cut, "0", "0", "0"},
      {999, Cut, "999", "999", "999"},
      {1'000, Cut, "1.0K", "1,000", "1,000"},
      {-12'000, Cut, "-12000", "-12,000", "-12,000"},
      {999'999, Cut, "999.9K", "999,999", "999,999"},
      {999'999, Up, "1,000.0K", "999,999", "999,999"},
      {1'230'000, Up, "1.3M", "1.3M", "1,230,000"},
      {1'200'001, Up, "1.2M", "1.2M", "1,200,001"},
      {5'000'000'000'000, Cut, "5,000.0B", "5,000.0B", "5,000,000,000,000"},
      {1'500'000'000'000'000, Cut, "1.5T", "1.5T", "1,500,000,000,000,000"},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(NumUtils::Format(c.value, NumRuleType::SHOW_STANDARD_ABBR, c.round), c.standard);
    EXPECT_EQ(NumUtils::Format(c.value, NumRuleType::SHOW_ADVANCED_ABBR, c.round), c.advanced);
    EXPECT_EQ(NumUtils::Format(c.value, NumRuleType::SHOW_ORIGINAL_NUMBERS, c.round), c.original);
    // Whole numbers have no percentage form, so the text is empty whatever the rounding.
    EXPECT_EQ(NumUtils::Format(c.value, NumRuleType::SHOW_PERCENTAGE, c.round), "");
  }
}

TEST_F(NumUtilsTest, RealNumbers) {
  // Rounding touches only the standard form: 0.04 becomes 0 or 0.1 there, but stays 0.04 in the
  // original form. The original form writes two decimals for a fraction, 1,234.50, and none for a
  // whole value such as 12.
  const std::tuple<double, RoundOffType, const char*, const char*> cases[] = {
      {0.04, Cut, "0", "0.04"},
      {0.04, Up, "0.1", "0.04"},
      {12, Cut, "12", "12"},
      {12.34, Cut, "12.3", "12.34"},
      {12.34, Up, "12.4", "12.34"},
      {1234.5, Cut, "1.2K", "1,234.50"},
      {1.005, Cut, "1.0", "1.00"},
      {-0.01, Cut, "0", "-0.01"},
      {-5000.55, Up, "-5,000.4", "-5,000.55"},
      {9.99, Up, "10.0", "9.99"},
      {2e15, Cut, "2,000,000.0B", "2,000,000,000,000,000"}};
  for (const auto& [value, round, standard, original] : cases) {
    EXPECT_EQ(NumUtils::FormatStandardAbbr(value, round), standard) << value;
    EXPECT_EQ(NumUtils::FormatOriginalNumbers(value, round), original) << value;
  }
}

TEST_F(NumUtilsTest, Benefits) {
  EXPECT_EQ(NumUtils::FormatBenefit(0.12, "percent"), "12.0%");
  // 90 seconds are 1.5 minutes. The unit appears as its key because the fixture loads no texts.
  EXPECT_EQ(NumUtils::FormatBenefit(90, "integer", BenefitDisplayRule::DISPLAY_MINUTE), "1.5id_minutes");
  EXPECT_EQ(NumUtils::FormatBenefit(90, "other"), "");
  // A second decimal is written only when it is needed: 0.125 gives 12.50%, while 0.12 gives
  // 12.0%.
  EXPECT_EQ(NumUtils::FormatBenefitPercentageDisplay(0.125, Cut), "12.50%");
  EXPECT_EQ(NumUtils::FormatBenefitPercentageDisplay(0.12, Cut), "12.0%");
}

TEST_F(NumUtilsTest, OtherLanguages) {
  Localization::Instance().SetCurrentLanguage("de");
  EXPECT_EQ(NumUtils::FormatOriginalNumbers(int64_t{1'234'567}, Cut), "1.234.567");
  EXPECT_EQ(NumUtils::FormatStandardAbbr(int64_t{1'230'000}, Cut), "1,2M");
  EXPECT_EQ(NumUtils::FormatBenefitPercentageDisplay(12.345, Cut), "1 234,50%");
  // The language before this was de, so 1,234 instead of 1.234 also shows that its separators are
  // not kept.
  Localization::Instance().SetCurrentLanguage("fr");
  EXPECT_EQ(NumUtils::FormatOriginalNumbers(int64_t{1'234}, Cut), "1,234") << "an unknown language";
}

TEST(TimeTexts, Countdowns) {
  // 90061 is 86400 + 3600 + 60 + 1, one of each unit. The days appear only from 86400 on, and a
  // negative time counts as zero.
  const std::pair<int64_t, const char*> cases[] = {
      {-5, "00:00:00"},    {0, "00:00:00"},        {61, "00:01:01"},          {3600, "01:00:00"},
      {86399, "23:59:59"}, {86400, "1d 00:00:00"}, {1000000, "11d 13:46:40"}, {90061, "1d 01:01:01"}};
  for (const auto& [seconds, text] : cases) {
    EXPECT_EQ(Utils::FormatSimpleTime(seconds), text);
    // The added 999 ms must not change the text, as milliseconds are cut: 61,999 ms is still
    // 00:01:01.
    EXPECT_EQ(Utils::FormattedMilliseconds(seconds * 1000 + (seconds > 0 ? 999 : 0)), text);
  }
  // When no time is left the prefix is dropped too.
  EXPECT_EQ(Utils::GetDisplayTime(0, "in ", ""), "00:00:00");
  EXPECT_EQ(Utils::GetDisplayTime(61, "in ", "!"), "in 00:01:01!");
}

TEST(TimeTexts, TimeAgoAndLargeCounts) {
  // No texts are loaded, so the key itself comes back and the cases check which unit is chosen. A
  // year is 365 days, 31,536,000 seconds; anything below an hour, even a negative time, is told in
  // minutes.
  const std::pair<int64_t, const char*> cases[] = {
      {-1, "id_num_min_ago"},    {3599, "id_num_min_ago"},     {3600, "id_num_hour_ago"},
      {86400, "id_num_day_ago"}, {31535999, "id_num_day_ago"}, {31536000, "id_num_year_ago"}};
  for (const auto& [seconds, key] : cases) {
    EXPECT_EQ(Utils::FormattedSecondsAgo(seconds), key);
  }
  // Shortening starts at 10,000 for K and at 10,000,000 for M, and it cuts: 9,999,999 is 9,999K.
  // Negative counts are written whole.
  const std::pair<int64_t, const char*> counts[] = {
      {-20000, "-20,000"}, {9999, "9,999"}, {10000, "10K"}, {9999999, "9,999K"}, {10000000, "10M"}};
  for (const auto& [count, text] : counts) {
    EXPECT_EQ(Utils::BigNumberString(count), text);
  }
}

TEST(TimeTexts, LocalTimesFollowTheSeasons) {
  const char* before = std::getenv("TZ");
  // The value is copied because setenv may invalidate the pointer that getenv returned.
  const std::string zone = before ? before : "";
  // The zone is spelled out as a rule, GMT with an hour more from the last Sunday of March to the
  // last Sunday of October, so no zone files are needed. Both moments are midnight in UTC; the one
  // in July therefore shows 01.
  setenv("TZ", "GMT0BST,M3.5.0/1,M10.5.0", 1);
  tzset();
  EXPECT_EQ(Utils::UnixTimeStmapToFormattedTime(1767225600, "yyyy.MM.dd HH"), "2026.01.01 00");
  EXPECT_EQ(Utils::UnixTimeStmapToFormattedTime(1782864000, "yyyy.MM.dd HH"), "2026.07.01 01");
  // A variable that was not set is removed again, since an empty TZ would not mean the same as
  // none.
  before ? setenv("TZ", zone.c_str(), 1) : unsetenv("TZ");
  tzset();
}

TEST(TimeTexts, DatesCountFromTheLocalEpoch) {
  const auto moment = Utils::START_TIME() + std::chrono::days(31) + std::chrono::seconds(3661);
  EXPECT_EQ(Utils::UnixTimeStampToLocalDateTime(31 * 86400 + 3661), moment);
  // Day 58 after 1 January is 28 February (31 + 27), and 12 hours make it noon. The timestamp
  // below is the same count in seconds, with no zone offset in it.
  const Utils::DateTime noon(std::chrono::hours(12 + 24 * 58));
  EXPECT_EQ(Utils::FormatDateTime(noon, Utils::FORMAT_YYYYMMDD_N_HHMMSS), "1970.02.28 \n12:00:00");
  EXPECT_EQ(Utils::DateTimeToUnixTimestamp(noon), 58 * 86400 + 43200);
}

}  // namespace
