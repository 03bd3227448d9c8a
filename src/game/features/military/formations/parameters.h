// What the windows of saved formations are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"

struct TroopFormationUIParam {
  int32_t troopFomationIndex = 0;
};
DECLARE_WINDOW(TroopFormationUIMediator, TroopFormationUIParam);
DECLARE_WINDOW(TroopFormationGetMoreUIMediator, void);
