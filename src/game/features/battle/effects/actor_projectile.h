// ActorProjectile: an arrow, a shell or a fireball on its way, on an object that lasts for one flight.
#pragma once

#include <memory>

#include "framework/assets/visual_effect.h"
#include "game/features/battle/effects/projectile_controllers.h"

class BaseActor;

class ActorProjectile : public BrimBehaviour {
 public:
  engine::Vector3 StartPosition{0};
  engine::Vector3 TargetPosition{0};

  /// Sends off the projectile of the owner's current skill.
  static void Launch(BaseActor& owner, engine::Vector3 from, engine::Vector3 to);
  /// Ends at once when the skill names no projectile that can fly.
  void StartFly(BaseActor& owner);

  void Release() override {}
  void OnFrame() override;
  void OnDestroy() override { CancelRequests(); }

 private:
  void ChooseAutoTarget(BaseActor& owner);
  void CreateLooks();
  void FocusCamera(BaseActor& owner) const;
  void OnModelCreated(engine::SceneObject* model, const std::any&);
  void OnEffectCreated(bool isMade, IVisualEffect* effect);
  void CancelRequests();
  void Arrive();
  void Explode() const;

  Ref<BaseScene> InScene;
  const ProjectileData* projData = nullptr;
  std::unique_ptr<BaseProjectileController> flyController;
  Ref<engine::SceneObject> flyInstance;
  Ref<IVisualEffect> effectInstance;
  std::shared_ptr<GameObjectRequest> modelReq;
  std::shared_ptr<GameObjectRequest> effectReq;
  float scale = 1;
  int layer = 0;
};
