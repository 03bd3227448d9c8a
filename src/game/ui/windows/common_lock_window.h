// CommonLockUIMediator: tells how a limit of a feature can be raised, and leads to whatever is still missing.
#pragma once

#include <string>

#include "framework/ui/kit/window_parameter.h"

struct CommonLockParameter {
  std::string FunctionGroup;  // a name of CommonLockConstant
};
DECLARE_WINDOW(CommonLockUIMediator, CommonLockParameter);
