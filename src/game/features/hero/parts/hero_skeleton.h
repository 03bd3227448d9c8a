// HeroSkeletonController: a living hero in a window. He stands idle, answers a tap with his gesture, and
// stands still and grey when the player doesn't own him. It lies on the view above its preview.
#pragma once

#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/scene/field.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/state_machine.h"
#include "game/ui/preview/model_preview.h"

struct HeroSkeletonVfxInfo {
  std::string name;
  Ref<engine::SceneObject> vfx;

  static auto Fields() {
    return std::tuple(engine::RecordField("name", &HeroSkeletonVfxInfo::name),
                      engine::RecordField("vfx", &HeroSkeletonVfxInfo::vfx));
  }
};

/// The effects that go with a model's animations; it lies beside the model's animator.
class HeroSkeletonVfx : public engine::Component {
 public:
  std::vector<HeroSkeletonVfxInfo> Effects;

  void Enable(std::string_view name);
  void Disable(std::string_view name);
  static void Describe(engine::ComponentDescription<HeroSkeletonVfx>& type);

 private:
  engine::SceneObject* Find(std::string_view name) const;
};

class HeroSkeletonController : public BrimBehaviour {
 public:
  void SetPrefab(const std::string& prefabName);
  void SetIsGray(bool isGray);
  /// Nothing happens while there is no model, and while it is grey or at it already.
  void PlayClickAnimation();
  void Release() override;
  void Clear() { _animation = nullptr; }

  /// The model's animator; null while no model is ready.
  const Ref<engine::Animator>& SkeletonAnimation() const { return _animation; }

  void OnAwake() override { InitComponents(); }
  void OnDestroy() override { Release(); }
  static void Describe(engine::ComponentDescription<HeroSkeletonController>&) {}

 private:
  void InitComponents();
  void InitStateMachine();
  void OnCreation(engine::SceneObject* model);
  void UpdateGray();

  std::shared_ptr<StateMachine> _stateMachine;
  bool _isGray = false;
  Ref<SkeletonPreview> _preview;
  Ref<engine::Animator> _animation;
};
