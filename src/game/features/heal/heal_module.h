// HealModule: hospitals and recycling centres.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class HealModule : public BaseModule {
 public:
  /// The running job of a kind of hospital; 0 without one.
  int64_t GetHealingJob(int32_t i_building_type) const;
};
