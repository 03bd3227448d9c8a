// What the windows of gifts are opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"

DECLARE_WINDOW(LevelGiftUIMediator, void);
