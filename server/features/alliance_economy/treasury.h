// What an alliance has in common: its experience and its funds.
#pragma once

#include "server/rules/operation.h"

namespace server {

namespace deed {
inline constexpr DeedKind Donated{"donated_to_alliance"};  // the row of alliance_research_group; the points
}

/// Raises the alliance's level as far as its experience goes.
void GainAllianceExperience(Call& call, int64_t allianceId, int64_t amount);
/// Refuses when the alliance has less.
void PayFromFunds(Call& call, int64_t allianceId, int64_t amount);

/// What the members of one of the first alliances have done before any player came.
void GiveFirstEconomy(Call& call, int64_t allianceId);
/// What awaits the player who leads one of them from the start.
void GreetFirstLeader(Call& call);

}  // namespace server
