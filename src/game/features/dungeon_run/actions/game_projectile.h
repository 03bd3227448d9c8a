// A model that flies straight from one place to another, for whoever wants to add one to an animation. Its
// owner calls Initialize once, OnUpdate every frame, and Release at the end. The squad's fight has
// projectiles of its own.
#pragma once

#include <memory>
#include <string>

#include "engine/scene/transform.h"
#include "framework/assets/game_object_create_helper.h"

struct GameProjectileConfig {
  virtual ~GameProjectileConfig() = default;

  std::string prefab;
};

struct GameProjectileConfigConfig : GameProjectileConfig {
  float velocity = 0;
  float acceleration = 0;
};

/// Two places, each fixed or that of an object. An object that goes leaves the place where it stood at first.
class GameProjectileEndPoints {
 public:
  GameProjectileEndPoints(engine::Vector3 start, engine::Vector3 end) : _start(start), _end(end) {}
  GameProjectileEndPoints(engine::Transform* from, engine::Transform* to)
      : _start(from ? from->Position() : engine::Vector3(0)),
        _end(to ? to->Position() : engine::Vector3(0)),
        _from(from),
        _to(to) {}

  engine::Vector3 GetStartPosition(bool follow) const { return follow && _from ? _from->Position() : _start; }
  engine::Vector3 GetEndPosition(bool follow) const { return follow && _to ? _to->Position() : _end; }

 private:
  engine::Vector3 _start;
  engine::Vector3 _end;
  Ref<engine::Transform> _from;
  Ref<engine::Transform> _to;
};

class GameProjectile {
 public:
  GameProjectile(std::shared_ptr<const GameProjectileConfig> config, GameProjectileEndPoints endPoints)
      : _config(std::move(config)), _endPoints(endPoints) {}
  virtual ~GameProjectile() = default;

  void Initialize();
  virtual void Release();
  virtual void OnStart() {}
  virtual void OnUpdate(float dt) = 0;

  /// Null until the model has come.
  engine::Transform* ProjectileTransform() const { return _projectile ? &_projectile->Place() : nullptr; }
  const GameProjectileEndPoints& EndPoints() const { return _endPoints; }
  const GameProjectileConfig& Config() const { return *_config; }

 private:
  void OnLoad(engine::SceneObject* model);

  std::shared_ptr<const GameProjectileConfig> _config;
  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _projectile;
  GameProjectileEndPoints _endPoints;
};

class GameProjectileLine : public GameProjectile {
 public:
  GameProjectileLine(std::shared_ptr<const GameProjectileConfigConfig> config,
                     GameProjectileEndPoints endPoints)
      : GameProjectile(std::move(config), endPoints) {}

  void OnStart() override;
  void OnUpdate(float dt) override;
};
