// ImageMaterialETC1Modifier: gives an image the material that its sprite needs, as compressed atlases may
// keep their alpha in a texture of its own.
#pragma once

#include <memory>

#include "engine/render/material.h"
#include "engine/scene/component.h"

class ImageMaterialETC1Modifier : public engine::Component {
 public:
  std::shared_ptr<engine::Material> normal;
  std::shared_ptr<engine::Material> etc1;

  /// Also sent by whatever changes the sprite.
  void OnSpriteChanged();

  void OnAwake() override { OnSpriteChanged(); }
  static void Describe(engine::ComponentDescription<ImageMaterialETC1Modifier>& type);
};
