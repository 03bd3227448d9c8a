// IntelligenceModule: the intelligence station and its treasure maps.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class IntelligenceModule : public BaseModule {
 public:
  static constexpr int32_t TIMES_FOR_ONE_DAY = 10;  // treasure-map digs
};
