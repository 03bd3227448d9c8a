// Builds the texts digit by digit: countdowns change every second.
#include "util/localization/time_texts.h"

#include <ctime>

#include "util/format/num_utils.h"
#include "util/format/string_utils.h"
#include "util/localization/i18n.h"

namespace Utils {

namespace {

// Turns durations, timestamps and counts into texts. The countdown functions all end in
// GetDisplayTime, and the "ago" functions choose a unit and leave the words to I18N. Dates pass
// through UnixTimeStampToLocalDateTime, which adds the local offset, and then FormatDateTime,
// which knows no time zones and prints the moment as it stands. AppendTwoDigits puts at most one
// zero in front, so it needs numbers that are not negative.
void AppendTwoDigits(std::string& text, int64_t number) {
  if (number < 10) {
    text.push_back('0');
  }
  StringBuilderExtension::AppendNumber(text, number);
}

}  // namespace

// Worked out at the first call and then kept, so a later change of time zone does not alter it.
DateTime START_TIME() {
  static const DateTime start = UnixTimeStampToLocalDateTime(0);
  return start;
}

std::string FormatSimpleTime(int64_t time) {
  return GetDisplayTime(time, "", "");
}

std::string GetDisplayTime(int64_t time, std::string_view prefix, std::string_view suffix) {
  // A countdown that has run out drops the prefix and suffix as well.
  if (time <= 0) {
    return std::string(ZERO_TIME);
  }
  std::string text(prefix);
  if (time >= ONE_DAY_IN_SECONDS) {
    StringBuilderExtension::AppendNumber(text, time / ONE_DAY_IN_SECONDS).append("d ");
  }
  // Whole days are taken out of the hours: 90061 seconds are 25 hours, 1 minute and 1 second,
  // shown as "1d 01:01:01".
  AppendTwoDigits(text, time / 3600 % 24);
  text.push_back(':');
  AppendTwoDigits(text, time % 3600 / 60);
  text.push_back(':');
  AppendTwoDigits(text, time % 60);
  return text.append(suffix);
}

std::string FormattedMilliseconds(int64_t milliseconds) {
  // The division drops the rest, so 999 milliseconds already show as "00:00:00".
  return FormatSimpleTime(milliseconds / SECOND);
}

std::string FormattedSeconds(int64_t seconds) {
  return FormatSimpleTime(seconds);
}

std::string FormattedSecondsAgo(int64_t seconds) {
  constexpr std::pair<int64_t, std::string_view> Units[] = {{365 * ONE_DAY_IN_SECONDS, "id_num_year_ago"},
                                                            {ONE_DAY_IN_SECONDS, "id_num_day_ago"},
                                                            {3600, "id_num_hour_ago"}};
  // The units must run from long to short, because the first that fits wins: 90000 seconds give 1
  // day, not 25 hours.
  for (const auto& [length, key] : Units) {
    if (seconds >= length) {
      return I18N(key, "0", seconds / length);
    }
  }
  // Anything below two minutes, even a negative number, counts as 1 minute.
  return I18N("id_num_min_ago", "0", std::max<int64_t>(1, seconds / 60));
}

std::string FormattedMillisecondsAgo(int64_t milliseconds) {
  return FormattedSecondsAgo(milliseconds / SECOND);
}

std::string BigNumberString(int64_t num) {
  if (num < 10'000) {
    return FormatThousands(num);
  }
  // Digits are cut, not rounded: 12,999 becomes 12K, and 9,999,999 is still 9,999K.
  return num < 10'000'000 ? FormatThousands(num / 1000) + "K" : FormatThousands(num / 1'000'000) + "M";
}

std::string FormatThousands(int64_t src) {
  return NumUtils::Format(src, NumRuleType::SHOW_ORIGINAL_NUMBERS, RoundOffType::TRUNC_MANTISSA);
}

std::string ToLocalShortString(int64_t unixTimeStamp) {
  return UnixTimeStmapToFormattedTime(unixTimeStamp, "yyyy-MM-dd");
}

std::string UnixTimeStmapToFormattedTime(int64_t unixTimeStamp, std::string_view format) {
  return FormatDateTime(UnixTimeStampToLocalDateTime(unixTimeStamp), format);
}

DateTime UnixTimeStampToLocalDateTime(int64_t unixTimeStamp) {
  tzset();  // the device may have come into another time zone, which localtime_r wouldn't notice
  const time_t time = unixTimeStamp;
  tm local{};
  localtime_r(&time, &local);  // with the offset of that day, be it summer or winter
  // The offset is in seconds east of UTC. Two hours ahead, timestamp 0 becomes 7200 and reads as
  // 02:00.
  return DateTime(std::chrono::seconds(unixTimeStamp + local.tm_gmtoff));
}

int64_t DateTimeToUnixTimestamp(DateTime dateTime) {
  return std::chrono::duration_cast<std::chrono::seconds>(dateTime.time_since_epoch()).count();
}

std::string FormatDateTime(DateTime dateTime, std::string_view format) {
  // Rounding down, not towards zero, keeps the time of day positive for moments before 1970.
  const auto day = std::chrono::floor<std::chrono::days>(dateTime);
  const std::chrono::year_month_day date(day);
  const std::chrono::hh_mm_ss time(std::chrono::floor<std::chrono::seconds>(dateTime - day));
  const std::pair<std::string_view, int64_t> parts[] = {{"yyyy", static_cast<int>(date.year())},
                                                        {"MM", static_cast<unsigned>(date.month())},
                                                        {"dd", static_cast<unsigned>(date.day())},
                                                        {"HH", time.hours().count()},
                                                        {"mm", time.minutes().count()},
                                                        {"ss", time.seconds().count()}};
  std::string text;
  while (!format.empty()) {
    // Case matters, as MM is the month and mm the minute. A lone "M" matches nothing and is
    // copied.
    const auto part = std::find_if(std::begin(parts), std::end(parts), [&](const auto& candidate) {
      return format.starts_with(candidate.first);
    });
    if (part == std::end(parts)) {
      text.push_back(format.front());
      format.remove_prefix(1);
      continue;
    }
    const std::string number = std::to_string(part->second);
    // Month 3 becomes "03". The minimum keeps the unsigned subtraction from wrapping when a year
    // has more than four digits.
    text.append(part->first.size() - std::min(part->first.size(), number.size()), '0').append(number);
    format.remove_prefix(part->first.size());
  }
  return text;
}

}  // namespace Utils
