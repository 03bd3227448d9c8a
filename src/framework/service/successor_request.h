// SuccessorRequest: when to ask for what follows something that has ended.
//
//   if (_successor.IsDue(sale.end_time)) {
//     SendQuietly(ItemGetShopInfoParameter(shop));
//   }
#pragma once

#include <algorithm>
#include <cstdint>

#include "framework/core/server_time.h"
#include "framework/service/quiet_request.h"

namespace Brimwork {

class SuccessorRequest {
 public:
  /// Given when something ends: true once it has, and again every minute while nothing follows it.
  bool IsDue(int64_t end) {
    constexpr int64_t Pause = 60;
    const int64_t now = ServerTime::Now();
    if (end <= 0 || end > now || (end <= _latestEnd && now < _askedAt + Pause)) {
      return false;
    }
    _latestEnd = std::max(_latestEnd, end);
    _askedAt = now;
    return true;
  }

 private:
  int64_t _latestEnd = 0;
  int64_t _askedAt = 0;
};

}  // namespace Brimwork
