// BeastDungeonModule: how far the player has come in the beast dungeon.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class BeastDungeonModule : public BaseModule {
 public:
  /// Of the current run; without one, the highest that is open.
  int32_t Difficulty() const;
  /// The highest difficulty that is open to the player; 1 before the first run.
  int32_t MaxDifficulty() const;
};
