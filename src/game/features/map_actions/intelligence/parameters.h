// What the windows of the intelligence station are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"

struct IntelligenceMonsterParameter {
  int32_t itemId = 0;  // a treasure map
  bool showClose = false;
};
DECLARE_WINDOW(IntelligenceMonsterUIMediator, IntelligenceMonsterParameter);
