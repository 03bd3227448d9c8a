// Scales the button under the finger.
#include "framework/ui/ui_button.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace Brimwork {

REGISTER_COMPONENT(UIButton);

void UIButton::Describe(engine::ComponentDescription<UIButton>& type) {
  type.Base<engine::Button>();
  type.Field("scaleFactor", &UIButton::scaleFactor);
  type.Field("scaleDuration", &UIButton::scaleDuration);
  type.Message("OnScaleChanged", &UIButton::OnScaleChanged);
}

void UIButton::OnAwake() {
  Button::OnAwake();
  OnScaleChanged();
}

void UIButton::OnScaleChanged() {
  _originScale = Place().LocalScale();
}

void UIButton::ScaleTo(float factor) {
  _tween.Stop();
  _tween = engine::TweenScale(Place(), _originScale * factor, scaleDuration);
}

void UIButton::OnPointerDown(engine::PointerEvent& event) {
  ScaleTo(scaleFactor);
  Button::OnPointerDown(event);
}

void UIButton::OnPointerUp(engine::PointerEvent& event) {
  ScaleTo(1);
  Button::OnPointerUp(event);
}

}  // namespace Brimwork
