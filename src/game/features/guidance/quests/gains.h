// What a claimed quest gives, flying to where it is kept.
#pragma once

#include <cstdint>
#include <vector>

#include "base/ordered_map.h"
#include "data/config/records.h"

struct Gains {
  OrderedMap<int32_t, int64_t> items;
  OrderedMap<int32_t, int64_t> resources;

  void Show() const;
};
