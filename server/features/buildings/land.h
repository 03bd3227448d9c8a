// The city's areas, and buildings that stand locked from the start.
#pragma once

#include "server/rules/call.h"

namespace server {

bool IsAreaOpen(Call& call, int64_t areaId);
void OpenArea(Call& call, int64_t areaId);
/// How many are open beside those that every city begins with.
int64_t ReclaimedAreas(Call& call);

/// The level of the stronghold that unlocks the building in a slot; 0 when it is never locked.
int64_t UnlockLevelOf(int64_t slot);

}  // namespace server
