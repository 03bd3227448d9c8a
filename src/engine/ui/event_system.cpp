// Follows every finger from its first touch to its last.
#include "engine/ui/event_system.h"

#include <algorithm>
#include <map>

#include "engine/frame.h"
#include "engine/gui/tool_gui.h"
#include "engine/input/input.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/enter_button.h"
#include "engine/ui/graphic.h"
#include "engine/ui/quick_taps.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/selectable.h"

namespace engine {
namespace {

// Once a frame, Run passes each touch to Follow, then lets a mouse hover and scroll, and last
// updates the selected object. Follow finds the widget below the finger, and from there a touch
// goes through Press, Drag and Release, which call the handlers of the widgets. What has to last
// between frames is kept per finger in the map of pointers, while the selected object is shared by
// all of them. The mouse's hovering has an entry of its own, apart from that of its pressed
// button, so that pointing doesn't disturb a press.
constexpr int MouseFinger = -1;
constexpr int MouseButton = 0;
constexpr float MouseGripPixels = 5;
constexpr float DoubleClickInches = 0.2f;  // that a hand slips between the two clicks
constexpr float RestingSpeed = 50;         // units a second; a list that creeps to its end seems to rest

// Outlives the touch: Release empties what belongs to one press, but the click count and the time
// and place of the last click stay, so that the next touch with this id can continue them.
struct Pointer {
  PointerEvent event;
  std::vector<Ref<SceneObject>> entered;  // the widget below the finger and all around it
  Ref<SceneObject> clickable;             // who would get the click
  std::vector<Ref<ScrollView>> caught;    // the lists around the place where it came down
  // Far enough back that the first click can't continue another: at 0.1 seconds after the start it
  // is 1.1 seconds away, more than DoubleClickTime.
  double lastClick = -1;
  Vector2 lastPlace{0};
};

std::map<int, Pointer> pointers;
Ref<SceneObject> selected;

void SetHit(Pointer& pointer, SceneObject* hit) {
  pointer.event.hit = hit;
  std::vector<Ref<SceneObject>> around;
  for (const Transform* place = hit ? &hit->Place() : nullptr; place != nullptr; place = place->Parent()) {
    around.emplace_back(&place->Object());
  }
  // The new list is in place before any handler runs. Widgets in both lists hear nothing: from one
  // button to another in the same panel, the first gets an exit, the second an enter, and the
  // panel neither.
  const std::vector<Ref<SceneObject>> before = std::exchange(pointer.entered, around);
  const auto contains = [](const auto& list, const Ref<SceneObject>& object) {
    return std::find(list.begin(), list.end(), object) != list.end();
  };
  for (const Ref<SceneObject>& object : before) {
    if (object && !contains(around, object)) {
      EventSystem::Execute(*object, &IPointerExitHandler::OnPointerExit, pointer.event);
    }
  }
  for (const Ref<SceneObject>& object : around) {
    if (object && !contains(before, object)) {
      EventSystem::Execute(*object, &IPointerEnterHandler::OnPointerEnter, pointer.event);
    }
  }
}

/// Whoever taps it goes on typing, also while it is switched off.
bool BelongsToSelected(const SceneObject* hit) {
  const auto* enter = selected && hit ? selected->Get<EnterButton>() : nullptr;
  return enter != nullptr && enter->button && hit->Place().IsChildOf(enter->button->Place());
}

/// Stops the lists around the pointer. True if any was running: then the player means nothing in it.
bool CatchLists(Pointer& pointer) {
  bool wasRunning = false;
  for (const Ref<SceneObject>& object : pointer.entered) {
    if (auto* list = object ? object->Get<ScrollView>() : nullptr) {
      pointer.caught.emplace_back(list);
      // The speed has to be read before StopMovement. At 60 units a second the press only stops
      // the list, at 30 it also reaches the widget.
      wasRunning = wasRunning || glm::length(list->Velocity()) > RestingSpeed;
      list->StopMovement();
    }
  }
  return wasRunning;
}

void Press(Pointer& pointer, bool isStray) {
  PointerEvent& event = pointer.event;
  event.pressPosition = event.position;
  event.isDragging = false;
  SceneObject* hit = event.hit.Get();
  // Set before the early return below, so that a press which only stops a list can still turn into
  // a drag.
  event.dragged = EventSystem::FindHandler<IDragHandler>(hit);
  // CatchLists stands first because it must run for stray presses too: it stops the lists and
  // records them for IsCaught.
  if (CatchLists(pointer) || isStray) {
    return;
  }
  if (selected && EventSystem::FindHandler<ISelectHandler>(hit) != selected.Get() &&
      !BelongsToSelected(hit)) {
    EventSystem::Select(nullptr);
  }
  pointer.clickable = EventSystem::FindHandler<IPointerClickHandler>(hit);
  const Ref<SceneObject> pressed = EventSystem::FindHandler<IPointerDownHandler>(hit);
  // A widget that only takes clicks counts as pressed too, so that Drag can let go of it when a
  // list around it takes over the finger.
  event.pressed = pressed ? pressed : pointer.clickable;
  EventSystem::ExecuteUpwards(hit, &IPointerDownHandler::OnPointerDown, event);
}

void Release(Pointer& pointer, bool mayClick) {
  PointerEvent& event = pointer.event;
  pointer.caught.clear();
  if (event.pressed) {
    EventSystem::Execute(*event.pressed, &IPointerUpHandler::OnPointerUp, event);
  }
  const SceneObject* below = EventSystem::FindHandler<IPointerClickHandler>(event.hit.Get());
  // A click needs the same handler below the finger at both ends of the touch. Sliding off a
  // button and lifting there clicks nothing.
  if (mayClick && pointer.clickable && pointer.clickable == below) {
    const double now = Time::RealSinceStartup();
    // Quick and close by: at 100 dots per inch, the second press may lie up to 20 pixels from the
    // first. The count is set before the handler runs, so that it can ask IsDoubleClick.
    const bool goesOn =
        now - pointer.lastClick < EventSystem::DoubleClickTime &&
        glm::distance(event.pressPosition, pointer.lastPlace) <= DoubleClickInches * Screen::Dpi();
    event.clickCount = goesOn ? event.clickCount + 1 : 1;
    pointer.lastClick = now;
    pointer.lastPlace = event.pressPosition;
    EventSystem::Execute(*pointer.clickable, &IPointerClickHandler::OnPointerClick, event);
  }
  if (event.isDragging && event.dragged) {
    EventSystem::Execute(*event.dragged, &IEndDragHandler::OnEndDrag, event);
  }
  event.isDragging = false;
  event.pressed = event.dragged = pointer.clickable = nullptr;
}

/// How far a pointer may slip before it drags. Handles and the selecting of text have no click to lose by
/// following a mouse sooner, but a press that means nothing has to be dragged on purpose.
float SlipOf(const PointerEvent& event) {
  const float slip = EventSystem::DragInches * Screen::Dpi();
  const auto* control = event.dragged->Get<Selectable>();
  const bool isHandle = dynamic_cast<const IDragHandler*>(control) != nullptr;
  if (!isHandle || !Input::IsMouse(event.pointerId)) {
    return slip;
  }
  // At 100 dots per inch the usual slip is 6 pixels. A mouse on a handle needs 5, or 12 if its
  // press meant nothing.
  return event.pressed ? MouseGripPixels : 2 * slip;
}

void Drag(Pointer& pointer) {
  PointerEvent& event = pointer.event;
  if (!event.dragged) {
    return;
  }
  if (!event.isDragging) {
    if (glm::length(event.position - event.pressPosition) < SlipOf(event)) {
      return;
    }
    event.isDragging = true;
    if (!event.pressed) {  // a tap that means nothing presses nothing until it has become a drag
      event.pressed = event.dragged;
      EventSystem::Execute(*event.dragged, &IPointerDownHandler::OnPointerDown, event);
    }
    if (event.pressed && event.pressed != event.dragged) {
      // The finger belongs to the dragged one from now on: a button inside a list is let go.
      EventSystem::Execute(*event.pressed, &IPointerUpHandler::OnPointerUp, event);
      // Without a clickable widget, Release can't click the button that was just let go.
      event.pressed = pointer.clickable = nullptr;
    }
    EventSystem::Execute(*event.dragged, &IBeginDragHandler::OnBeginDrag, event);
  }
  // Asked again because a handler above may have destroyed the dragged object. A finger that rests
  // during a drag causes no call.
  if (event.dragged && event.delta != Vector2(0)) {
    EventSystem::Execute(*event.dragged, &IDragHandler::OnDrag, event);
  }
}

SceneObject* TopWidgetAt(const Vector2& position) {
  const std::vector<Graphic*> widgets =
      ToolGui::Covers(position) ? std::vector<Graphic*>() : Canvas::WidgetsAt(position);
  return widgets.empty() ? nullptr : &widgets.front()->Object();
}

void Follow(const Touch& touch) {
  Pointer& pointer = pointers[touch.id];
  PointerEvent& event = pointer.event;
  event.pointerId = touch.id;
  event.position = touch.position;
  event.delta = touch.delta;
  // A resting finger keeps its hit, even if the widgets below it move.
  if (touch.phase != Touch::Phase::Stationary) {
    SetHit(pointer, TopWidgetAt(touch.position));
  }
  if (touch.phase == Touch::Phase::Began) {
    Press(pointer, QuickTaps::IsStray(touch));
    return;
  }
  // Runs for the last movement too, so a finger that slips far enough just as it lifts ends a drag
  // and doesn't click.
  Drag(pointer);
  if (!touch.IsDown()) {
    Release(pointer, touch.phase == Touch::Phase::Ended && !event.isDragging);
    // Only after Release, which compares the hit with the widget that was pressed.
    SetHit(pointer, nullptr);
  }
}

/// A mouse without a pressed button only points.
void FollowMouse() {
  Pointer& pointer = pointers[MouseFinger];
  pointer.event.pointerId = MouseFinger;
  // Taken before the position is overwritten, which still holds the last frame's place.
  pointer.event.delta = Input::PointerPosition() - pointer.event.position;
  pointer.event.position = Input::PointerPosition();
  // While anything touches, hovering hits nothing, so a widget isn't entered by the touch and the
  // mouse at once. The wheel therefore looks up its widget itself.
  SetHit(pointer, Input::Touches().empty() ? TopWidgetAt(pointer.event.position) : nullptr);
  if (Input::Scroll() != 0) {
    pointer.event.scrollDelta = {0, Input::Scroll()};
    EventSystem::ExecuteUpwards(TopWidgetAt(pointer.event.position), &IScrollHandler::OnScroll,
                                pointer.event);
  }
}

void Run() {
  for (const Touch& touch : Input::Touches()) {
    Follow(touch);
  }
  if (Input::HasMouse()) {
    FollowMouse();
  }
  if (selected) {
    EventSystem::Execute(*selected, &IUpdateSelectedHandler::OnUpdateSelected);
  }
}

const FrameTask events(Phase::Events, &Run);

}  // namespace

std::vector<WidgetHit> EventSystem::RaycastAll(const Vector2& screen) {
  std::vector<WidgetHit> hits;
  for (Graphic* widget : Canvas::WidgetsAt(screen)) {
    hits.push_back({&widget->Object(), widget->Object().Layer()});
  }
  return hits;
}

bool EventSystem::IsDoubleClick() {
  const Touch* button = Input::IsMouse(MouseButton) ? Input::FindTouch(MouseButton) : nullptr;
  return button != nullptr && !button->IsDown() && pointers[MouseButton].event.clickCount > 1;
}

bool EventSystem::IsCaught(const ScrollView& list) {
  return std::ranges::any_of(pointers, [&list](const auto& entry) {
    return std::ranges::any_of(entry.second.caught, [&list](const auto& held) { return held == &list; });
  });
}

Ref<SceneObject> EventSystem::Selected() {
  return selected;
}

void EventSystem::Select(Ref<SceneObject> object) {
  // Selecting the button that belongs to the selected field changes nothing, so the field keeps
  // the keys.
  if (selected == object || BelongsToSelected(object.Get())) {
    return;
  }
  const Ref<SceneObject> before = std::exchange(selected, object);
  if (before) {
    Execute(*before, &IDeselectHandler::OnDeselect);
  }
  // OnDeselect may have selected something else by now; then this object isn't told that it is
  // selected.
  if (object && selected == object) {
    Execute(*object, &ISelectHandler::OnSelect);
  }
}

SceneObject* EventSystem::ParentOf(const SceneObject& object) {
  const Transform* parent = object.Place().Parent();
  return parent ? &parent->Object() : nullptr;
}

}  // namespace engine
