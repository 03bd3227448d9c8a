// Steps and turns.
#include "game/features/dungeon_run/squad/dungeon_locomotion_system.h"

#include "engine/math/slerp.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon_run/squad/base_dungeon_actor.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"

// Moves the owner's avatar towards a place in steps of speed times time, and turns it gradually on
// the way. The caller repeats MoveDelta each frame until it returns true. Position and rotation
// live in the avatar alone; without one, the position reads as the origin and changes are dropped.
bool DungeonLocomotionSystem::MoveDelta(engine::Vector3 targetPos, float delta, float speedRatio) {
  const engine::Vector3 way = targetPos - GetPosition();
  const engine::Vector3 direction = engine::Normalized(way);
  const float step = _speed * delta * speedRatio;
  // The last stretch is shorter than a step, so it snaps to the target instead of overshooting it.
  if (glm::length(way) < step) {
    LookForward(direction);
    SetPosition(targetPos);
    return true;
  }
  SetPosition(GetPosition() + direction * step);
  if (_owner.Avatar()) {
    const engine::Vector3 facing = _owner.Avatar()->Rotation() * engine::forward;
    // At 0.02 seconds a frame the share is 5 * 0.02, a tenth of the remaining turn.
    LookForward(engine::Slerp(facing, direction, _roateSpeed * delta));
  }
  return false;
}

void DungeonLocomotionSystem::LookForward(engine::Vector3 dir) {
  if (_owner.Avatar() && engine::Normalized(dir) != engine::Vector3(0)) {
    _owner.Avatar()->SetRotation(engine::LookRotation(dir));
  }
}

engine::Vector3 DungeonLocomotionSystem::GetPosition() const {
  return _owner.Avatar() ? _owner.Avatar()->Position() : engine::Vector3(0);
}

void DungeonLocomotionSystem::SetPosition(engine::Vector3 position) {
  if (_owner.Avatar()) {
    _owner.Avatar()->SetPosition(position);
  }
}

WorldCoordinate DungeonLocomotionSystem::GetLocation() const {
  const auto& grid = DungeonBattleController::Instance().Grid();
  const engine::Vector3 position = GetPosition();
  return grid ? grid->ConvertCellPositionToCoords(position.x, position.z) : WorldCoordinate();
}
