// Shows, hides and greys any widget, part or object.
#pragma once

#include "util/ui/brim_gui_utils.h"

using Brimwork::BrimUtils::SetVisible;

/// A grey button still takes clicks, so that it can say what is missing; BrimGUIUtils::ButtonEnable stops
/// them.
inline void SetGray(engine::SceneObject& object, bool isGray) {
  isGray ? BrimGUIUtils::SetGray(object) : BrimGUIUtils::ResetGray(object);
}
inline void SetGray(const engine::Component& widget, bool isGray) {
  SetGray(widget.Object(), isGray);
}
template <class T>
void SetGray(const Ref<T>& widget, bool isGray) {
  SetGray(*widget, isGray);
}
