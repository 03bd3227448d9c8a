// Everything that a feature's windows and modules are written with; docs/windows.md is the guide.
#pragma once

#include "engine/ui/widgets.h"
#include "framework/core/listeners.h"
#include "framework/core/server_time.h"
#include "framework/service/send_request.h"
#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/tab_pages.h"
#include "framework/ui/kit/window.h"
#include "framework/ui/table_view.h"
#include "framework/ui/window_description.h"
#include "game/ui/amount_format.h"
#include "game/ui/costs/price_tag.h"
#include "game/ui/messages.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/widget_state.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
