// Decides whether a touch was a tap or a drag.
#include "game/features/city/interactive_trigger.h"

#include "engine/input/input.h"
#include "engine/scene/component_type.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/gestures/gesture_utils.h"
#include "game/ui/scene/touch_circle_window.h"

REGISTER_COMPONENT(InteractiveTrigger);

namespace {

engine::Vector3 MousePosition() {
  return {engine::Input::PointerPosition(), 0};
}

}  // namespace

void InteractiveTrigger::Describe(engine::ComponentDescription<InteractiveTrigger>& type) {
  type.Message("SimulateClick", &InteractiveTrigger::SimulateClick);
}

void InteractiveTrigger::SetReceiver(IInteractiveableReceiver& receiver) {
  _receiver = &receiver;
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
  return owner && owner->IsAlive() ? std::shared_ptr<IInteractiveableReceiver>(owner, _receiver) : nullptr;
}

void InteractiveTrigger::SimulateClick() {
  if (const auto receiver = Receiver()) {
    receiver->OnClick(Object());
  }
}

void InteractiveTrigger::OnPointerPress() {
  _isCovered = GestureManager::Instance().IsPointerOverGameObject(engine::Input::PointerPosition());
  _lastMousePosition = MousePosition();
  if (const auto receiver = Receiver()) {
    receiver->OnMouseDown(Object());
  }
}

void InteractiveTrigger::OnPointerHold() {
  const engine::Vector3 delta = MousePosition() - _lastMousePosition;
  _lastMousePosition = MousePosition();
  if (glm::length(delta) > GestureUtils::MoveTolerance()) {
    _lastDragging = true;
    if (const auto receiver = Receiver()) {
      receiver->OnDrag(Object(), delta);
    }
  }
}

void InteractiveTrigger::OnPointerTap() {
  const auto receiver = Receiver();
  if (receiver && !_lastDragging && !_isCovered &&
      !GestureManager::Instance().IsPointerOverGameObject(engine::Input::PointerPosition())) {
    TouchCircleUtils::CloseOpenCityTouchCircle();  // of the object that was tapped before
    receiver->OnClick(Object());
  }
}

void InteractiveTrigger::OnPointerHover() {
  if (const auto receiver = Receiver()) {
    receiver->OnHover(Object());
  }
}
