// BeastStudyModule: the study of the beasts' potentials.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class BeastStudyModule : public BaseModule {
 public:
  /// What the player has to spend on studies.
  int64_t ExpOwn() const;
};
