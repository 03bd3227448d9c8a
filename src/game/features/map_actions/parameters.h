// What the windows about places on the map are opened with.
#pragma once

#include "framework/ui/kit/window_parameter.h"

struct BookmarkEditParameter {
  int64_t kid = 0;
  int32_t map_x = 0;
  int32_t map_y = 0;
};
DECLARE_WINDOW(BookmarkEditUIMediator, BookmarkEditParameter);

DECLARE_WINDOW(BookmarkUIMediator, void);
DECLARE_WINDOW(KingdomSearchCoordinateUIMediator, void);
