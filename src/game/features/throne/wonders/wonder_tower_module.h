// WonderTowerModule: the towers around each kingdom's throne.
#pragma once

#include "framework/core/module_manager.h"
#include "game/features/kingdom/tiles/peace_shield_handler.h"

class WonderTowerModule : public BaseModule, public IMapTileAssetPeaceShieldHandler {
 public:
  // The shield on the map, while the tower is protected.
  bool CanShow(const MapTile& tile) const override;
  std::string GetPath() const override { return "vfx_scene_citybuff_1"; }
  float GetScale() const override { return 1; }
  engine::Vector3 GetOffset() const override { return {0, -2.66f, 0}; }
};
