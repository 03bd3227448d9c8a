// ServerTime: the game server's clock as the client knows it, fed by every answer and push.
#pragma once

#include <cstdint>

#include "framework/core/singleton.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

class ServerTime : public Singleton<ServerTime> {
 public:
  /// Unix milliseconds. Taken only when it is later than the last one: the clock never goes back.
  void SetServerTime(int64_t timestamp);

  // These advance with the device's wall clock between answers.
  int64_t ServerTimestampInMilliseconds() const;
  int64_t ServerTimestampInSeconds() const { return ServerTimestampInMilliseconds() / 1000; }
  /// In seconds.
  static int64_t Now() { return Instance().ServerTimestampInSeconds(); }
  int64_t ServerTimestampInDays() const { return ServerTimestampInMilliseconds() / 86'400'000; }
  DateTime UtcNow() const;

  /// Advances with the engine's real time, which changes of the device's clock don't move.
  double UpdateTimestampInSeconds() const;

 private:
  double _syncRealTimeSinceStartup = 0;
  double _syncServerTimestampInSeconds = 0;
  int64_t _syncServerTimestampInMilliseconds = 0;
  int64_t _syncLocalTimestampInMilliseconds = 0;
};

}  // namespace Brimwork
