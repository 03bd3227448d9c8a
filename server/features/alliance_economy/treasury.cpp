// Experience that raises an alliance, and its funds.
#include "server/features/alliance_economy/treasury.h"

#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/territory.h"
#include "server/table/alliance_levels.h"

namespace server {

// Adds up experience, which a new level doesn't use up, and takes payments from the funds. Levels
// are gained one by one, each with its log line and benefits.
void GainAllianceExperience(Call& call, int64_t allianceId, int64_t amount) {
  const int64_t experience = call.Make<db::AllianceExt>(allianceId).xp += amount;
  const auto next = [&] { return AllianceLevel(call.Get<db::Alliance>(allianceId).level + 1); };
  // The level is read anew each time: 2600 points against needs of 1000 and 2500 raise it twice.
  // Null ends the loop at the top level.
  for (const auto* level = next(); level && experience >= level->Experience; level = next()) {
    call.Edit<db::Alliance>(allianceId).level = level->Level;
    WriteLog(call, allianceId, LogCategory::Building, "level_up", {level->Level});
    RefreshLevelBenefits(call, allianceId);
  }
}

void PayFromFunds(Call& call, int64_t allianceId, int64_t amount) {
  int64_t& fund = call.Make<db::AllianceExt>(allianceId).fund;
  Require(fund >= amount, "Your alliance doesn't have enough funds.");
  fund -= amount;
}

}  // namespace server
