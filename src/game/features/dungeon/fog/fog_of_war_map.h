// What the field of view needs to know of a map.
#pragma once

#include "util/coordinate.h"

class IFogOfWarMap {
 public:
  virtual ~IFogOfWarMap() = default;
  /// Blocks sight, or lies outside the map.
  virtual bool IsBlindSpot(WorldCoordinate spot) const = 0;
  virtual int32_t GetWidth() const = 0;
  virtual int32_t GetHeight() const = 0;
};
