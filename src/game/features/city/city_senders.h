// Records that travel with requests, so that only the view that has asked reacts to the answer.
#pragma once

#include <cstdint>

#include "base/ordered_map.h"

struct CollectTroopSender {
  int32_t i_slot = 0;
  OrderedMap<int32_t, int64_t> troops;  // number by troop
};

struct CollectCombinedResourceSender {
  int32_t i_slot = 0;
};

/// A march within the city.
struct CityMarchParameter {
  int32_t ruralSlotGroupID = 0;
  OrderedMap<int32_t, int64_t> troops;
  int32_t beastID = 0;
};
