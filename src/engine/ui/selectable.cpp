// States of controls.
#include "engine/ui/selectable.h"

#include <set>
#include <utility>

#include "engine/scene/component_type.h"
#include "engine/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/graphic.h"
#include "engine/ui/quick_taps.h"

namespace engine {
namespace {

/// In this frame. A list that is filled again shows them again at once, and nobody sees them go.
struct {
  // No frame has this number, so nothing counts as hidden before the first OnDisable.
  int64_t frame = -1;
  std::set<int64_t> controls;
} hidden;

}  // namespace

REGISTER_COMPONENT(Selectable);

void Selectable::SetInteractable(bool isInteractable) {
  if (_interactable != isInteractable) {
    _interactable = isInteractable;
    Refresh();
  }
}

bool Selectable::IsInteractable() const {
  return _interactable && CanvasGroup::AllowsInteraction(Object());
}

void Selectable::OnAwake() {
  if (!targetGraphic) {
    targetGraphic = Get<Graphic>();
  }
}

void Selectable::OnEnable() {
  // The ids of an older frame stay until the next OnDisable, so the frame is compared too. Hidden
  // and shown in frame 120, a control isn't noticed; shown in 121, it is.
  if (hidden.frame != Time::FrameCount() || !hidden.controls.contains(Object().Id())) {
    QuickTaps::Notice(Object());
  }
  Refresh();
}

void Selectable::OnDisable() {
  // A control that is hidden under the finger must not come back looking pressed.
  _isPressed = _isInside = false;
  // The exchange stores the present frame and returns the former one, so only the first control
  // hidden in a frame clears the list.
  if (std::exchange(hidden.frame, Time::FrameCount()) != Time::FrameCount()) {
    hidden.controls.clear();
  }
  hidden.controls.insert(Object().Id());
  Refresh();
}

void Selectable::OnPointerDown(PointerEvent&) {
  if (IsInteractable()) {
    EventSystem::Select(&Object());
  }
  // Noted even when the control isn't interactable; Refresh decides what is shown.
  _isPressed = true;
  Refresh();
}

void Selectable::OnPointerUp(PointerEvent&) {
  _isPressed = false;
  Refresh();
}

void Selectable::OnPointerEnter(PointerEvent&) {
  _isInside = true;
  Refresh();
}

void Selectable::OnPointerExit(PointerEvent&) {
  _isInside = false;
  Refresh();
}

void Selectable::Refresh() {
  if (!targetGraphic || transition == Transition::None) {
    return;
  }
  // Disabled comes before all else. A pressed control loses its pressed look when the pointer
  // leaves it, and regains it if the pointer returns before it is released.
  targetGraphic->SetTint(!IsInteractable()         ? colors.disabled
                         : _isPressed && _isInside ? colors.pressed
                         : _isInside               ? colors.highlighted
                                                   : colors.normal);
}

void Selectable::Describe(ComponentDescription<Selectable>& type) {
  // Goes through the setter, so a change also refreshes the tint; without a targetGraphic, Refresh
  // does nothing.
  type.Property("interactable", &Selectable::Interactable, &Selectable::SetInteractable);
  type.Field("targetGraphic", &Selectable::targetGraphic);
  type.Field("transition", &Selectable::transition);
}

}  // namespace engine
