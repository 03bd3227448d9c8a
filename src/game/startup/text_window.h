// TextUIMediator: a long text, such as the terms of service.
#pragma once

#include <string>

#include "framework/ui/kit/window_parameter.h"

struct TextParameter {
  std::string title;  // keys of texts
  std::string content;
};
DECLARE_WINDOW(TextUIMediator, TextParameter);
