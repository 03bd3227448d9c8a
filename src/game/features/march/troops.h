// Troops: how many of each kind a march takes.
#pragma once

#include <cstdint>

#include "base/json.h"
#include "base/ordered_map.h"

using Troops = OrderedMap<int32_t, int64_t>;  // by the rows of unit_stats

/// As requests carry them.
inline Json TroopsToJson(const Troops& troops) {
  Json json = Json::Object();
  for (const auto& [unit, count] : troops) {
    json.Set(std::to_string(unit), count);
  }
  return json;
}
