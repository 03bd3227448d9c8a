// HeadquaterModule: the kingdom's headquarters.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class HeadquaterModule : public BaseModule {
 public:
  /// Which picture of a kingdom flag this client shows; from the login answer.
  int32_t kingdomWarFlagGroup = 0;
};
