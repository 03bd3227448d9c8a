// What the windows of the expedition are opened with.
#pragma once

#include <cstdint>

#include "base/json.h"
#include "framework/ui/kit/window_parameter.h"

/// The report of a battle of the expedition, or of the one that the tutorial shows.
struct PveCityBattleResultParameter {
  int64_t battleTime = 0;
  bool isWin = false;
  bool isAnimationPVE = false;   // the tutorial's
  int32_t battleInternalId = 0;  // the level; ignored for a special one
  int32_t specaialId = 0;        // the special level, or 0
  Json token;                    // the report's sections
};
DECLARE_WINDOW(PveCityBattleResultUIMediator, PveCityBattleResultParameter);
