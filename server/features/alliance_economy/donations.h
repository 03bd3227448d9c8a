// What members have given to their alliance, and when they may give again.
#pragma once

#include "server/rules/call.h"

namespace server {

struct Contribution {
  int64_t donation = 0;  // points
  int64_t allianceExp = 0;
  int64_t honor = 0;
};

/// Counts for the rankings of this day, this week and all time.
void CountContribution(Call& call, int64_t allianceId, const Contribution& gift);
/// The same for the week before this one, whose rewards can be claimed now.
void CountLastWeek(Call& call, int64_t allianceId, const Contribution& gift);

}  // namespace server
