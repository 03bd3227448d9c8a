// WheelSteps: for a scroll view that always rests with one of its cells in the middle. The wheel doesn't move
// its content, but tells by how many cells it has been turned.
#pragma once

#include "base/delegate.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

namespace Brimwork {

class WheelSteps : public engine::Component, public engine::IScrollHandler {
 public:
  Delegate<void(int)> onTurned;

  void OnAwake() override;
  void OnScroll(engine::PointerEvent& event) override;

 private:
  float _turned = 0;  // a touchpad turns it by small parts
};

}  // namespace Brimwork
