// What the shops' windows are opened with.
#pragma once

#include <string>

#include "framework/ui/kit/window_parameter.h"

struct CommonStoreParameter {
  std::string shopGroup;
};
DECLARE_WINDOW(CommonStoreMediator, CommonStoreParameter);

struct QuickUseParameter {
  std::string resType;  // the Para1 of the items to list
  bool isEmptyShowGoToStore = false;
};
DECLARE_WINDOW(QuickUseUIMediator, QuickUseParameter);
