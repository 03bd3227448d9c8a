// UIComponentHelper: puts parts such as icons into the slots of a window.
//
//   _icon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s", *_iconRoot);
#pragma once

#include <string_view>

#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"

namespace UIComponentHelper {

/// A new object from a template in a slot, at the place that it has in its template. Null when there is no
/// such template; the slot then keeps what it holds.
engine::SceneObject* Create(std::string_view path, engine::Transform& parent, bool replaceChildren);

template <class T>
T* CreateChildren(std::string_view path, engine::Transform& parent) {
  engine::SceneObject* object = Create(path, parent, false);
  return object ? object->Get<T>() : nullptr;
}

/// The same, in place of whatever the slot holds.
template <class T>
T* CreateInstanceReplaceChildren(std::string_view path, engine::Transform& parent) {
  engine::SceneObject* object = Create(path, parent, true);
  return object ? object->Get<T>() : nullptr;
}

/// For a slot that keeps its icon: makes it from the class's own template when it is first needed.
template <class T>
T* CreateOnce(Ref<T>& icon, engine::Transform& parent) {
  if (!icon) {
    icon = CreateInstanceReplaceChildren<T>(T::Prefab, parent);
  }
  return icon.Get();
}

}  // namespace UIComponentHelper
