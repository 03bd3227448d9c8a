// AlliancePackageModule: the gifts that the members of an alliance send each other.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class AlliancePackageModule : public BaseModule {
 public:
  /// Gifts that the player has received.
  int32_t GetRedPoint() const;
  /// Gifts that he can send.
  int32_t GetYellowPoint() const;
};
