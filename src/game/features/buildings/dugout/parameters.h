// What the dugout's windows are opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"
#include "game/ui/scene/scene_ui_mediator.h"

DECLARE_WINDOW(DugoutHideUIMediator, void);
DECLARE_WINDOW(DugoutRecallUIMediator, void);
DECLARE_WINDOW(DugoutBubbleUIMediator, CityHeadUIMediator::CityHeadUIParameter);
