// ResourceUseOrBuyUIMediator: ways to get more of a resource.
#pragma once

#include <string>

#include "framework/ui/ui_mediator.h"

class ResourceUseOrBuyUIMediator : public UIMediator {
 public:
  class Parameter : public UIParameter {
   public:
    std::string resType;  // text id of the resource
  };
};
