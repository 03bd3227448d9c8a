// DungeonLocomotionSystem: walks and turns a fighter's model.
#pragma once

#include "engine/math/vector.h"
#include "util/coordinate.h"

class BaseDungeonActor;

class DungeonLocomotionSystem {
 public:
  explicit DungeonLocomotionSystem(BaseDungeonActor& owner) : _owner(owner) {}

  BaseDungeonActor& Owner() const { return _owner; }
  /// One step towards a place. True when it is reached.
  bool MoveDelta(engine::Vector3 targetPos, float delta, float speedRatio);
  /// A direction without length turns nothing.
  void LookForward(engine::Vector3 dir);
  void LookAt(const DungeonLocomotionSystem& other) { LookForward(other.GetPosition() - GetPosition()); }
  engine::Vector3 GetPosition() const;
  void SetPosition(engine::Vector3 position);
  /// The cell of the maze that it stands on.
  WorldCoordinate GetLocation() const;

 private:
  BaseDungeonActor& _owner;
  float _speed = 10;      // units a second
  float _roateSpeed = 5;  // the share of a turn that is done in a second
};
