// Scales the button under the finger.
#include "framework/ui/ui_button.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace Brimwork {

REGISTER_COMPONENT(UIButton);

namespace {

/// A long button shrinks less, so that a finger near its end is still on it when it is lifted.
float LeastScale(const engine::SceneObject& button) {
  constexpr float MostShrinking = 12;
  const engine::RectTransform* rect = engine::RectOf(button);
  return rect ? 1 - MostShrinking / std::max({rect->Size().x, rect->Size().y, MostShrinking}) : 0;
}

}  // namespace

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

/// What is hidden below a finger doesn't hear that it is lifted.
void UIButton::OnDisable() {
  if (IsPressed() || _tween.IsPlaying()) {
    _tween.Stop();
    Place().SetLocalScale(_originScale);
  }
  Button::OnDisable();
}

void UIButton::ScaleTo(float factor) {
  _tween.Stop();
  _tween = engine::TweenScale(Place(), _originScale * factor, scaleDuration);
}

void UIButton::OnPointerDown(engine::PointerEvent& event) {
  ScaleTo(std::max(scaleFactor, LeastScale(Object())));
  Button::OnPointerDown(event);
}

void UIButton::OnPointerUp(engine::PointerEvent& event) {
  ScaleTo(1);
  Button::OnPointerUp(event);
}

}  // namespace Brimwork
