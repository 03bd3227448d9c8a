// An actor's look: a flip-book in its side's colour, or a model. Either owns the actor's effects.
#pragma once

#include <string>
#include <string_view>

#include "engine/animation/tween.h"
#include "framework/core/animation/animation_trigger.h"
#include "game/features/battle/actors/base_actor.h"
#include "game/features/battle/effects/attach_points.h"
#include "game/features/battle/effects/effect_instance_manager.h"

namespace engine {
class Animator;
class Material;
class SpriteRenderer;
}  // namespace engine
namespace Brimwork {
class SpriteActor;
}

class ActorRenderer : public ActorComponent {
 public:
  // Times are battle time, but a blink's. A change of look is dropped while another one runs.
  virtual void FadeOut(float time) = 0;
  virtual void BlinkColor(engine::Color color, float time) = 0;
  virtual void FlashColor(engine::Color color, float time) = 0;
  virtual void SwitchMaterial(const std::string& mat, float time) = 0;
  virtual bool FadeOutComplete() const = 0;

  /// Null while there is none.
  virtual engine::Transform* GetAttachPoint(AttachPointType /*pointType*/) { return nullptr; }
  virtual engine::Vector3 GetAttachPosition(AttachPointType /*pointType*/) const {
    return Place().Position();
  }
  /// By its name in the effect table; an unknown one is the weapon.
  static AttachPointType GetAttachType(std::string_view attach);
  /// Takes an object that exists already, in place of OnInit.
  virtual void SetModel(engine::SceneObject* /*prefabInst*/) {}

  EffectInstanceManager& EffectManager() { return _effectMgr; }

  /// Loads the model, which may come at once or frames later.
  void OnInit() override;
  void OnUpdate() override {}
  static void Describe(engine::ComponentDescription<ActorRenderer>& type);

 protected:
  /// False when the object is no model of this kind.
  virtual bool TakeModel(engine::SceneObject& model) = 0;

 private:
  void OnRendererGameobjectCreated(engine::SceneObject* go);
  void OnAnimatonEvent(const AnimationTrigger& trigger);
  void ActorDead() { _effectMgr.Release(); }

  EffectInstanceManager _effectMgr{*this};
};

class Actor2DRenderer : public ActorRenderer {
 public:
  void FadeOut(float time) override;
  void BlinkColor(engine::Color color, float time) override;
  void FlashColor(engine::Color color, float time) override;
  void SwitchMaterial(const std::string& mat, float time) override;
  bool FadeOutComplete() const override { return !alphaTweener.IsPlaying(); }
  engine::Transform* GetAttachPoint(AttachPointType pointType) override;
  engine::Vector3 GetAttachPosition(AttachPointType pointType) const override;
  void Release() override;

  SpriteActor* SpriteRender() const;

 private:
  bool TakeModel(engine::SceneObject& model) override;
  std::shared_ptr<engine::Material> GetTroopMaterial() const;
  bool CanChangeLook() const { return sprite && !colorTweener.IsPlaying(); }
  void RestoreLookAfter(float seconds);
  void RestoreLook();

  Ref<engine::SpriteRenderer> sprite;
  Ref<SpriteActor> actor2DRender;
  std::shared_ptr<engine::Material> _troopMaterial;
  engine::Color _originalColor;
  engine::Tween colorTweener;
  engine::Tween alphaTweener;
};

/// A model's look never changes.
class Actor3DRenderer : public ActorRenderer {
 public:
  void FadeOut(float) override {}
  void BlinkColor(engine::Color, float) override {}
  void FlashColor(engine::Color, float) override {}
  void SwitchMaterial(const std::string&, float) override {}
  bool FadeOutComplete() const override { return true; }
  engine::Transform* GetAttachPoint(AttachPointType pointType) override;
  void SetModel(engine::SceneObject* prefabInst) override;
  void Release() override;

  engine::Animator* Animation() const;

 private:
  bool TakeModel(engine::SceneObject& model) override;
  void Adopt(engine::SceneObject& model);

  Ref<engine::Animator> _animator;
};
