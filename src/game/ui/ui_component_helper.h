// UIComponentHelper: puts parts such as icons into the slots of a window.
//
//   _icon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s", *_iconRoot);
#pragma once

#include <string_view>

#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"

namespace UIComponentHelper {

/// A new object from a template; null when there is none.
engine::SceneObject* Create(std::string_view path);
/// Puts an object into a slot, at the place that it has in its template.
void Place(engine::SceneObject& object, engine::Transform& parent, bool replaceChildren);

template <class T>
T* CreateChildren(std::string_view path, engine::Transform& parent) {
  engine::SceneObject* object = Create(path);
  if (object == nullptr) {
    return nullptr;
  }
  Place(*object, parent, false);
  return object->Get<T>();
}

/// The same, in place of whatever the slot holds. It keeps that when the part can't be made.
template <class T>
T* CreateInstanceReplaceChildren(std::string_view path, engine::Transform& parent) {
  engine::SceneObject* object = Create(path);
  if (object == nullptr) {
    return nullptr;
  }
  Place(*object, parent, true);
  return object->Get<T>();
}

}  // namespace UIComponentHelper
