// What the windows of the forge are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"

struct EquipmentSynthesizeParameter {
  int32_t itemId = 0;   // the material to compose
  int64_t maxNeed = 0;  // how many of it are lacking
};
DECLARE_WINDOW(EquipmentSynthesizeUIMediator, EquipmentSynthesizeParameter);
