// WoundedCompensationModule: compensation for soldiers wounded in a war.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class WoundedCompensationModule : public BaseModule {
 public:
  int32_t GetAllTaskScore() const;
  int32_t GetTaskProgress(int64_t uid, int64_t i_type) const;
  /// Whether the reward of a step was taken.
  bool IsActivityClaimed(int32_t step) const;
};
