// TimeUtils: the game's clocks, conversions of Unix times, and the timing records that start-up writes.
#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

#include "base/format.h"

namespace Brimwork {

/// A date and time of day, counted without a time zone.
using DateTime = std::chrono::sys_time<std::chrono::milliseconds>;

class TimeUtils {
 public:
  static constexpr DateTime TIME19700101{};

  /// Seconds of game time; the same all through one frame.
  static float Time();
  static double RealtimeSinceStartup();
  /// The device's clock in Unix milliseconds.
  static int64_t LocalTimestamp();
  /// While on, the device's clock moves only with the frames: for a game that is played faster or slower than
  /// life.
  static void TieLocalTimeToFrames(bool isTied);
  static int64_t DateTimeToUnixTimestamp(DateTime dateTime);
  /// "yyyy-MM-dd HH:mm:ss" in the device's time zone.
  static std::string UnixTimeStmapToLocalDateTime(int64_t unixTimeStamp);
  static std::string UnixTimeStmapToUtcDateTime(int64_t unixTimeStamp);

  /// Switches the timing records on.
  static inline bool EnableRecord = false;
  static void StartRecord();
  template <class... A>
  static void UpdateRecord(std::string_view logInfo, const A&... param) {
    if (EnableRecord) {
      WriteRecord(Format(logInfo, param...));
    }
  }

 private:
  static void WriteRecord(const std::string& logInfo);
};

}  // namespace Brimwork
