// What the windows of resources are opened with.
#pragma once

#include <string>

#include "framework/ui/kit/window_parameter.h"

/// The ways to get more of a resource.
struct ResourceUseOrBuyParameter {
  std::string resType;  // text id of the resource: "resource_gold"
};
DECLARE_WINDOW(ResourceUseOrBuyUIMediator, ResourceUseOrBuyParameter);
