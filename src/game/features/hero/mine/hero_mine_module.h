// HeroMineModule: the mines in which heroes work.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class HeroMineModule : public BaseModule {
 public:
  /// What the mines have brought so far, with what lies in them uncollected.
  int64_t GetCurrentBeastMineRes() const;
};
