// What the tip of an item in the dungeon's backpack shows.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/config/records.h"

struct BeastDungeonBackpackTipData {
  int64_t key = 0;  // the entry in the backpack; 0 for an item that is worn
  int32_t id = 0;
  std::string name;
  std::string desc;
  std::string type;
  std::vector<Benefit> benefits;
};
