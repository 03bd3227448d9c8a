// The server's clock between its answers.
#include "framework/core/server_time.h"

namespace Brimwork {

// Keeps a server timestamp together with the two local clock readings taken when it was accepted,
// so that the getters can add the time elapsed since then.
void ServerTime::SetServerTime(int64_t timestamp) {
  if (timestamp > _syncServerTimestampInMilliseconds) {
    _syncLocalTimestampInMilliseconds = TimeUtils::LocalTimestamp();
    _syncServerTimestampInMilliseconds = timestamp;
    _syncRealTimeSinceStartup = TimeUtils::RealtimeSinceStartup();
    _syncServerTimestampInSeconds = static_cast<double>(timestamp) / 1000.0;
  }
}

int64_t ServerTime::ServerTimestampInMilliseconds() const {
  // With 10000 taken at local time 9000, a call at local time 9500 gives 10500.
  return _syncServerTimestampInMilliseconds +
         (TimeUtils::LocalTimestamp() - _syncLocalTimestampInMilliseconds);
}

DateTime ServerTime::UtcNow() const {
  return TimeUtils::TIME19700101 + std::chrono::milliseconds(ServerTimestampInMilliseconds());
}

double ServerTime::UpdateTimestampInSeconds() const {
  return _syncServerTimestampInSeconds + (TimeUtils::RealtimeSinceStartup() - _syncRealTimeSinceStartup);
}

}  // namespace Brimwork
