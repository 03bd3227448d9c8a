// Counts the notches of a wheel.
#include "framework/ui/wheel_steps.h"

#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/ui/scroll_view.h"

namespace Brimwork {

// Adds up wheel deltas and hands whole notches to onTurned, while the scroll view itself stays
// still.
REGISTER_COMPONENT(WheelSteps);

void WheelSteps::OnAwake() {
  Get<engine::ScrollView>()->scrollSensitivity = 0;
}

void WheelSteps::OnScroll(engine::PointerEvent& event) {
  _turned -= event.scrollDelta.y;
  // trunc keeps the sign: three deltas of -0.4 give one step of 1 and leave about 0.2.
  if (const float whole = std::trunc(_turned); whole != 0) {
    _turned -= whole;
    onTurned(static_cast<int>(whole));
  }
}

}  // namespace Brimwork
