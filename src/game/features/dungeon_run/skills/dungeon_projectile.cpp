// Moves the fight's projectiles.
#include "game/features/dungeon_run/skills/dungeon_projectile.h"

#include "engine/math/slerp.h"
#include "engine/render/line_renderer.h"
#include "engine/time.h"

// Flies projectiles at their targets and reports their hits to the skill. The system lists a new
// projectile and loads it; once the model is there, OnLoad picks the point to aim at and calls
// StartFly. Each tick of the system reports hits, then drops what is done, then moves the rest, so
// a hit reached while moving is reported one tick later. The flag isHit links these steps:
// straight and rising shots set it on arrival, a laser as soon as it starts.
BaseDungeonProjectile::BaseDungeonProjectile(std::shared_ptr<BaseSquadSkill> skill, DungeonActorPtr target,
                                             LocalDungeonTargetData config)
    : skill(std::move(skill)),
      target(std::move(target)),
      config(std::move(config)),
      v(this->config.velocity),
      a(this->config.acceleration),
      _shooter(this->skill->Owner()) {}

void BaseDungeonProjectile::Load() {
  _helper.CreateGameObject(config.prefab, [this](engine::SceneObject* go) { OnLoad(go); });
}

void BaseDungeonProjectile::OnLoad(engine::SceneObject* go) {
  // Kept before the check, so that Release can destroy the model even if the target has no avatar.
  // A model without an end point also counts as lost, which gets the projectile removed.
  _projectileGo = go;
  if (go == nullptr || !target->Avatar()) {
    return;
  }
  _endTarget = target->Avatar()->GetChildByName(config.target_point);
  // Without a point of the configured name, it aims at the avatar's own place.
  if (!_endTarget) {
    _endTarget = &target->Avatar()->Place();
  }
  StartFly();
}

void BaseDungeonProjectile::Release() {
  // Cancels loads still under way, whose callback holds a bare `this`.
  _helper.CancelAllCreate();
  GameObjectCreateHelper::DestoryGameObject(_projectileGo.Get());
}

void BaseDungeonProjectile::OnHit() {
  if (hitTimes < maxHitTimes) {
    // Counted before the skill is told, so a nested call can't report again. A laser needs the
    // limit most, as it stays listed with isHit set over many ticks.
    ++hitTimes;
    skill->OnProjectileHit(target);
  }
}

engine::Transform* BaseDungeonProjectile::StartPoint(bool dynamicFind) const {
  if (!_shooter || !_shooter->Avatar()) {
    return nullptr;
  }
  engine::Transform* point = _shooter->Avatar()->GetChildByName(config.start_point, dynamicFind);
  // Falls back to the avatar's own place, so the result is null only without a shooter or its
  // avatar.
  return point ? point : &_shooter->Avatar()->Place();
}

bool BaseDungeonProjectile::FlyOn(float delta, engine::Vector3& direction) {
  engine::Transform& model = *Model();
  const engine::Vector3 way = _endTarget->Position() - model.Position();
  direction = engine::Normalized(way);
  // The speed grows before the step is measured. With v 10, a 2 and delta 0.5 it becomes 11 and
  // the step 5.5: a target 5 away is hit, one 6 away is left 0.5 ahead.
  v += a * delta;
  isHit = glm::length(way) < v * delta;
  // On a hit the model is put right on the target instead of flying past it.
  model.SetPosition(isHit ? _endTarget->Position() : model.Position() + direction * (v * delta));
  return isHit;
}

void LineDungeonProjectile::StartFly() {
  if (const engine::Transform* start = StartPoint()) {
    Model()->SetPosition(start->Position());
  }
}

void LineDungeonProjectile::OnTick(float delta) {
  engine::Vector3 direction;
  // FlyOn uses the model and the end point unchecked, so both tests must stay before it.
  if (Model() != nullptr && _endTarget && !FlyOn(delta, direction)) {
    Model()->SetRotation(engine::LookRotation(direction));
  }
}

void ParabolaDungeonProjectile::StartFly() {
  // Spreads the height over the rise: height 3 in 0.5 seconds gives 6 units a second.
  _vY = config.height / _flyUp;
  _flyTime = 0;
  if (const engine::Transform* start = StartPoint()) {
    Model()->SetPosition(start->Position());
  }
}

