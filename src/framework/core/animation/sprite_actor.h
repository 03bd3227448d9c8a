// SpriteActor: a figure of flip-books. For each action it has one sequence for every direction it may face.
#pragma once

#include <string_view>
#include <vector>

#include "engine/assets/object_template.h"
#include "engine/math/vector.h"
#include "engine/render/sprite_renderer.h"
#include "framework/core/animation/sprite_animation.h"
#include "framework/core/brim_behaviour.h"

namespace Brimwork {

enum class SpriteActorSpace : int { Space2D = 0, Space3D = 1 };

struct SpriteActionAnimation {
  Ref<SpriteAnimation> animation;
  float angle = 0;  // degrees
  bool flipX = false;
  bool flipY = false;

  static constexpr auto Fields() {
    return std::tuple(engine::RecordField("animation", &SpriteActionAnimation::animation),
                      engine::RecordField("angle", &SpriteActionAnimation::angle),
                      engine::RecordField("flipX", &SpriteActionAnimation::flipX),
                      engine::RecordField("flipY", &SpriteActionAnimation::flipY));
  }
};

/// What the figure can do; the name of its object is the action's name.
class SpriteAction : public BrimBehaviour {
 public:
  void Release() override {}
  /// The sequence for the direction nearest to this one.
  const SpriteActionAnimation* GetActionAnimation(engine::Vector3 direction, SpriteActorSpace space) const;
  static engine::Vector3 GetDirectionBySpace(float angle, SpriteActorSpace space);

  static void Describe(engine::ComponentDescription<SpriteAction>& type);

 private:
  std::vector<SpriteActionAnimation> _directions;
};

class SpriteActor : public BrimBehaviour {
 public:
  SpriteActorSpace space = SpriteActorSpace::Space3D;
  std::vector<Ref<SpriteAction>> actions;
  std::vector<Ref<engine::SpriteRenderer>> renderers;

  void Release() override {}

  /// Takes over the actions of another figure's template: an army has them only once.
  void SetActionsOf(std::shared_ptr<engine::ObjectTemplate> figure);
  const std::shared_ptr<engine::ObjectTemplate>& ActionsOf() const { return _actionsOf; }

  /// Starts an action at its first frame. An unknown name changes nothing.
  void SetAction(int index);
  void SetAction(std::string_view animName);
  SpriteAction* GetAction() const;
  int GetActionIndex() const { return _actionIndex; }
  /// Turns the figure; the action goes on where it is.
  void SetDirection(engine::Vector3 direction);
  engine::Vector3 GetDirection() const { return _direction; }

  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int order);
  bool AutoUpdate() const { return _autoUpdate; }
  void SetAutoUpdate(bool autoUpdate) { _autoUpdate = autoUpdate; }

  void Play() { _emulator.Play(); }
  bool Playing() const { return _emulator.Playing(); }
  void Stop() { _emulator.Stop(); }
  float NormalizedTime() const { return _emulator.NormalizedTime(); }
  void Update(float dt) { _emulator.Update(dt); }

  void OnBegin() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<SpriteActor>& type);

 private:
  void UpdateAnimation(bool rewind);
  void SetSprite(const std::shared_ptr<engine::Sprite>& sprite);

  std::shared_ptr<engine::ObjectTemplate> _actionsOf;  // none: the actions stand below the figure itself
  int _actionIndex = 0;
  engine::Vector3 _direction{0};
  const SpriteActionAnimation* _animation = nullptr;
  Ref<SpriteAction> _animationOwner;  // holds _animation
  SpriteAnimationEmulator _emulator;
  bool _autoUpdate = true;
  int _sortingOrder = 0;
};

/// Lets the clips of the engine's animator steer the figure on the same object through two numbers.
class SpriteActorAnimator : public BrimBehaviour {
 public:
  float animationIndex = 0;
  engine::Vector3 direction{0};

  void Release() override {}
  void OnAwake() override;
  void OnBegin() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<SpriteActorAnimator>& type);

 private:
  Ref<SpriteActor> _spriteActor;
  engine::Vector3 _lastDirection{0};
  int _lastIndex = 0;
};

}  // namespace Brimwork
