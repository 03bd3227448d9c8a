// DungeonCruiseUnit: one beast of the squad, walking through the maze.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "engine/math/vector.h"
#include "engine/scene/routine.h"
#include "game/features/dungeon/exploration/path_finder.h"

class DungeonAvatar;

class DungeonCruiseUnit : public Managed, public virtual IObject {
 public:
  enum class AvatarState { Idle = 0, Run = 1, Skill = 2 };
  static constexpr float RotateSpeed = 5;
  static constexpr float MoveSpeed = 20;    // units of the scene in a second; a cell has 10
  static constexpr float SkillSeconds = 2;  // that an exploration skill takes

  /// Called a frame after the unit has stopped, whatever for.
  Delegate<void()> OnMoveStopped;

  void Initialize(Ref<DungeonAvatar> avatar, std::shared_ptr<DungeonGrid> grid, int32_t i_beast);
  int32_t GetBeastId() const { return i_beast; }
  DungeonAvatar* Avatar() const { return _heroAvatar.Get(); }
  const DungeonCellSet& DebugInfo() const { return _debugInfo; }
  AvatarState State() const { return _avatarState; }

  engine::Vector3 Position() const;
  void SetPosition(engine::Vector3 position);
  WorldCoordinate Location() const;
  engine::Vector3 MoveDirection() const { return _targetDirection; }
  void SetMoveDirection(engine::Vector3 direction) { _targetDirection = engine::Normalized(direction); }

  /// Walks there, or stops when there is no way.
  void Move2Pos(engine::Vector3 targetPosition);
  /// The same in the next frame, so that the units of a squad don't all search their ways in one.
  void DelayMove2Pos(engine::Vector3 position);
  void StopMove();
  void StopCoroutine();
  /// Turns to a place and plays the beast's exploration skill. Whatever ends it raises DungeonSkillEndEvent.
  void PlaySkill(engine::Vector3 targetPos);
  void FinishSkill();
  void ForceLookAt(engine::Vector3 targetPos);
  void Change2State(AvatarState state);
  /// The name of the exploration skill's animation record.
  std::string GetActionJson() const;

  void OnTick(float delta);
  void Release() override { StopCoroutine(); }
  void DrawPaths() const;

 private:
  void UpdateMovement(float dt);
  void UpdateTroopDirection();

  std::vector<engine::Vector3> _wayPoints;
  size_t _currentTargetIndex = 0;
  engine::Vector3 _targetDirection{0};
  engine::Vector3 _currentDirection{0};
  std::shared_ptr<DungeonGrid> _grid;
  Ref<DungeonAvatar> _heroAvatar;
  int32_t i_beast = 0;
  AvatarState _avatarState = AvatarState::Idle;
  engine::RoutineId _coroutine = 0;
  DungeonCellSet _debugInfo;
  float _skillTimer = 0;
};
