// AllianceHospitalModule: the hospital that an alliance builds on the map.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class AllianceHospitalModule : public BaseModule {
 public:
  /// Takes the hospital at a place of the map back.
  void Demolish(int32_t mapX, int32_t mapY);
};
