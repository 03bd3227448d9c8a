// Which component shows which record.
#include "game/ui/tips/tips_builder.h"

#include <algorithm>

#include "engine/ui/layout.h"
#include "framework/core/n_logger.h"
#include "game/ui/tips/tip_components.h"
#include "game/ui/ui_component_helper.h"

namespace {

// Turns the records of a tip into a column of components. A static table maps a template name to a
// prefab and to a function that adds the matching component. For each record the builder looks up
// the prefab, creates it under the root, adds the component, feeds it the record and rebuilds the
// layout, so the root has its new size when the call returns.
struct ComponentTemplate {
  std::string_view name;
  std::string_view asset;
  BaseComponent& (*add)(engine::SceneObject&);
};

// Takes the prefab from the component type itself, so that the table cannot disagree with its
// layout.
template <class T>
constexpr ComponentTemplate TemplateOf(std::string_view name) {
  return {name, T::Prefab,
          [](engine::SceneObject& object) -> BaseComponent& { return object.GetOrAdd<T>(); }};
}

const ComponentTemplate* FindComponentTemplate(std::string_view name) {
  static const ComponentTemplate templates[] = {
      TemplateOf<TipComponent_Text>(TipsConstant::TEMPLATE_TEXT),
      TemplateOf<TipComponent_Benefits>(TipsConstant::TEMPLATE_BENEFITS),
      TemplateOf<TipComponent_Texts>(TipsConstant::TEMPLATE_TEXTS),
      TemplateOf<TipComponent_HeroIcon>(TipsConstant::TEMPLATE_HERO_ICON)};
  // Compares by the text of the name field; the result points into the static table and stays
  // valid.
  const auto* found = std::ranges::find(templates, name, &ComponentTemplate::name);
  return found == std::end(templates) ? nullptr : found;
}

}  // namespace

std::string_view TipsBuilder::GetAssetByTemplate(std::string_view name) {
  const ComponentTemplate* found = FindComponentTemplate(name);
  return found ? found->asset : std::string_view();
}

BaseComponent* TipsBuilder::AddComponent(engine::SceneObject& object, std::string_view name) {
  const ComponentTemplate* found = FindComponentTemplate(name);
  return found ? &found->add(object) : nullptr;
}

void TipsBuilder::BuildComponents(const std::vector<std::shared_ptr<BaseTipComponentData>>& records) {
  for (const auto& record : records) {
    BuildComponent(record);
  }
}

// The record must not be null, since its template is read first. A failure ends this record alone,
// and the loop in BuildComponents goes on.
void TipsBuilder::BuildComponent(const std::shared_ptr<BaseTipComponentData>& data) {
  const std::string_view name = data->Template();
  const std::string_view asset = GetAssetByTemplate(name);
  // An empty asset stands for an unknown template, so a component's Prefab must not be empty.
  if (asset.empty()) {
    NLogger::Error("[TipsBuilder]cannot find prefab by template: {0}", name);
    return;
  }
  engine::SceneObject* object = UIComponentHelper::Create(asset, *_root, false);
  if (!object) {
    NLogger::Error("[TipsBuilder]cannot find prefab by path: {0}", asset);
    return;
  }
  BaseComponent* component = AddComponent(*object, name);
  if (!component) {
    NLogger::Error("[TipsBuilder]fail to attch {0} to gameobject", name);
    return;
  }
  // The component has to be on the object by now, as it is what receives the record.
  component->FeedData(data);
  if (auto* rect = engine::RectOf(_root->Object())) {
    engine::Layout::RebuildNow(*rect);
  }
}
