// Follow: its object glides after another one.
#pragma once

#include "engine/animation/tween.h"
#include "engine/scene/transform.h"

// Remembers the place it last set out for and compares it with the target's each frame; without a
// target, no glide starts.
class Follow : public engine::Component {
 public:
  Ref<engine::Transform> target;

  void OnBegin() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<Follow>& type);

 private:
  void GlideToTarget();

  engine::Vector3 targetLastPos{0};
  engine::Tween tween;
};
