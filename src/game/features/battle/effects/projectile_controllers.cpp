// Moves projectiles, and reports their hits.
#include "game/features/battle/effects/projectile_controllers.h"

#include <cmath>

#include "game/features/battle/ai/base_ai.h"
#include "game/features/battle/scene/troop.h"

namespace {

/// A skill with a greater range than this hits every enemy.
constexpr int32_t WholeFieldRange = 1000;

}  // namespace

std::unique_ptr<BaseProjectileController> BaseProjectileController::For(ProjectileData::FlyMode mode) {
  switch (mode) {
    case ProjectileData::FlyMode::Parabola:
      return std::make_unique<ParabolaController>();
    case ProjectileData::FlyMode::Line:
      return std::make_unique<LineFlyController>();
    case ProjectileData::FlyMode::AutoPlane:
      return std::make_unique<AutoPlaneController>();
  }
  // Reached when the table holds a number that is none of the modes, so the caller must be ready
  // for null.
  return nullptr;
}

void BaseProjectileController::InitController(BaseActor& owner, const ProjectileData& row,
                                              engine::Transform& place, engine::Vector3 target) {
  // All that a hit needs is taken from the owner now, so the projectile can still strike after its
  // owner has gone. Init comes last, because it reads the row, the place and the target.
  InScene = owner.InScene;
  camp = owner.baseAI().Camp();
  skillData = owner.CurrentSkill();
  actorData = owner.Data;
  projData = &row;
  projectile = &place;
  _target = target;
  Init();
}

void BaseProjectileController::AttackTarget() {
  // With a range above 1000, each troop of another camp is attacked wherever the projectile comes
  // down. Otherwise only the area around the target's grid cell is struck.
  if (skillData->attackRange > WholeFieldRange) {
    for (const Ref<Troop>& troop : InScene->GetAllTroops()) {
      if (troop->Camp() != camp) {
        troop->AttackAllMember(projectile->Position(), *skillData, *actorData);
      }
    }
  } else if (const GridSystem* grid = InScene->GetGrid()) {
    // The cell is that of the target aimed at and not of the projectile, which may stop slightly
    // short of it.
    BaseAI::StrikeArea(*grid, grid->GetCoordinate(_target), &GridSystem::GridInfo::allCurrentActor, camp,
                       *skillData, *actorData);
  }
}

void BaseProjectileController::Aim(float seconds, float speed) {
  const engine::Vector3 way = engine::Flat(WayLeft());
  const float distance = glm::length(way);
  horizentalDir = engine::Normalized(way);
  flySpeed = seconds > 0 ? distance / seconds : speed;
  flyTime = seconds > 0 ? seconds : speed > 0 ? distance / speed : 0;
}

void BaseProjectileController::Fly(float delta) {
  const engine::Vector3 step = (horizentalDir * flySpeed + engine::up * verticalSpeed) * delta;
  projectile->SetPosition(projectile->Position() + step);
  // The projectile faces along its step, so an arrow tips over as its vertical speed changes.
  projectile->SetRotation(engine::LookRotation(step));
}

bool BaseProjectileController::FlyOrHit(float delta, float gravity) {
  flyTime -= delta;
  // Time decides the arrival, not distance. The hit takes the place of the last move, so the
  // projectile stops short by at most one frame's flight.
  if (flyTime <= 0) {
    AttackTarget();
    return true;
  }
  verticalSpeed += gravity * delta;
  Fly(delta);
  return false;
}

void ParabolaController::Init() {
  constexpr float NegligibleHeight = 2;
  Aim(projData->flyTime, projData->flySpeed);
  const float height = WayLeft().y;
  // The first part cancels out under gravity: for 2 seconds it is 9.8 upwards, which has become
  // -9.8 at the end, back at the starting height. A height difference above 2 adds the speed that
  // covers it, so 10 units up in 2 seconds add 5. Smaller differences are ignored.
  verticalSpeed = -G / 2 * flyTime + (std::abs(height) > NegligibleHeight ? SpeedToClimb(height) : 0);
}

void LineFlyController::Init() {
  // The speed grows with the projectile's scale: 30 at scale 2 becomes 60. It counts only when the
  // row gives no time above 0.
  Aim(projData->flyTime, projData->flySpeed * projectile->LocalScale().x);
  verticalSpeed = SpeedToClimb(WayLeft().y);
  if (projData->flyTime == 0) {
    NLogger::Warn("projectile id {0} set wrong param,when use flymode 1,fly time can not set to 0",
                  projData->name);
  }
}

void AutoPlaneController::Init() {
  horizentalDir = engine::Normalized(engine::Flat(WayLeft()));
  flyTime = RiseTime;
  flySpeed = RiseForward / RiseTime;
  // With riseGrivaty at 2 * (15 - 10) / 1 = 10, a start speed of 10 climbs about 10 + 5 = 15 units
  // in the one second of the rise.
  verticalSpeed = RiseStartSpeed;
}

bool AutoPlaneController::Update(float delta) {
  switch (flyingState) {
    case FlyState::rise:
      Rise(delta);
      return false;
    case FlyState::levitate:
      Levitate(delta);
      return false;
    case FlyState::gogogo:
      break;
  }
  return FlyOrHit(delta, 0);
}

void AutoPlaneController::Rise(float delta) {
  flyTime -= delta;
  if (flyTime <= 0) {
    flyingState = FlyState::levitate;
    flyTime = LevitateTime;
    return;
  }
  verticalSpeed += riseGrivaty * delta;
  Fly(delta);
}

void AutoPlaneController::Levitate(float delta) {
  flyTime -= delta;
  if (flyTime < 0) {
    flyingState = FlyState::gogogo;
    // The course is set from where the plane hovers now, as the rise has carried it forward and
    // up. Aim must come before SpeedToClimb, which divides by the flyTime that Aim sets.
    Aim(0, projData->flySpeed);
    verticalSpeed = SpeedToClimb(WayLeft().y);
    return;
  }
  levitatingSpeed += speedChange * delta * 3;
  // The swing turns round near -1 and 1. It starts downwards at 3 per second, so in the one second
  // of hovering it goes from 0 to about -1 and then up to about 1.
  if (std::abs(levitatingSpeed) >= 1) {
    speedChange = levitatingSpeed > 0 ? -1 : 1;
  }
  SetPlaneOffset(engine::up * (0.5f * levitatingSpeed));
}
