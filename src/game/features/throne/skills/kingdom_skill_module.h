// KingdomSkillModule: skills that the king casts.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class KingdomSkillModule : public BaseModule {
 public:
  /// How often a skill was cast in a kingdom today.
  int32_t GetTodayUseTime(int64_t kid, int32_t skillId) const;
};
