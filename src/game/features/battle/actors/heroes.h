// The beasts that fight beside an army, on foot or in the air. Nothing hurts them.
#pragma once

#include "game/features/battle/actors/actor_animation.h"
#include "game/features/battle/actors/actor_locomotion.h"
#include "game/features/battle/actors/actor_renderer.h"
#include "game/features/battle/ai/hero_ai.h"

// Gives beasts their common life cycle and leaves the choice of AI to the subclasses. Hits and
// deaths without an attack end in empty methods, so neither reaches the state machine. OnAwake()
// creates the parts, OnBegin() and OnFrame() run them, and Release() frees them.
class BaseHero : public BaseActor {
 public:
  BaseAI& baseAI() const override { return *AI; }
  void OnAttack(engine::Vector3, const SkillData&, const ActorData&) override {}
  void OnGodKill(bool) override {}
  void Release() override;

  void OnAwake() override;
  void OnBegin() override;
  void OnFrame() override;
  void OnDestroy() override { Release(); }

 protected:
  // Called from OnAwake() and not from a constructor, where the subclass's override would not be
  // reached.
  virtual BaseHeroAI* CreateAI() = 0;

 private:
  void OnRotationChanged() override;

  Ref<ActorLocomotion> locomotion;
  Ref<ActorAnimation> animation;
  Ref<ActorRenderer> renderer;
  Ref<BaseHeroAI> AI;
};

class GroundHero : public BaseHero {
  BaseHeroAI* CreateAI() override { return CreateComponent<GroundHeroAI>(); }
};

class FlyingHero : public BaseHero {
 public:
  // Used both to lift the beast and to lower its shadow, so the two stay in step.
  static constexpr float Altitude = 20;

  void OnBegin() override;
  static void Describe(engine::ComponentDescription<FlyingHero>& type);

 private:
  BaseHeroAI* CreateAI() override { return CreateComponent<FlyHeroAI>(); }
  void CastShadowOnGround();
};
