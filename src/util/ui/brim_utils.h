// BrimUtils: adding, removing, showing and tinting what scene objects carry.
#pragma once

#include "engine/render/color.h"
#include "engine/scene/component.h"

namespace Brimwork::BrimUtils {

template <class T>
T* AddMissingComponent(engine::SceneObject* go) {
  return go ? &go->GetOrAdd<T>() : nullptr;
}
template <class T>
T* AddMissingComponent(const engine::Component* component) {
  return component ? AddMissingComponent<T>(&component->Object()) : nullptr;
}

template <class T>
void RemoveComponent(engine::SceneObject& go) {
  if (T* component = go.Get<T>()) {
    engine::Destroy(Ref<engine::Component>(component));
  }
}
template <class T>
void RemoveComponent(const engine::Component& component) {
  RemoveComponent<T>(component.Object());
}

void SetVisible(engine::SceneObject& go, bool value);
inline void SetVisible(const engine::Component& component, bool value) {
  SetVisible(component.Object(), value);
}
/// The same for a part that a template may lack.
template <class T>
void SetVisible(const Ref<T>& part, bool value) {
  if (part) {
    SetVisible(*part, value);
  }
}

/// Tints the parts of an effect that its author has marked by a name beginning with "color_".
void SetParticleColor(engine::SceneObject& root, engine::Color color);

}  // namespace Brimwork::BrimUtils
