// RoundShadow: a soft dark spot on the ground below a figure.
#pragma once

#include "engine/render/scene_renderer.h"

namespace engine {

/// It lies around its own object, at right angles to that object's y axis.
class RoundShadow final : public SceneRenderer {
 public:
  float radius = 1;
  float stretch = 1;  // its length along z against its width
  float strength = 0.35f;

  void Draw(DrawList& list) override;
  Bounds WorldBounds() const override;
  static void Describe(ComponentDescription<RoundShadow>& type);
};

}  // namespace engine
