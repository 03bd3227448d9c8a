// KingdomData: a kingdom while it is in view, with its ground.
#pragma once

#include "engine/scene/scene_object.h"
#include "game/features/kingdom/map_utils.h"

class GridMapSystem;

class KingdomData {
 public:
  KingdomData(const WorldCoordinate& kingdomCoords, const GridMapSystem& gridMap);
  KingdomData(const KingdomData&) = delete;

  void Show();
  void Hide();

  int32_t KingdomID() const;
  engine::Vector3 OriginWorldPosition() const { return GetKingdomBounds().min; }
  AABB GetKingdomBounds() const;

  uint32_t seenInStep = 0;  // the last step of the grid map in which the camera saw it

 private:
  Ref<engine::SceneObject> _ground;
  const GridMapSystem& _gridMap;
  WorldCoordinate _kingdomCoords;
};
