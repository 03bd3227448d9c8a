// HeroModule: the player's heroes.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class HeroModule : public BaseModule {
 public:
  /// What the player has to spend on heroes.
  int64_t Exp() const;
};
