// BuildingsModule: commands and questions about the buildings of the city.
#pragma once

#include <cstdint>

#include "framework/core/module_manager.h"

class BuildingsModule : public BaseModule {
 public:
  /// Whether a building of that type has that level; one that is being turned into the type doesn't count.
  bool AnyBuildingsReachedLevel(int32_t buildingType, int32_t level) const;
};
