// What the windows of choice chests are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"

struct ChooseChestParameter {
  int32_t item_id = 0;
};
DECLARE_WINDOW(ChooseChestUIMediator, ChooseChestParameter);
