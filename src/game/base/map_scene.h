// IMapScene: what a scene with a map tells of its places.
#pragma once

#include "engine/math/vector.h"
#include "util/coordinate.h"

class IMapScene {
 public:
  virtual ~IMapScene() = default;
  /// The place to look at for a tile: one whole tile beyond its corner.
  virtual engine::Vector3 ViewPointOf(const Coordinate& location) const = 0;
  virtual bool IsVisibleBlocksLoaded() const = 0;
};
