// Walks along way-points, and plays what the beast does.
#include "game/features/dungeon/exploration/dungeon_cruise_unit.h"

#include "data/config/beast.h"
#include "engine/math/slerp.h"
#include "engine/time.h"
#include "framework/core/event_manager.h"
#include "game/base/dungeon_events.h"
#include "game/features/battle/scene/debug_draw.h"
#include "game/features/dungeon/exploration/dungeon_avatar.h"
#include "game/features/dungeon/maze/dungeon_grid.h"
#include "game/features/dungeon_run/actions/dungeon_action_loader.h"
#include "util/scene/delayed_actions.h"

using engine::Vector3;

// Walks one beast along the way-points that the path finder returns, and picks the animation for
// its state. Move2Pos fills the way and switches to Run, OnTick then advances the position or
// counts out a skill, and StopMove empties the way and goes back to Idle. Changes of _avatarState
// go through Change2State, so the animation and DungeonSkillEndEvent keep step with it. Initialize
// has to come first, since Location and Move2Pos use _grid without a check.
void DungeonCruiseUnit::Initialize(Ref<DungeonAvatar> avatar, std::shared_ptr<DungeonGrid> grid,
                                   int32_t beast) {
  _heroAvatar = avatar;
  _grid = std::move(grid);
  i_beast = beast;
}

Vector3 DungeonCruiseUnit::Position() const {
  return _heroAvatar ? _heroAvatar->Position() : Vector3(0);
}

void DungeonCruiseUnit::SetPosition(Vector3 position) {
  if (_heroAvatar) {
    _heroAvatar->SetPosition(position);
  }
}

WorldCoordinate DungeonCruiseUnit::Location() const {
  const Vector3 position = Position();
  return _grid->ConvertCellPositionToCoords(position.x, position.z);
}

void DungeonCruiseUnit::Move2Pos(Vector3 targetPosition) {
  auto way = BeastDungeonPathUtils::GetWaypoints(*_grid, Position(), targetPosition, &_debugInfo);
  // Index 0 is the start and walking begins towards index 1, so a way with a single point has no
  // leg to walk.
  if (!way || way->size() < 2) {
    StopMove();
    return;
  }
  _wayPoints = std::move(*way);
  _currentTargetIndex = 1;
  SetPosition(_wayPoints[0]);
  SetMoveDirection(_wayPoints[1] - _wayPoints[0]);
  Change2State(AvatarState::Run);
}

void DungeonCruiseUnit::DelayMove2Pos(Vector3 position) {
  StopCoroutine();
  _coroutine = Utils::ExecuteNextFrame(Delegate<void()>::While(this, [this, position] {
    // The routine is already running here. Its id is forgotten first, so that a StopMove inside
    // Move2Pos doesn't try to stop it.
    _coroutine = 0;
    Move2Pos(position);
  }));
}

void DungeonCruiseUnit::StopCoroutine() {
  Utils::StopCoroutine(std::exchange(_coroutine, 0));
}

void DungeonCruiseUnit::StopMove() {
  _wayPoints.clear();
  Change2State(AvatarState::Idle);
  StopCoroutine();
  // This call isn't kept in _coroutine, so StopCoroutine doesn't take it back. PlaySkill stops the
  // unit too, so the notice can arrive while the skill is playing.
  Utils::ExecuteNextFrame(Delegate<void()>::While(this, [this] { OnMoveStopped(); }));
}

void DungeonCruiseUnit::PlaySkill(Vector3 targetPos) {
  // Passing through Idle ends a skill that is still playing, with its event. The change to Skill
  // below is then a real one and starts the animation anew.
  StopMove();
  ForceLookAt(targetPos);
  Change2State(AvatarState::Skill);
  _skillTimer = 0;
}

void DungeonCruiseUnit::FinishSkill() {
  Change2State(AvatarState::Idle);
}

