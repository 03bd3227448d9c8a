// The projectiles of the squad's fight: straight shots, shots that rise first and then home in, and laser
// beams. Each has one target, and tells its skill once when it has hit.
#pragma once

#include "framework/assets/game_object_create_helper.h"
#include "framework/core/singleton.h"
#include "game/features/dungeon_run/skills/squad_skill.h"

namespace engine {
class LineRenderer;
}

class BaseDungeonProjectile {
 public:
  BaseDungeonProjectile(std::shared_ptr<BaseSquadSkill> skill, DungeonActorPtr target,
                        LocalDungeonTargetData config);
  virtual ~BaseDungeonProjectile() = default;

  /// Loads the model, which may be there at once; it flies from then on.
  void Load();
  void Release();
  virtual void OnTick(float delta) = 0;
  virtual bool IsDie() const { return isHit || IsLost(); }
  bool IsHit() const { return isHit; }
  /// Only the first one counts.
  void OnHit();
  const std::shared_ptr<BaseSquadSkill>& ShootSkill() const { return skill; }

 protected:
  virtual void StartFly() = 0;
  /// Where it leaves its shooter; null when the shooter's model has no such point.
  engine::Transform* StartPoint(bool dynamicFind = false) const;
  /// Flies on towards the target with the speed that has grown until now. True when it has got there.
  bool FlyOn(float delta, engine::Vector3& direction);
  /// Null until the model has come.
  engine::Transform* Model() const { return _projectileGo ? &_projectileGo->Place() : nullptr; }

  std::shared_ptr<BaseSquadSkill> skill;
  DungeonActorPtr target;
  LocalDungeonTargetData config;
  bool isHit = false;
  float v;
  float a;
  Ref<engine::Transform> _endTarget;

  /// Its target has left the fight before the hit.
  bool IsLost() const { return _projectileGo && !_endTarget; }

 private:
  void OnLoad(engine::SceneObject* go);

  DungeonActorPtr _shooter;  // its last shots fly on when it is gone
  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _projectileGo;
  int32_t maxHitTimes = 1;
  int32_t hitTimes = 0;
};

class LineDungeonProjectile : public BaseDungeonProjectile {
 public:
  using BaseDungeonProjectile::BaseDungeonProjectile;
  void OnTick(float delta) override;

 private:
  void StartFly() override;
};

class ParabolaDungeonProjectile : public BaseDungeonProjectile {
 public:
  using BaseDungeonProjectile::BaseDungeonProjectile;
  void OnTick(float delta) override;

 private:
  void StartFly() override;

  float _flyUp = 0.5f;  // seconds of the rise
  float _flyTime = 0;
  float _vY = 0;  // units a second, upwards
  float _ratateSpeed = 10;
  engine::Vector3 _currentDir = engine::up;
};

/// Hits at once, and is seen for a while.
class LaserDungeonProjectile : public BaseDungeonProjectile {
 public:
  using BaseDungeonProjectile::BaseDungeonProjectile;
  void OnTick(float delta) override;
  bool IsDie() const override { return isDie || IsLost(); }

 private:
  void StartFly() override;

  Ref<engine::Transform> _startTarget;
  float laserTimer = 0;
  std::vector<Ref<engine::LineRenderer>> _lasers;
  bool isDie = false;
};

/// All projectiles of the fight.
class DungeonProjectileSystem : public Singleton<DungeonProjectileSystem> {
 public:
  void Initialize() { RemoveAll(); }
  void Release() override { RemoveAll(); }
  void RemoveAll();
  /// One for each target, those that have passed the skill's rules first.
  void CreateProjectiles(const std::shared_ptr<BaseSquadSkill>& skill, const DungeonActorList& targets,
                         const DungeonActorList& targetsNotPass, const LocalDungeonTargetData& projectInfo);
  /// A look of another type makes none.
  void CreateProjectile(std::shared_ptr<BaseSquadSkill> skill, DungeonActorPtr target,
                        const LocalDungeonTargetData& config);
  void OnTick(float delta);
  size_t Count() const { return _projectiles.size(); }

 private:
  std::vector<std::shared_ptr<BaseDungeonProjectile>> _projectiles;
};
