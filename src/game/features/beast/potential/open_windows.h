// The windows that show potentials listen to no rows. Whoever has changed one tells those that are open.
#pragma once

#include <cstdint>

namespace PotentialWindows {

void RefreshSquads();
/// A beast has learned a potential or lost it: its detail window plays the effect, and the squads follow.
void ShowChangeOfBeast();
/// Fills the armory's store anew, with that potential chosen.
void FocusStoreOn(int32_t itemInternalId);

}  // namespace PotentialWindows
