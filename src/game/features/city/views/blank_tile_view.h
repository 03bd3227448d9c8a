// BlankTileView: an empty slot, which offers to build something.
#pragma once

#include "game/features/city/views/city_tile_view.h"

class BlankTileView : public CityTileView {
 public:
  void OnClick(engine::SceneObject& go) override;

 protected:
  engine::Vector3 GetPosition() const override;
  std::string GetTilePrafab() const override;
  std::string GetDefaultTilePrefab() const override { return GetTilePrafab(); }
  engine::Transform* GetTileParent() const override;
};
