// What all renderers of the scene have in common.
#include "engine/render/scene_renderer.h"

#include "engine/camera/camera.h"
#include "engine/camera/stage.h"
#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace engine {

// Gives the renderers of the scene their common state and turns it into draw items. MakeItem
// copies layer, order and place, but hands on the material and the properties as pointers into the
// component, so an item must not outlive it or a change of its material. An unknown layer name is
// logged and becomes 0.
int SortingLayer::ByName(std::string_view name) {
  constexpr std::pair<std::string_view, int> Layers[] = {
      {"Background", -1}, {"Default", 0}, {"Foreground", 1}, {"HUD", 2}, {"UI", 3}};
  for (const auto& [known, layer] : Layers) {
    if (known == name) {
      return layer;
    }
  }
  Log(LogKind::Warning, "there is no sorting layer \"" + std::string(name) + "\"");
  return 0;
}

void SceneRenderer::Describe(ComponentDescription<SceneRenderer>& type) {
  type.Field("sortingLayer", &SceneRenderer::sortingLayer);
  type.Field("sortingOrder", &SceneRenderer::sortingOrder);
  type.Property("material", &SceneRenderer::SharedMaterial, &SceneRenderer::SetMaterial);
}

Material& SceneRenderer::OwnMaterial() {
  if (!_hasOwnMaterial) {
    // The clone takes the place of the shared pointer; SetMaterial clears the flag, so the next
    // call clones again.
    _material = (_material ? _material : Material::Default())->Clone();
    _hasOwnMaterial = true;
  }
  return *_material;
}

bool SceneRenderer::IsVisible() const {
  if (!IsActiveAndEnabled()) {
    return false;
  }
  // One and the same camera has to pass both tests; without cameras the answer is false.
  return std::ranges::any_of(Camera::All(), [this](const Camera* camera) {
    return camera->Draws(Object()) && camera->Sees(WorldBounds());
  });
}

DrawItem SceneRenderer::MakeItem() const {
  DrawItem item;
  item.name = Object().Name();
  item.layer = Object().Layer();
  item.stage = Stage::Of(Place());
  item.sortingLayer = sortingLayer;
  item.sortingOrder = sortingOrder;
  item.sortPoint = Place().Position();
  item.matrix = Place().LocalToWorld();
  item.material = _material.get();
  item.properties = _properties.IsEmpty() ? nullptr : &_properties;
  return item;
}

}  // namespace engine
