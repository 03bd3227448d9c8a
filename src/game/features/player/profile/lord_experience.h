// LordExperience: how far the player has come on the way to the next level.
#pragma once

#include <cstdint>

struct LordExperience {
  int64_t gained = 0;  // since the present level
  int64_t needed = 0;  // from the present level to the next; 0 at the highest

  static LordExperience OfPlayer();

  bool IsMaxed() const { return needed <= 0; }
  float Share() const { return IsMaxed() ? 1 : static_cast<float>(gained) / static_cast<float>(needed); }
};
