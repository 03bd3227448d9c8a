// What the windows of choice chests are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"
#include "game/base/amounts.h"

struct ChooseChestParameter {
  int32_t item_id = 0;
};
DECLARE_WINDOW(ChooseChestUIMediator, ChooseChestParameter);

struct ChooseChestSelectParameter {
  int32_t group_id = 0;
};
DECLARE_WINDOW(ChooseChestSelectUIMediator, ChooseChestSelectParameter);

struct ChooseChestRewardParameter {
  Amounts reward;
  int32_t use_item_id = 0;  // the chest
};
DECLARE_WINDOW(ChooseChestRewardUIMediator, ChooseChestRewardParameter);
