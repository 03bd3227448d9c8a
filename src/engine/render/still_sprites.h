// StillSprites: draws the sprites below its object together, so that a wood costs no more than a tree.
#pragma once

#include <vector>

#include "engine/render/draw_list.h"
#include "engine/scene/component.h"

namespace engine {

/// From its first frame on, the sprites may neither move nor change. They are drawn in the order of the
/// hierarchy, and sorted as the first of them.
class StillSprites final : public Component, public Drawable {
 public:
  void OnEnable() override { Show(); }
  void OnBegin() override;
  void OnDisable() override { Hide(); }
  void Draw(DrawList& list) override;

 private:
  /// Sprites that follow each other and look alike, in the scene's space.
  struct Part {
    DrawItem look;
    MeshBuilder mesh;
  };

  std::vector<Part> _parts;
};

}  // namespace engine
