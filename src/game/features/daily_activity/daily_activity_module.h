// DailyActivityModule: points of the daily tasks.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class DailyActivityModule : public BaseModule {
 public:
  /// Today's points of one type of task.
  int32_t GetScore(int32_t type) const;
};