void DungeonCruiseUnit::ForceLookAt(Vector3 targetPos) {
  if (engine::SqrLength(targetPos - Position()) == 0) {
    return;
  }
  _currentDirection = targetPos - Position();
  if (_heroAvatar) {
    _heroAvatar->SetRotation(engine::LookRotation(_currentDirection));
  }
}

void DungeonCruiseUnit::Change2State(AvatarState state) {
  if (_avatarState == state) {
    return;
  }
  // The new state is stored before the event goes out, so a listener that asks for State() already
  // sees it.
  const bool wasSkill = std::exchange(_avatarState, state) == AvatarState::Skill;
  if (_heroAvatar) {
    DungeonActionLoader& loader = DungeonActionLoader::Instance();
    _heroAvatar->SetSkill(state == AvatarState::Skill ? loader.LoadGameSkill(GetActionJson())
                          : state == AvatarState::Run ? loader.GetRun()
                                                      : loader.GetIdle(),
                          true, this);
  }
  if (wasSkill) {  // also when an order of the player has cut it short
    RaiseEvent(DungeonSkillEndEvent(i_beast));
  }
}

std::string DungeonCruiseUnit::GetActionJson() const {
  const auto* row = ConfigRefer::BeastConfig().Find(i_beast);
  return row ? row->Id + "_skill3" : "";
}

void DungeonCruiseUnit::OnTick(float delta) {
  if (_avatarState == AvatarState::Run) {
    UpdateMovement(delta);
  } else if (_avatarState == AvatarState::Skill) {
    _skillTimer += delta;
    if (_skillTimer > SkillSeconds) {
      FinishSkill();
    }
  }
}

void DungeonCruiseUnit::UpdateMovement(float dt) {
  if (!_heroAvatar || _wayPoints.empty()) {
    _wayPoints.clear();
    Change2State(AvatarState::Idle);
    return;
  }
  if (dt <= 0) {
    return;  // without a step the way-point would count as passed
  }
  const Vector3 position = Position();
  Vector3 next = position + _targetDirection * (dt * MoveSpeed);
  const Vector3 target = _wayPoints[_currentTargetIndex];
  const float beyond = glm::length(next - target);
  // With dt 0.05 a step is 1 long. From 0.4 before the way-point it ends 0.6 behind it; 0.6 >= 0.4
  // counts as passed, and 0.6 goes into the next leg. From 0.8 before it the step ends 0.2 behind,
  // which counts as passed only in the next tick.
  if (beyond >= glm::length(position - target)) {
    // The way-point is passed, and so are legs without length. What is left of the step goes into the next
    // leg.
    next = target;
    // Two equal way-points give a zero direction, which adds nothing to next, so the loop goes on
    // to the first leg that has a length.
    do {
      if (++_currentTargetIndex >= _wayPoints.size()) {
        StopMove();
        return;
      }
      SetMoveDirection(_wayPoints[_currentTargetIndex] - _wayPoints[_currentTargetIndex - 1]);
      next += _targetDirection * beyond;
    } while (_targetDirection == Vector3(0));
  }
  SetPosition(next);
  UpdateTroopDirection();
}

void DungeonCruiseUnit::UpdateTroopDirection() {
  // The facing only approaches the walking direction: a frame of 0.02 s turns it by a tenth of
  // what is left.
  _currentDirection = engine::Slerp(_currentDirection, _targetDirection, engine::Time::Delta() * RotateSpeed);
  if (engine::SqrLength(_currentDirection) > 0) {
    _heroAvatar->SetRotation(engine::LookRotation(_currentDirection));
  }
}

void DungeonCruiseUnit::DrawPaths() const {
  const engine::Color color = DebugDraw::GetColor();
  DebugDraw::SetColor({1, 0, 1, 1});
  for (size_t i = 1; i < _wayPoints.size(); ++i) DebugDraw::DrawLine(_wayPoints[i - 1], _wayPoints[i]);
  DebugDraw::SetColor(color);
}
