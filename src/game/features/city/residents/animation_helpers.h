// Small components that objects of the city carry.
#pragma once

#include "engine/animation/animator.h"
#include "engine/scene/component_type.h"

/// Runs an animator only while its object can be seen.
class AnimatorSwitch : public engine::Component {
 public:
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<AnimatorSwitch>& type);

 private:
  Ref<engine::Animator> animator;
};

/// Makes its object larger or smaller by its depth in the scene.
class ZScaleAnimation : public engine::Component {
 public:
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<ZScaleAnimation>& type);

  float minScale = 1;
  float maxScale = 1;
  float minDepth = 0;
  float maxDepth = 1;
  bool learning = false;  // the depths widen to those that the object reaches
};

// Marks without behaviour.
class BonusBox : public engine::Component {};
class LevelPoint : public engine::Component {};
