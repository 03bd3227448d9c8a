// What the shops' windows are opened with.
#pragma once

#include <string>

#include "framework/ui/kit/window_parameter.h"

struct CommonStoreParameter {
  std::string shopGroup;
};
DECLARE_WINDOW(CommonStoreMediator, CommonStoreParameter);
