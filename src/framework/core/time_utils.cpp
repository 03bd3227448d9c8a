// Clocks and conversions of Unix times.
#include "framework/core/time_utils.h"

#include <ctime>

#include "engine/time.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

namespace {

using Stopwatch = std::chrono::steady_clock;
Stopwatch::time_point sw = Stopwatch::now();

int64_t timestampAtFirstFrame = 0;  // 0 while the device's clock runs by itself

int64_t MillisecondsOfFrames() {
  return static_cast<int64_t>(engine::Time::RealSinceStartup() * 1000);
}

int64_t Elapsed() {
  return std::chrono::duration_cast<std::chrono::milliseconds>(Stopwatch::now() - sw).count();
}

/// Runs on while the device sleeps.
std::chrono::milliseconds SinceBoot() {
  timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);
  return std::chrono::milliseconds(int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1'000'000);
}

std::string DateText(const std::tm& time) {
  char text[64];
  return std::string(text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &time));
}

}  // namespace

float TimeUtils::Time() {
  return engine::Time::Now();
}
double TimeUtils::RealtimeSinceStartup() {
  return engine::Time::RealSinceStartup();
}

void TimeUtils::TieLocalTimeToFrames(bool isTied) {
  timestampAtFirstFrame = isTied ? LocalTimestamp() - MillisecondsOfFrames() : 0;
}

int64_t TimeUtils::LocalTimestamp() {
  if (timestampAtFirstFrame != 0) {
    return timestampAtFirstFrame + MillisecondsOfFrames();
  }
  using namespace std::chrono;
  // As the game has found it: whoever sets it later moves nothing that is under way here.
  static const milliseconds atBoot =
      duration_cast<milliseconds>(system_clock::now().time_since_epoch()) - SinceBoot();
  return (atBoot + SinceBoot()).count();
}

int64_t TimeUtils::DateTimeToUnixTimestamp(DateTime dateTime) {
  return std::chrono::duration_cast<std::chrono::seconds>(dateTime - TIME19700101).count();
}

std::string TimeUtils::UnixTimeStmapToLocalDateTime(int64_t unixTimeStamp) {
  tzset();  // the device may have come into another time zone, which localtime_r wouldn't notice
  const std::time_t time = unixTimeStamp;
  std::tm parts{};
  return localtime_r(&time, &parts) ? DateText(parts) : std::string();
}

std::string TimeUtils::UnixTimeStmapToUtcDateTime(int64_t unixTimeStamp) {
  const std::time_t time = unixTimeStamp;
  std::tm parts{};
  return gmtime_r(&time, &parts) ? DateText(parts) : std::string();
}

void TimeUtils::StartRecord() {
  if (EnableRecord) {
    sw = Stopwatch::now();
    NLogger::Log("[StopWatch]Record start, time is: {0}ms", Elapsed());
  }
}

void TimeUtils::WriteRecord(const std::string& logInfo) {
  NLogger::Log("[StopWatch]Record update, {0}, time is: {1}ms", logInfo, Elapsed());
}

}  // namespace Brimwork
