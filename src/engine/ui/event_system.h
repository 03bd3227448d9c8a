// EventSystem: turns touches into events of widgets, and knows which widget is selected.
#pragma once

#include <vector>

#include "engine/log.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

namespace engine {

class ScrollView;

struct WidgetHit {
  Ref<SceneObject> object;
  int layer = 0;
};

struct EventSystem {
  static constexpr float DragInches = 0.06f;      // movement up to this is still a click
  static constexpr double DoubleClickTime = 0.3;  // seconds

  /// Everything that a touch at a point of the screen would hit, the topmost first.
  static std::vector<WidgetHit> RaycastAll(const Vector2& screen);

  /// Whether the click under way follows quickly on another one of the mouse at its place. A control that one
  /// click chooses and the next one lets go ignores it.
  static bool IsDoubleClick();

  /// Whether a pointer came down anywhere in it and holds it in place.
  static bool IsCaught(const ScrollView& list);

  /// The control that typed text and keys go to; none when there is none.
  static Ref<SceneObject> Selected();
  static void Select(Ref<SceneObject> object);

  /// The nearest object from one upwards with a working handler; null when there is none.
  template <class Handler>
  static SceneObject* FindHandler(SceneObject* object);
  /// Calls all working handlers of an object.
  template <class Handler, class... A>
  static void Execute(SceneObject& object, void (Handler::*call)(A...), std::type_identity_t<A>... arguments);
  /// Does so for the nearest object that has any, and returns it.
  template <class Handler>
  static SceneObject* ExecuteUpwards(SceneObject* object, void (Handler::*call)(PointerEvent&),
                                     PointerEvent& event);

 private:
  static SceneObject* ParentOf(const SceneObject& object);
};

template <class Handler>
SceneObject* EventSystem::FindHandler(SceneObject* object) {
  for (; object != nullptr; object = ParentOf(*object)) {
    for (const auto& component : object->Components()) {
      if (component->IsActiveAndEnabled() && dynamic_cast<Handler*>(component.get()) != nullptr) {
        return object;
      }
    }
  }
  return nullptr;
}

template <class Handler, class... A>
void EventSystem::Execute(SceneObject& object, void (Handler::*call)(A...),
                          std::type_identity_t<A>... arguments) {
  const auto components = object.Components();  // a handler may add or remove some
  for (const auto& component : components) {
    auto* handler = dynamic_cast<Handler*>(component.get());
    if (handler != nullptr && component->IsAlive() && component->IsActiveAndEnabled()) {
      Guarded(component->Type().Name(), [&] { (handler->*call)(arguments...); });
    }
  }
}

template <class Handler>
SceneObject* EventSystem::ExecuteUpwards(SceneObject* object, void (Handler::*call)(PointerEvent&),
                                         PointerEvent& event) {
  SceneObject* handler = FindHandler<Handler>(object);
  if (handler != nullptr) {
    Execute<Handler, PointerEvent&>(*handler, call, event);
  }
  return handler;
}

}  // namespace engine
