// What a module tells the map about the shield over its kind of building.
#pragma once

#include <string>

#include "engine/math/vector.h"

class MapTile;

class IMapTileAssetPeaceShieldHandler {
 public:
  virtual ~IMapTileAssetPeaceShieldHandler() = default;
  virtual bool CanShow(const MapTile& tile) const = 0;
  virtual std::string GetPath() const = 0;
  virtual float GetScale() const = 0;
  /// From the tile's position.
  virtual engine::Vector3 GetOffset() const = 0;
};
