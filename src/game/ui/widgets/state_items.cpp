// Looks that are applied on change.
#include "game/ui/widgets/state_items.h"

#include <utility>

#include "engine/ui/button.h"
#include "util/ui/brim_gui_utils.h"
#include "util/ui/ui_extension.h"

// Both classes store the new state first and touch the widget only if it differs from the old one.
// Default is stored but applied to nothing, so Disable, Default, Disable disables the button
// twice.
void ButtonStateItem::SetState(State newState) {
  if (std::exchange(_state, newState) != newState && _button && newState != State::Default) {
    UIExtension::SetDisable(*_button, newState == State::Disable);
  }
}

void ImageStateItem::SetState(State newState) {
  if (std::exchange(_state, newState) == newState || !_gameObject || newState == State::Default) {
    return;
  }
  newState == State::Gray ? BrimGUIUtils::SetGray(*_gameObject) : BrimGUIUtils::ResetGray(*_gameObject);
}
