// The super mine that an alliance holds.
#pragma once

#include "server/db/super_mine.h"
#include "server/rules/call.h"

namespace server {

/// Null for an alliance without one.
const db::SuperMine* MineOfAlliance(Call& call, int64_t allianceId);
/// The points that those who gather there now have not yet brought to the vault.
int64_t PointsUnderWay(Call& call, int64_t allianceId);
/// The vault is emptied: what they have dug so far has counted there, and doesn't count for the next one.
void LeavePointsBehind(Call& call, int64_t allianceId);

}  // namespace server
