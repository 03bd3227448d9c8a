// What members have given to their alliance, and when they may give again.
#pragma once

#include "server/db/alliance.h"
#include "server/rules/call.h"

namespace server {

struct Contribution {
  int64_t donation = 0;  // points
  int64_t allianceExp = 0;
  int64_t honor = 0;
};

/// Whether an alliance has reached the level from which its members give to this group of technologies.
bool IsOpenTo(const db::Alliance& alliance, int64_t group);

/// Counts for the rankings of this day, this week and all time.
void CountContribution(Call& call, int64_t allianceId, const Contribution& gift);
/// The same for the week before this one, whose rewards can be claimed now.
void CountLastWeek(Call& call, int64_t allianceId, const Contribution& gift);

}  // namespace server
