// The windows about the war for the throne.
#pragma once

#include "framework/ui/kit/window_parameter.h"

/// Against the monsters.
DECLARE_WINDOW(KingdomWarPVEUIMediator, void);
/// Between players.
DECLARE_WINDOW(KingdomWarPVPUIMediator, void);
