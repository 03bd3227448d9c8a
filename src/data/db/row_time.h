// The time columns of rows against the server's clock, all in seconds since 1970.
#pragma once

#include <algorithm>
#include <cstdint>

#include "framework/core/server_time.h"

namespace RowTime {

inline constexpr int64_t Day = 86400;

/// Midnight, UTC.
inline int64_t StartOfToday() {
  return ServerTime::Now() / Day * Day;
}

/// 0 once the time has come.
inline int64_t Until(int64_t time) {
  return std::max<int64_t>(0, time - ServerTime::Now());
}

/// How much of a span has passed, 0..1. A span without length is over as soon as it begins.
inline float Progress(int64_t start, int64_t end) {
  if (end <= start) {
    return ServerTime::Now() < start ? 0.0f : 1.0f;
  }
  return std::clamp(static_cast<float>(ServerTime::Now() - start) / static_cast<float>(end - start), 0.0f,
                    1.0f);
}

}  // namespace RowTime
