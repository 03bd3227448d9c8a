// EventTrigger: takes every event of its object. Derived classes keep those that they want.
#pragma once

#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

namespace engine {

// Answers eleven kinds of events with empty methods, of which a derived class overrides those it
// needs. EventSystem looks for handlers by their type and not by what they do, so while enabled
// even an empty one ends the search upwards: a drag that starts here doesn't reach an object
// above. The wheel isn't among them and passes on.
class EventTrigger : public Component,
                     public IPointerEnterHandler,
                     public IPointerExitHandler,
                     public IPointerDownHandler,
                     public IPointerUpHandler,
                     public IPointerClickHandler,
                     public IBeginDragHandler,
                     public IDragHandler,
                     public IEndDragHandler,
                     public ISelectHandler,
                     public IDeselectHandler,
                     public IUpdateSelectedHandler {
 public:
  void OnPointerEnter(PointerEvent&) override {}
  void OnPointerExit(PointerEvent&) override {}
  void OnPointerDown(PointerEvent&) override {}
  void OnPointerUp(PointerEvent&) override {}
  void OnPointerClick(PointerEvent&) override {}
  void OnBeginDrag(PointerEvent&) override {}
  void OnDrag(PointerEvent&) override {}
  void OnEndDrag(PointerEvent&) override {}
  void OnSelect() override {}
  void OnDeselect() override {}
  void OnUpdateSelected() override {}
};

}  // namespace engine
