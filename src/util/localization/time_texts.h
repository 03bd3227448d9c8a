// Durations, moments and large counts as texts.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/core/time_utils.h"

namespace Utils {

using Brimwork::DateTime;  // a moment as clocks on the wall show it

// Milliseconds.
inline constexpr int64_t MILLISECOND = 1;
inline constexpr int64_t SECOND = 1000;
inline constexpr int64_t MINUTE = 60000;
inline constexpr int64_t HOUR = 3600000;
inline constexpr int64_t HALFHOUR = 1800000;
inline constexpr int64_t DAY = 86400000;
// Seconds.
inline constexpr int64_t ONE_DAY_IN_SECONDS = 86400;
inline constexpr int64_t HALFHOURBYSECOND = 1800;

inline constexpr std::string_view ZERO_TIME = "00:00:00";
inline constexpr std::string_view FORMAT_YYYYMMDD = "yyyy/MM/dd";
inline constexpr std::string_view FORMAT_YYYYMMDD_HHMMSS = "yyyy/MM/dd HH:mm:ss";
inline constexpr std::string_view FORMAT_YYYYMMDD_N_HHMMSS = "yyyy.MM.dd \nHH:mm:ss";

/// 1 January 1970, 00:00 UTC, as clocks here showed it. Since then they may have been moved.
DateTime START_TIME();

/// A countdown of seconds: "00:01:01", "1d 01:01:01"; "00:00:00" when it has run out.
std::string FormatSimpleTime(int64_t time);
std::string GetDisplayTime(int64_t time, std::string_view prefix, std::string_view suffix);
std::string FormattedMilliseconds(int64_t milliseconds);
std::string FormattedSeconds(int64_t seconds);

/// How long ago, in the player's language and the largest unit that fits.
std::string FormattedSecondsAgo(int64_t seconds);
std::string FormattedMillisecondsAgo(int64_t milliseconds);

/// 9,999, then 10K, then 10M.
std::string BigNumberString(int64_t num);
std::string FormatThousands(int64_t src);

std::string ToLocalShortString(int64_t unixTimeStamp);
std::string UnixTimeStmapToFormattedTime(int64_t unixTimeStamp, std::string_view format);
DateTime UnixTimeStampToLocalDateTime(int64_t unixTimeStamp);
int64_t DateTimeToUnixTimestamp(DateTime dateTime);

/// Writes a moment by the pattern letters yyyy, MM, dd, HH, mm and ss; other characters stay.
std::string FormatDateTime(DateTime dateTime, std::string_view format);

}  // namespace Utils
