// Loads and moves single projectiles.
#include "game/features/dungeon_run/actions/game_projectile.h"

// Asks for the model, puts it at the start once it has come, and moves it toward the end with each
// OnUpdate; until it has come, OnUpdate does nothing.
void GameProjectile::Initialize() {
  _helper.CreateGameObject(_config->prefab, [this](engine::SceneObject* model) { OnLoad(model); });
}

void GameProjectile::OnLoad(engine::SceneObject* model) {
  if (model != nullptr) {
    // Must come before OnStart, which reaches the transform through this member.
    _projectile = model;
    OnStart();
  }
}

void GameProjectile::Release() {
  // The callbacks of pending creations hold a bare `this`, so they are cancelled before the
  // projectile goes.
  _helper.CancelAllCreate();
  GameObjectCreateHelper::DestoryGameObject(_projectile.Get());
}

void GameProjectileLine::OnStart() {
  ProjectileTransform()->SetPosition(EndPoints().GetStartPosition(true));
}

void GameProjectileLine::OnUpdate(float dt) {
  engine::Transform* model = ProjectileTransform();
  const auto* flight = dynamic_cast<const GameProjectileConfigConfig*>(&Config());
  if (model == nullptr || flight == nullptr) {
    return;
  }
  // Asked anew each time, so a moving target is followed.
  const engine::Vector3 end = EndPoints().GetEndPosition(true);
  const engine::Vector3 way = end - model->Position();
  const float step = (flight->velocity + flight->acceleration * dt) * dt;
  // With 3 left and a step of 5 the model lands on the end itself. This also keeps a positive step
  // from normalizing a way of length zero.
  if (step > glm::length(way)) {
    model->SetPosition(end);
    return;
  }
  const engine::Vector3 direction = engine::Normalized(way);
  model->SetPosition(model->Position() + direction * step);
  model->SetRotation(engine::LookRotation(direction));
}
