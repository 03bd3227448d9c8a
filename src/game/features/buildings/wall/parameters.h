// What the wall's windows are opened with.
#pragma once

#include "game/features/city/window_parameters.h"

DECLARE_WINDOW(WallDefenseUIMediator, WallDefenseParameter);
DECLARE_WINDOW(WallSelectBeastUIMediator, void);
