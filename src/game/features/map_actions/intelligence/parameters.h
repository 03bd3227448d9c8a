// What the windows of the intelligence station are opened with.
#pragma once

#include <cstdint>

#include "framework/ui/kit/window_parameter.h"

/// The player's treasure maps; his maps of one kind.
DECLARE_WINDOW(IntelligenceMapListUIMediator, void);
DECLARE_WINDOW(IntelligenceMapGetMoreUIMediator, void);

struct IntelligenceMonsterParameter {
  int32_t itemId = 0;  // a treasure map
  bool showClose = true;
};
DECLARE_WINDOW(IntelligenceMonsterUIMediator, IntelligenceMonsterParameter);

/// The courier's parcel.
struct IntelligenceCollectParameter {
  int32_t itemId = 0;
  int32_t count = 0;
};
DECLARE_WINDOW(IntelligenceCollectUIMediator, IntelligenceCollectParameter);
