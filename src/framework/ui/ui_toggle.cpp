// Listens to the toggle.
#include "framework/ui/ui_toggle.h"

#include "engine/scene/component_type.h"
#include "engine/ui/toggle.h"

namespace Brimwork {

// On waking, finds a toggle through its object and subscribes to it; switching on passes the
// stored user data to the callback, switching off does nothing.
REGISTER_COMPONENT(UIToggle);

void UIToggle::OnAwake() {
  _toggle = Object().GetInChildren<engine::Toggle>(true);
  if (_toggle) {
    _toggle->onValueChanged.Add(To<&UIToggle::OnValueChanged>(this));
  }
}

void UIToggle::OnValueChanged(bool isOn) {
  if (isOn) {
    _callback(_userData);
  }
}

}  // namespace Brimwork
