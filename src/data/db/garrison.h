// The marches that stand in a building on the kingdom map.
#pragma once

#include <cstdint>

#include "base/ordered_map.h"

/// March ids by the id of their owner.
using MarchesByUid = OrderedMap<int64_t, int64_t>;

/// The soldiers of those marches that the client knows.
int64_t CountGarrisonTroops(const MarchesByUid& garrison);
