// The marks are local date-times, kept as text in the player's preferences.
#include "util/localization/day_marks.h"

#include <cstdio>

#include "framework/core/time_utils.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/time_texts.h"

namespace Utils {

namespace {

// Stores the current local date-time as text under a player's key and later compares it with the
// clock in two ways: GetCacheToday counts full 24-hour days since the mark, GetCacheSameDay
// compares calendar dates. Both setters write the same form through SetMark, and Parse has to read
// it back, so the format and the sscanf pattern must change together.
DateTime Now() {
  return UnixTimeStampToLocalDateTime(Brimwork::TimeUtils::LocalTimestamp() / 1000);
}

/// The stored moment; nothing when the text is no date and time.
std::optional<DateTime> Parse(const std::string& text) {
  int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
  if (std::sscanf(text.c_str(), "%d/%d/%d %d:%d:%d", &year, &month, &day, &hour, &minute, &second) != 6) {
    return std::nullopt;
  }
  const std::chrono::year_month_day date{std::chrono::year(year),
                                         std::chrono::month(static_cast<unsigned>(month)),
                                         std::chrono::day(static_cast<unsigned>(day))};
  // Turns away dates that the calendar lacks, such as 2023/2/30.
  if (!date.ok()) {
    return std::nullopt;
  }
  return std::chrono::sys_days(date) + std::chrono::hours(hour) + std::chrono::minutes(minute) +
         std::chrono::seconds(second);
}

void SetMark(std::string_view key) {
  PlayerPrefsEx::SetStringByUid(key, FormatDateTime(Now(), FORMAT_YYYYMMDD_HHMMSS));
}

}  // namespace

void SetCacheToday(std::string_view key) {
  SetMark(key);
}
void SetCacheSameDay(std::string_view key) {
  SetMark(key);
}

bool GetCacheToday(std::string_view key, int days) {
  const std::string text = PlayerPrefsEx::GetStringByUid(key).value_or("");
  if (text.empty()) {
    return true;
  }
  const std::optional<DateTime> marked = Parse(text);
  // The cast drops the started day: a mark 47 hours old counts as 1, enough for `days` 1 but not
  // for 2.
  return marked && std::chrono::duration_cast<std::chrono::days>(Now() - *marked).count() >= days;
}

bool GetCacheSameDay(std::string_view key) {
  const std::optional<DateTime> marked = Parse(PlayerPrefsEx::GetStringByUid(key).value_or(""));
  // Rounding down to midnight makes 23:59 and 00:01 different days, though only two minutes apart.
  return marked &&
         std::chrono::floor<std::chrono::days>(*marked) == std::chrono::floor<std::chrono::days>(Now());
}

}  // namespace Utils
