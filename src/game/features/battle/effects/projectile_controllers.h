// The three ways in which projectiles fly, and whom they hit when they arrive.
#pragma once

#include <memory>

#include "engine/scene/transform.h"
#include "game/features/battle/actor_type_data.h"
#include "game/features/battle/effects/effect_data.h"

class BaseActor;
class BaseScene;

class BaseProjectileController {
 public:
  static constexpr float G = -9.8f;

  /// Null for a mode that is none of the three.
  static std::unique_ptr<BaseProjectileController> For(ProjectileData::FlyMode mode);
  virtual ~BaseProjectileController() = default;

  /// `place` is the projectile's, at its start; it outlives the controller. The owner needn't.
  void InitController(BaseActor& owner, const ProjectileData& row, engine::Transform& place,
                      engine::Vector3 target);
  /// True when it has arrived and hit.
  virtual bool Update(float delta) = 0;

 protected:
  virtual void Init() = 0;
  virtual void AttackTarget();

  engine::Vector3 WayLeft() const { return _target - projectile->Position(); }
  /// Heads for the target, to be there in `seconds` if that is above 0, else at `speed`.
  void Aim(float seconds, float speed);
  /// The vertical speed that covers a height in the time that is left.
  float SpeedToClimb(float height) const { return flyTime > 0 ? height / flyTime : 0; }
  void Fly(float delta);
  /// Flies on with that acceleration, or hits when the time is up.
  bool FlyOrHit(float delta, float gravity);

  const ProjectileData* projData = nullptr;
  engine::Transform* projectile = nullptr;
  engine::Vector3 horizentalDir{0};
  float flyTime = 0;
  float flySpeed = 0;
  float verticalSpeed = 0;

 private:
  Ref<BaseScene> InScene;
  const SkillData* skillData = nullptr;
  const ActorData* actorData = nullptr;
  int32_t camp = -1;
  engine::Vector3 _target{0};
};

class ParabolaController : public BaseProjectileController {
 public:
  bool Update(float delta) override { return FlyOrHit(delta, G); }

 private:
  void Init() override;
};

class LineFlyController : public BaseProjectileController {
 public:
  bool Update(float delta) override { return FlyOrHit(delta, 0); }

 private:
  void Init() override;
};

/// Climbs, hovers, and dives on its target.
class AutoPlaneController : public BaseProjectileController {
 public:
  static constexpr float RiseTime = 1;
  static constexpr float RiseHeight = 15;
  static constexpr float RiseForward = 5;
  static constexpr float RiseStartSpeed = 10;
  static constexpr float LevitateTime = 1;

  bool Update(float delta) override;
  void SetPlaneOffset(engine::Vector3 offset) { projectile->SetPosition(projectile->Position() + offset); }

 private:
  enum class FlyState { rise, levitate, gogogo };
  static constexpr float riseGrivaty = 2 * (RiseHeight - RiseStartSpeed * RiseTime) / (RiseTime * RiseTime);

  void Init() override;
  void Rise(float delta);
  void Levitate(float delta);

  FlyState flyingState = FlyState::rise;
  float levitatingSpeed = 0;
  float speedChange = -1;
};
