// Clicks of buttons.
#include "engine/ui/button.h"

#include "engine/scene/component_type.h"

namespace engine {

// Sends clicks from code and from pointers down one path, which calls the listeners only while the
// button can be used.
REGISTER_COMPONENT(Button);

void Button::Click() {
  PointerEvent event;
  OnPointerClick(event);
}

void Button::OnPointerClick(PointerEvent&) {
  if (IsActiveAndEnabled() && IsInteractable()) {
    onClick();
  }
}

void Button::Describe(ComponentDescription<Button>& type) {
  type.Base<Selectable>();
}

}  // namespace engine
