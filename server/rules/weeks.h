// The periods in which offers return. Weeks begin on Monday, UTC.
#pragma once

#include "server/rules/call.h"

namespace server {

constexpr int64_t Week = 7 * Day;
constexpr int64_t FirstMonday = 4 * Day;  // of 1970

/// The start of the period of that length in which a time lies.
constexpr int64_t StartOfPeriod(int64_t time, int64_t length) {
  return time - (time - FirstMonday) % length;
}

}  // namespace server
