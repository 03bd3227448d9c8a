// The super mine that an alliance holds.
#pragma once

#include "server/db/super_mine.h"
#include "server/rules/call.h"

namespace server {

/// Null for an alliance without one.
const db::SuperMine* MineOfAlliance(Call& call, int64_t allianceId);
/// The points that those who gather there now have not yet brought to the vault.
int64_t PointsUnderWay(Call& call, int64_t allianceId);

}  // namespace server
