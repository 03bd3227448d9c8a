// AlliancePortalModule: the portal that an alliance builds on the map.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class AlliancePortalModule : public BaseModule {
 public:
  /// Takes the portal at a place of the map back.
  void SendTakeBackAllianceBuild(int64_t map_x, int64_t map_y);
};
