// An actor's animations. Beside what is seen runs the clip's list of triggers, and that list alone says when
// a blow lands and when the animation is over.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <unordered_map>

#include "framework/core/animation/animation_trigger.h"
#include "game/features/battle/actors/base_actor.h"

namespace engine {
class Animator;
}
namespace Brimwork {
class SpriteActor;
}

class AnimState {
 public:
  virtual ~AnimState() = default;
  virtual bool IsPlaying() const = 0;
  virtual float NormalizedTime() const = 0;
  virtual void Start() = 0;
};

/// An actor's states share one emulator, so each tells of the animation that was started last.
class Animation2DState : public AnimState {
 public:
  Animation2DState(std::shared_ptr<const AnimationTriggerClip> clip, AnimationTriggerEmulator& emulator)
      : _clip(std::move(clip)), _emulator(emulator) {}

  bool IsPlaying() const override { return NormalizedTime() < 1; }
  float NormalizedTime() const override { return _emulator.NormalizedTime(); }
  void Start() override;

 private:
  std::shared_ptr<const AnimationTriggerClip> _clip;
  AnimationTriggerEmulator& _emulator;
};

/// The event files, each looked for once.
class AnimationInfoCache : public Singleton<AnimationInfoCache> {
 public:
  using Clip = std::shared_ptr<const AnimationTriggerClip>;

  /// Null when the animation has no readable file.
  Clip GetAnimationInfo(const std::string& prefabName, const std::string& animationName);

 private:
  std::map<std::pair<std::string, std::string>, Clip> allAnimationInfos;
};

class ActorAnimation : public ActorComponent {
 public:
  /// The state lives as long as this component.
  AnimState& PlayAnimation(const std::string& animName);

  void OnInit() override;
  static void Describe(engine::ComponentDescription<ActorAnimation>& type);

 protected:
  /// `defaultSeconds`: how long an animation without an event file lasts.
  explicit ActorAnimation(float defaultSeconds) : _defaultSeconds(defaultSeconds) {}

  virtual void Show(const std::string& animName) = 0;
  virtual void RendererComplete() = 0;
  virtual void OnAnimationEventTrigger(const AnimationTrigger& trigger);

  AnimationTriggerEmulator eventEmulator;

 private:
  AnimationInfoCache::Clip ClipOf(const std::string& animName) const;

  float _defaultSeconds;
  std::unordered_map<std::string, Animation2DState> animStates;
};

class Actor2DAnimation : public ActorAnimation {
 public:
  Actor2DAnimation() : ActorAnimation(0.5f) {}

  void OnUpdate() override;
  /// Shows the figure from the side that the camera sees of it.
  void OnRotationChanged() override;
  void Release() override;

 private:
  void Show(const std::string& animName) override;
  void RendererComplete() override;

  Ref<SpriteActor> _spriteActor;
  std::string curAnim;  // asked for before the figure has come
};

class Actor3DAnimation : public ActorAnimation {
 public:
  Actor3DAnimation() : ActorAnimation(2) {}

  void OnUpdate() override;
  void Release() override { _actor = nullptr; }

 private:
  void Show(const std::string& animName) override;
  void RendererComplete() override;
  void OnAnimationEventTrigger(const AnimationTrigger& trigger) override;

  Ref<engine::Animator> _animator;
};
