// Amounts: how much there is, or is asked, of each resource or item, by its id.
#pragma once

#include <cstdint>

#include "base/ordered_map.h"

using Amounts = OrderedMap<int32_t, int64_t>;
