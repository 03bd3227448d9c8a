// SuccessorRequest: when to ask for the offer that follows one whose time is over.
#pragma once

#include <algorithm>
#include <cstdint>

#include "framework/core/server_time.h"

class SuccessorRequest {
 public:
  /// Given when the offer ends: true once it has, and again after a pause while it has no successor. The server
  /// may have refused, which the player is told each time.
  bool IsDue(int64_t offerEnd) {
    constexpr int64_t Pause = 60;
    const int64_t now = ServerTime::Now();
    if (offerEnd <= 0 || offerEnd > now || (offerEnd <= _latestEnd && now < _askedAt + Pause)) {
      return false;
    }
    _latestEnd = std::max(_latestEnd, offerEnd);
    _askedAt = now;
    return true;
  }

 private:
  int64_t _latestEnd = 0;
  int64_t _askedAt = 0;
};
