// BeastModule: the player's beasts and what they grow on.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class BeastModule : public BaseModule {
 public:
  /// The last level of the beasts whose popup the player has seen.
  int32_t LastNotifyLevel = 0;

  /// The job that brings the player's first beast; 0 without one.
  int64_t GetFirstBeastJobId() const;
  int64_t GetGeneCount() const;
  int64_t GetMilitaryExp() const;
  bool ReachedMaxConfigLevel() const;
};
