// What a finger or the mouse does, and the interfaces of components that want to know.
//
// The nearest object from the hit widget upwards that has a handler of an event gets it, and all its handlers
// do. A child that takes drags thereby shadows the scroll view around it.
#pragma once

#include "base/ref.h"
#include "engine/math.h"

namespace engine {

class SceneObject;

struct PointerEvent {
  int pointerId = 0;         // the finger; 0 is the mouse or the first one
  Vector2 position{0};       // pixels of the screen, from its lower left corner
  Vector2 delta{0};          // movement since the last event
  Vector2 pressPosition{0};  // where it went down
  Vector2 scrollDelta{0};    // of the wheel
  bool isDragging = false;   // it has moved too far for a click
  int clickCount = 0;        // 2 for a double click
  Ref<SceneObject> hit;      // the widget below it
  Ref<SceneObject> pressed;  // who got OnPointerDown
  Ref<SceneObject> dragged;  // who gets the drags
};

struct IPointerEnterHandler {
  virtual ~IPointerEnterHandler() = default;
  virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct IPointerExitHandler {
  virtual ~IPointerExitHandler() = default;
  virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct IPointerDownHandler {
  virtual ~IPointerDownHandler() = default;
  virtual void OnPointerDown(PointerEvent& event) = 0;
};
struct IPointerUpHandler {
  virtual ~IPointerUpHandler() = default;
  virtual void OnPointerUp(PointerEvent& event) = 0;
};
/// Down and up on the same object, without a drag between.
struct IPointerClickHandler {
  virtual ~IPointerClickHandler() = default;
  virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct IBeginDragHandler {
  virtual ~IBeginDragHandler() = default;
  virtual void OnBeginDrag(PointerEvent& event) = 0;
};
struct IDragHandler {
  virtual ~IDragHandler() = default;
  virtual void OnDrag(PointerEvent& event) = 0;
};
struct IEndDragHandler {
  virtual ~IEndDragHandler() = default;
  virtual void OnEndDrag(PointerEvent& event) = 0;
};
struct IScrollHandler {
  virtual ~IScrollHandler() = default;
  virtual void OnScroll(PointerEvent& event) = 0;
};
/// The object became the selected one: the last that was pressed and can be selected.
struct ISelectHandler {
  virtual ~ISelectHandler() = default;
  virtual void OnSelect() = 0;
};
struct IDeselectHandler {
  virtual ~IDeselectHandler() = default;
  virtual void OnDeselect() = 0;
};
/// Called once per frame while selected.
struct IUpdateSelectedHandler {
  virtual ~IUpdateSelectedHandler() = default;
  virtual void OnUpdateSelected() = 0;
};

}  // namespace engine
