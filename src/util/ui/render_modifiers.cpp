// Applies layers and drawing orders that templates name.
#include "util/ui/render_modifiers.h"

#include "engine/render/scene_renderer.h"
#include "engine/scene/layers.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

// Components that give their object a layer, a sorting layer or a drawing order. Describe ties
// field names to members, and the setters store a value and put it to use at once. LayerModifier
// does so through Apply, while the sorting modifiers write to a SceneRenderer on the same object
// and merely keep the value when there is none.
REGISTER_COMPONENT(LayerModifier);
REGISTER_COMPONENT(RendererSortingLayerModifier);
REGISTER_COMPONENT(RendererSortingOrderModifier);

void LayerModifier::Describe(engine::ComponentDescription<LayerModifier>& type) {
  type.Field("m_LayerName", &LayerModifier::m_LayerName);
  type.Field("m_Recursive", &LayerModifier::m_Recursive);
}

void LayerModifier::SetLayerName(std::string name) {
  m_LayerName = std::move(name);
  Apply();
}

// Switching recursion off does not take the layer back from children that received it earlier.
void LayerModifier::SetRecursive(bool isRecursive) {
  m_Recursive = isRecursive;
  Apply();
}

void LayerModifier::Apply() {
  // An unknown name leaves the object's layer unchanged, though m_LayerName keeps the new text.
  if (const std::optional<int> layer = engine::LayerByName(m_LayerName)) {
    Object().SetLayer(*layer, m_Recursive);
  } else {
    NLogger::Warn("[LayerModifier]{0}: there is no layer {1}", Object().Name(), m_LayerName);
  }
}

void RendererSortingLayerModifier::Describe(
    engine::ComponentDescription<RendererSortingLayerModifier>& type) {
  type.Field("m_SortingLayerName", &RendererSortingLayerModifier::m_SortingLayerName);
}

void RendererSortingLayerModifier::SetSortingLayerName(std::string name) {
  m_SortingLayerName = std::move(name);
  if (auto* renderer = Get<engine::SceneRenderer>()) {
    renderer->sortingLayer = engine::SortingLayer::ByName(m_SortingLayerName);
  }
}

void RendererSortingOrderModifier::Describe(
    engine::ComponentDescription<RendererSortingOrderModifier>& type) {
  type.Field("m_SortingOrder", &RendererSortingOrderModifier::m_SortingOrder);
}

void RendererSortingOrderModifier::SetSortingOrder(int order) {
  m_SortingOrder = order;
  if (auto* renderer = Get<engine::SceneRenderer>()) {
    renderer->sortingOrder = order;
  }
}

}  // namespace Brimwork
