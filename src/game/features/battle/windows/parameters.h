// What the windows of a replay are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"

DECLARE_WINDOW(BattleReplayMediator, void);

struct BattleEndParameter {
  bool isAttackerWin = false;
  // Each side's dead.
  int64_t attackerKilled = 0;
  int64_t defenderKilled = 0;
};
DECLARE_WINDOW(BattleEndMediator, BattleEndParameter);