void ParabolaDungeonProjectile::OnTick(float delta) {
  engine::Transform* model = Model();
  if (model == nullptr || !_endTarget) {
    return;
  }
  _flyTime += delta;
  // The tick that reaches the limit already homes in. With ticks of 0.2 the shot rises at 0.2 and
  // 0.4 and turns at 0.6, having climbed 2.4 of a height of 3.
  if (_flyTime < _flyUp) {
    _currentDir = engine::up;
    model->SetPosition(model->Position() + engine::up * (_vY * delta));
    model->SetRotation(engine::Euler({-90, 0, 0}));
    return;
  }
  engine::Vector3 direction;
  if (!FlyOn(delta, direction)) {
    // Only the facing eases over from straight up; the position already moves directly towards the
    // target.
    _currentDir = engine::Slerp(_currentDir, direction, _ratateSpeed * engine::Time::Delta());
    model->SetRotation(engine::LookRotation(_currentDir));
  }
}

void LaserDungeonProjectile::StartFly() {
  _startTarget = StartPoint(true);
  for (auto* laser : Model()->Object().GetAllInChildren<engine::LineRenderer>()) {
    _lasers.emplace_back(laser);
  }
  // Set without any flight, so the next tick of the system reports the hit while the beam is still
  // to be shown.
  isHit = true;
}

void LaserDungeonProjectile::OnTick(float delta) {
  if (Model() == nullptr || !isHit) {
    return;
  }
  laserTimer += delta;
  // The beam also ends early when either of its ends is gone.
  if (laserTimer > config.duration || !_startTarget || !_endTarget) {
    isDie = true;
    return;
  }
  Model()->SetPosition(_startTarget->Position());
  // Both ends are written anew each tick, so the beam follows shooter and target as they move.
  for (const auto& laser : _lasers) {
    laser->points = {_startTarget->Position(), _endTarget->Position()};
  }
}

void DungeonProjectileSystem::RemoveAll() {
  // The list is emptied before the first release, so it already counts none while they are
  // released.
  for (const auto& projectile : std::exchange(_projectiles, {})) {
    projectile->Release();
  }
}

void DungeonProjectileSystem::CreateProjectiles(const std::shared_ptr<BaseSquadSkill>& skill,
                                                const DungeonActorList& targets,
                                                const DungeonActorList& targetsNotPass,
                                                const LocalDungeonTargetData& projectInfo) {
  // A target that stands in both lists gets two projectiles.
  for (const DungeonActorList* list : {&targets, &targetsNotPass}) {
    for (const DungeonActorPtr& target : *list) {
      CreateProjectile(skill, target, projectInfo);
    }
  }
}

void DungeonProjectileSystem::CreateProjectile(std::shared_ptr<BaseSquadSkill> skill, DungeonActorPtr target,
                                               const LocalDungeonTargetData& config) {
  std::shared_ptr<BaseDungeonProjectile> projectile;
  if (config.type == 0 || config.type == 1) {
    projectile = std::make_shared<LineDungeonProjectile>(std::move(skill), std::move(target), config);
  } else if (config.type == 2) {
    projectile = std::make_shared<LaserDungeonProjectile>(std::move(skill), std::move(target), config);
  } else if (config.type == 3) {
    projectile = std::make_shared<ParabolaDungeonProjectile>(std::move(skill), std::move(target), config);
  } else {
    return;
  }
  // Listed before loading, since the model may arrive within the call to Load.
  _projectiles.push_back(projectile);
  projectile->Load();
}

void DungeonProjectileSystem::OnTick(float delta) {
  // A hit may shoot further projectiles, or end the fight.
  const auto flying = _projectiles;
  // The copy also keeps each projectile alive if a hit clears the list, and leaves those added by
  // a hit for the next round of reports.
  for (const auto& projectile : flying) {
    if (projectile->IsHit()) {
      projectile->OnHit();
    }
  }
  // Comes after the reports, because a straight shot is done as soon as it has hit and would
  // otherwise vanish unreported.
  std::erase_if(_projectiles, [](const auto& projectile) {
    if (projectile->IsDie()) {
      projectile->Release();
    }
    return projectile->IsDie();
  });
  // Goes by index and reads the size anew each time, so it doesn't depend on iterators.
  // Projectiles that a hit has just added are ticked here as well.
  for (size_t i = 0; i < _projectiles.size(); ++i) {
    _projectiles[i]->OnTick(delta);
  }
}
