// UIExtension: more everyday work on widgets: reparenting, deep search, controls switched off, centred
// scrolling.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "base/delegate.h"
#include "engine/scene/transform.h"

namespace engine {
class Animator;
class ScrollView;
class Selectable;
class Toggle;
}  // namespace engine

namespace UIExtension {

/// Destroys the children whose names are not listed, and releases those that are parts of windows.
void DestroyChilds(engine::Transform& root, const std::vector<std::string>& excludeNames = {});
/// Moves an object to the middle of another one, unscaled.
void SetParentEx(engine::Transform& root, engine::Transform* parent);

/// By name or path, here or further down; null when there is none.
engine::Transform* FindEx(engine::Transform& root, std::string_view name);
void FindAllEx(engine::Transform& root, std::vector<engine::Transform*>& list, std::string_view name);
/// The object itself or the nearest one above with that name.
engine::Transform* FindParent(engine::Transform& root, std::string_view name);
template <class T>
T* FindParent(const engine::Transform& root) {
  return root.Object().GetInParents<T>(true);
}
template <class T>
T& EnsureComponent(engine::SceneObject& gameObject) {
  return gameObject.GetOrAdd<T>();
}
template <class T>
T& EnsureComponent(const engine::Component& part) {
  return part.Object().GetOrAdd<T>();
}

/// A control that is switched off lets touches through.
void SetDisable(engine::Selectable& button, bool disable);
/// Seconds; 0 for a clip that the animator doesn't have.
float GetClipLength(const engine::Animator* animator, std::string_view clip_name);

/// Brings an item to the middle of a scroll view, along an axis: 0 horizontal, 1 vertical.
void CenterOnImmediate(engine::ScrollView& scroll, const engine::RectTransform& target_item, int axis);
/// The same before the next picture, once the item has its place, and never beyond the content's ends.
void CenterOn(engine::ScrollView& scroll, const engine::RectTransform& target_item, int axis);
/// Moves the content of a scroll view so far, or until the player moves it himself. One glides at a time.
void Glide(engine::ScrollView& scroll, engine::Vector2 distance, float seconds);
void DelayRebuildLayout(engine::RectTransform& transform, Delegate<void()> callBack = {});

void SetHeight(engine::RectTransform& transform, float h);
/// Switches a toggle without its group taking notice.
void SetValueNoneGroup(engine::Toggle& toggle, bool value);

/// Adds all entries of `target`. Throws at a key that is there already; the entries before it stay.
template <class Map>
void AddRange(Map& map, const Map& target) {
  for (const auto& [key, value] : target) {
    if (map.contains(key)) {
      throw std::invalid_argument("AddRange: the map has this key already");
    }
    map[key] = value;
  }
}

}  // namespace UIExtension
