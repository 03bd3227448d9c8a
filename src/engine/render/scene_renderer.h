// Root of the components that show something in the scene: sprites, meshes, lines, particles.
#pragma once

#include <memory>
#include <string_view>

#include "engine/math/shapes.h"
#include "engine/render/draw_list.h"
#include "engine/render/material.h"
#include "engine/scene/component.h"

namespace engine {

/// Named groups of drawing order, the same for the whole program: "Background", "Default", "Foreground",
/// "HUD", "UI". A solid hides nothing of a later group.
struct SortingLayer {
  static int ByName(std::string_view name);  // an unknown name is "Default", with a warning
};

class SceneRenderer : public Component, public Drawable {
 public:
  int sortingLayer = 0;
  int sortingOrder = 0;
  int lightmapIndex = -1;
  Vector4 lightmapScaleOffset{1, 1, 0, 0};

  /// The material shared with others; none is the default one.
  const std::shared_ptr<Material>& SharedMaterial() const { return _material; }
  void SetMaterial(std::shared_ptr<Material> material) {
    _material = std::move(material);
    _hasOwnMaterial = false;
  }
  /// A material of this renderer alone, copied from the shared one when first asked for.
  Material& OwnMaterial();

  /// Values that go before the material's, for this renderer only.
  const PropertyBlock& Properties() const { return _properties; }
  void SetProperties(PropertyBlock properties) { _properties = std::move(properties); }

  /// The box around what is drawn, in the scene.
  virtual Bounds WorldBounds() const = 0;
  /// True when it is shown and some camera has it in view.
  bool IsVisible() const;

  void OnEnable() override { Show(); }
  void OnDisable() override { Hide(); }
  static void Describe(ComponentDescription<SceneRenderer>& type);

 protected:
  /// An item with everything but the triangles.
  DrawItem MakeItem() const;

 private:
  std::shared_ptr<Material> _material;
  bool _hasOwnMaterial = false;
  PropertyBlock _properties;
};

}  // namespace engine
