// Steps, detours and the actor's cells.
#include "game/features/battle/actors/actor_locomotion.h"

#include <cmath>

#include "game/features/battle/ai/base_ai.h"

// Moves actors step by step and keeps the grid's cells in line with where they stand.
// ActorMoveTargetPos works out a step and passes it to MoveDelta, which goes straight on or slides
// round a beast and then swaps the occupied cells if the cell has changed. What a step has found
// stays in ActorLocomotion, and MovePos reads it before the next step. OnInit takes the first
// cells, so it has to come before any step.
REGISTER_COMPONENT(CharacterController);

void CharacterController::Describe(engine::ComponentDescription<CharacterController>& type) {
  type.Field("capsule", &CharacterController::capsule);
}

void ActorLocomotion::Describe(engine::ComponentDescription<ActorLocomotion>& type) {
  type.Message(ActorEvent::RendererComplete, &ActorLocomotion::RendererComplete);
}

void ActorLocomotion::RendererComplete() {
  if (auto* models = Object().GetInChildren<CharacterController>()) {
    Object().Add<CharacterController>().capsule = models->capsule;
    models->SetEnabled(false);
  }
}

// Ground heroes lock their cells at the level that GoRoundBeasts asks the grid for.
int32_t ActorLocomotion::GetLockLevel() const {
  return actor().Data->actorType == ActorType::groundHero ? GridSystem::LockLevel_Beast
                                                          : GridSystem::LockLevel_Move;
}

template <class Visit>
void ActorLocomotion::ForFootprint(Visit visit) const {
  // A radius of 2.5 cells gives a reach of 2, a square of 5 by 5 cells; a small actor has a reach
  // of 0 and covers just its own.
  const int32_t reach =
      MultipleGrid ? static_cast<int32_t>(std::ceil(actor().Data->radius / GridSystem::CellSize)) - 1 : 0;
  for (int32_t x = -reach; x <= reach; ++x) {
    for (int32_t y = -reach; y <= reach; ++y) {
      visit(_currentCoord + AICoordinate{x, y});
    }
  }
}

void ActorLocomotion::OnInit() {
  // Has to be set before StandOn, whose footprint depends on it.
  MultipleGrid = actor().Data->radius > GridSystem::CellSize;
  StandOn(Scene().GetGrid()->GetCoordinate(Place().Position()));
}

void ActorLocomotion::StandOn(AICoordinate cell) {
  _currentCoord = cell;
  ForFootprint([this](AICoordinate covered) {
    Scene().GetGrid()->SetCurrentCoord(covered, actor().baseAI(), GetLockLevel());
  });
}

bool ActorLocomotion::MoveDelta(engine::Vector3 delta) {
  GridSystem& grid = *Scene().GetGrid();
  const engine::Vector3 step = engine::Flat(delta);
  const engine::Vector3 from = Place().Position();
  const AICoordinate cell = grid.GetCoordinate(from);  // so the grid trails the actor by one step
  _needAvoid = false;
  _needUpdateForward = CircleCheck && GoRoundBeasts(cell, step);
  // A deflected actor has been moved by GoRound already; adding the step here would move it twice.
  if (!_needUpdateForward) {
    actor().SetPosition(from + step);
  }
  if (cell != _currentCoord) {
    // The old cells are given up first: the footprint is laid around _currentCoord, which StandOn
    // overwrites, and the two squares may overlap.
    ForFootprint([&](AICoordinate covered) { grid.ResetCurrentCoord(covered, actor().baseAI()); });
    StandOn(cell);
  }
  return _needUpdateForward;
}

