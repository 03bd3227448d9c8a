// The city's bare ground.
#pragma once

#include "engine/scene/component.h"
#include "framework/core/scene_contracts.h"

/// Marks colliders of the ground: only there does a tap leave a mark.
class CityTerrainMarker : public engine::Component {};

/// A tap on the ground closes an open circle menu.
class CityTerrain : public BrimObject, public IDisplayable, public IInteractiveableReceiver {
 public:
  void Show() override {}
  void Hide() override {}
  void OnClick(engine::SceneObject& go) override;
  void RegisterObject(engine::SceneObject& go) override { _terrain = &go; }

 private:
  Ref<engine::SceneObject> _terrain;
};
