// States of state buttons.
#include "framework/ui/state_button.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/ui/image.h"

namespace Brimwork {

// Clicks, ChangeState and ResetState all pass through SetState(int) into the private SetState(),
// which brings the number into range, puts the sprite or angle on the image and then calls
// StateChangeCallBack. useRotation decides which list, Rotation or States, gives the number of
// states.
REGISTER_COMPONENT(StateButton);

engine::Image* StateButton::Image() {
  // The button's target graphic goes before an Image found by Get; a search without result is
  // repeated at the next call.
  if (!image) {
    image = targetGraphic.As<engine::Image>() ? targetGraphic.As<engine::Image>() : Get<engine::Image>();
  }
  return image.Get();
}

void StateButton::OnPointerClick(engine::PointerEvent& event) {
  Button::OnPointerClick(event);
  ChangeState();  // also while the button is switched off
}

void StateButton::ChangeState() {
  SetState(stateValue + 1);
}

void StateButton::SetState(int index) {
  stateValue = index;
  SetState();
}

void StateButton::SetState() {
  const size_t count = useRotation ? Rotation.size() : States.size();
  if (count == 0) {
    return;
  }
  // With three states, a click on state 2 gives 3, which starts again at 0.
  if (stateValue < 0 || static_cast<size_t>(stateValue) >= count) {
    stateValue = 0;
  }
  const auto index = static_cast<size_t>(stateValue);
  engine::Image* shown = Image();
  if (useRotation) {
    if (shown != nullptr) {
      shown->Place().SetLocalEulerAngles({0, 0, static_cast<float>(Rotation[index])});
    }
  } else {
    // An empty entry keeps the old picture and isn't reported.
    if (!States[index]) {
      return;
    }
    if (shown != nullptr) {
      shown->SetSprite(States[index]);
      if (useImageSize) {
        shown->SetNativeSize();
      }
    }
  }
  StateChangeCallBack(stateValue);
}

void StateButton::Describe(engine::ComponentDescription<StateButton>& type) {
  type.Base<engine::Button>();
  type.Field("States", &StateButton::States);
  type.Field("Rotation", &StateButton::Rotation);
  type.Field("useImageSize", &StateButton::useImageSize);
  type.Field("useRotation", &StateButton::useRotation);
}

}  // namespace Brimwork
