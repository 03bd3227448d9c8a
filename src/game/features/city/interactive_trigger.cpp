// Decides whether a touch was a tap or a drag.
#include "game/features/city/interactive_trigger.h"

#include "engine/input/input.h"
#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "engine/ui/event_system.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/gestures/gesture_utils.h"
#include "game/features/city/city_terrain.h"
#include "game/ui/scene/touch_circle_window.h"

// Sorts the pointer events of one scene object into clicks, drags and hovers and hands them to a
// receiver that may disappear at any time. A press records the starting point and whether UI
// covered it. Holds then update two separate drag flags, and the tap picks one of them by the kind
// of pointer. A tap has to arrive before the release, which clears the flag for quick movement.
REGISTER_COMPONENT(InteractiveTrigger);

/// Whether the touch at this place is the mouse's.
static bool IsMouseAt(engine::Vector2 place) {
  const engine::Touch* mouse = engine::Input::IsMouse(0) ? engine::Input::FindTouch(0) : nullptr;
  return mouse && mouse->position == place;
}

void InteractiveTrigger::Describe(engine::ComponentDescription<InteractiveTrigger>& type) {
  type.Message("SimulateClick", &InteractiveTrigger::SimulateClick);
}

void InteractiveTrigger::SetReceiver(IInteractiveableReceiver& receiver) {
  _receiver = &receiver;
  // The cast throws std::bad_cast for a receiver that is not a Managed. This weak reference
  // decides whether the raw pointer beside it may still be used.
  _receiverOwner = dynamic_cast<Managed&>(receiver).weak_from_this();
  receiver.RegisterObject(Object());
}

bool InteractiveTrigger::SetReceiver(engine::SceneObject* model, IInteractiveableReceiver& receiver) {
  auto* trigger = model ? model->GetInChildren<InteractiveTrigger>(true) : nullptr;
  if (trigger) {
    trigger->SetReceiver(receiver);
  }
  return trigger != nullptr;
}

std::shared_ptr<IInteractiveableReceiver> InteractiveTrigger::Receiver() const {
  const auto owner = _receiverOwner.lock();
  // Shares ownership with the owner but points at the interface, so the receiver outlives the
  // callback it is in.
  return owner && owner->IsAlive() ? std::shared_ptr<IInteractiveableReceiver>(owner, _receiver) : nullptr;
}

void InteractiveTrigger::SimulateClick() {
  if (const auto receiver = Receiver()) {
    receiver->OnClick(Object());
  }
}

void InteractiveTrigger::OnPointerPress(engine::Vector2 finger) {
  _isCovered = GestureManager::Instance().IsPointerOverGameObject(finger);
  _lastMousePosition = {finger, 0};
  _pressPosition = finger;
  _hasMovedView = false;
  if (const auto receiver = Receiver()) {
    receiver->OnMouseDown(Object());
  }
}

void InteractiveTrigger::NoteWay(engine::Vector2 finger) {
  const float slip = engine::EventSystem::DragInches * engine::Screen::Dpi();
  // Stays set once the limit is passed: moving back to the starting point does not turn the drag
  // into a click again.
  _hasMovedView = _hasMovedView || glm::distance(finger, _pressPosition) > slip;
}

void InteractiveTrigger::OnPointerHold(engine::Vector2 finger) {
  const engine::Vector3 delta = engine::Vector3(finger, 0) - _lastMousePosition;
  _lastMousePosition = {finger, 0};
  NoteWay(finger);
  // Measures the step since the last event, not the whole way, so a slow finger can travel far
  // without dragging.
  if (glm::length(delta) > GestureUtils::MoveTolerance()) {
    _lastDragging = true;
    if (const auto receiver = Receiver()) {
      receiver->OnDrag(Object(), delta);
    }
  }
}

void InteractiveTrigger::OnPointerTap(engine::Vector2 finger) {
  const auto receiver = Receiver();
  NoteWay(finger);
  const bool isDrag = IsMouseAt(finger) ? _hasMovedView : _lastDragging;
  if (receiver && !isDrag && !_isCovered && !GestureManager::Instance().IsPointerOverGameObject(finger)) {
    // Comes before OnClick, or it would also close a menu that the receiver opens there.
    TouchCircleUtils::CloseOpenCityTouchCircle();  // of the object that was tapped before
    receiver->OnClick(Object());
  }
}

void InteractiveTrigger::OnPointerHover() {
  if (const auto receiver = Receiver()) {
    receiver->OnHover(Object());
  }
}

bool InteractiveTrigger::IsGround() const {
  return Get<CityTerrainMarker>() != nullptr;
}