bool ActorLocomotion::GoRoundBeasts(AICoordinate cell, engine::Vector3 delta) {
  // Looks at the three neighbours in the quadrant of the step. No movement on an axis counts as
  // negative: a step along +x checks (0,-1), (1,-1) and (1,0).
  const int32_t x = delta.x > 0 ? 1 : -1;
  const int32_t y = delta.z > 0 ? 1 : -1;
  static std::vector<BaseAI*> resultCache;
  resultCache.clear();
  Scene().GetGrid()->GetActors(cell + AICoordinate{0, y}, cell + AICoordinate{x, y},
                               cell + AICoordinate{x, 0}, resultCache, GridSystem::LockLevel_Beast);
  bool isDeflected = false;
  for (const BaseAI* beast : resultCache) {
    // A beast can find itself here, since its own footprint may reach into the neighbouring cells.
    isDeflected |= &beast->actor() != &actor() && GoRound(beast->actor(), delta);
  }
  return isDeflected;
}

// Slides the actor along the tangent of a beast whose circle it touches, on the side to which the
// step leans. With the beast towards +x and a step of (0.1, 0, 0.02), the tangent is +z and the
// actor moves about 0.102 that way.
bool ActorLocomotion::GoRound(const BaseActor& beast, engine::Vector3 delta) {
  const engine::Vector3 position = actor().Position();
  const engine::Vector3 way = engine::Flat(beast.Position() - position);
  const float touching = actor().Data->radius + beast.Data->radius;
  if (engine::SqrLength(way) >= touching * touching) {
    return false;
  }
  engine::Vector3 tangent = engine::Normalized({-way.z, 0, way.x});
  const float along = glm::dot(delta, tangent);
  if (along < 0) {
    tangent = -tangent;
  }
  // Too little of the step runs along the tangent, so a point one unit along it is left for
  // MovePos to walk to first.
  if (along < 0.01f) {
    _needAvoid = true;
    _avoidPosition = position + tangent;
  }
  actor().SetPosition(position + tangent * glm::length(delta));
  return true;
}

void ActorMoveTargetPos::Enter() {
  const ActorData& row = *baseActor().Data;
  Play("action_run");
  speed = row.moveSpeed;
  baseActor().AnimSpeed = row.baseSpeed > 0 ? row.moveSpeed / row.baseSpeed : 1;
  // Takes a first step at once, so speed must be set by now.
  ReEnter();
}

void ActorMoveTargetPos::ReEnter() {
  _passTime = 0;
  targetPos = TargetPosition();
  // Comes before MovePos, which steps along the actor's forward direction and not straight at the
  // target.
  FaceTarget();
  _isFinished = engine::SqrLength(engine::Flat(targetPos - baseActor().Position())) <= MoveToThreshHoldSqr ||
                MovePos(targetPos);
}

void ActorMoveTargetPos::Tick(float delta) {
  _passTime += delta;
  if (MovePos(targetPos) || _passTime > LongestWalk) {
    _isFinished = true;
  }
}

// Heads for the detour point while there is one, otherwise for pos. Within 0.1 units it counts as
// there without a step.
bool ActorMoveTargetPos::MovePos(engine::Vector3 pos) {
  BaseActor& actor = baseActor();
  if (locomotion->NeedAvoid()) {
    _isAvoiding = true;
    _avoidPosition = locomotion->AvoidPosition();
  }
  const float step = speed * actor.InScene->DeltaTime();
  const engine::Vector3 way = (_isAvoiding ? _avoidPosition : pos) - actor.Position();
  if (const float squared = engine::SqrLength(way); squared >= MoveToThreshHoldSqr) {
    if (squared > step * step) {
      // After a deflection the old direction no longer leads to the goal. This also turns the
      // actor to a new detour point, as one is set only in a deflected step.
      if (locomotion->NeedUpdateForward()) {
        actor.SetForward(engine::Normalized(way));
      }
      locomotion->MoveDelta(actor.Forward() * step);
      return false;
    }
    locomotion->MoveDelta(way);
  }
  // Reaching the detour point only ends the detour: the actor turns back to the real target and
  // goes on walking.
  if (!std::exchange(_isAvoiding, false)) {
    return true;
  }
  actor.SetForward(engine::Normalized(pos - actor.Position()));
  return false;
}
