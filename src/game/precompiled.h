// What most files of the game include from the floors below, and the kit for windows, compiled once for all
// of them.
#pragma once

#include "base/precompiled.h"

#include "base/delegate.h"
#include "base/json.h"
#include "base/ref.h"
#include "engine/scene/transform.h"
#include "engine/ui/widgets.h"
#include "framework/core/event_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/module_manager.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/ui_manager.h"
#include "game/ui/kit.h"
