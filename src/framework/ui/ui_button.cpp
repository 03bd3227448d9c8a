// Small behaviours for touches.
#include "framework/ui/ui_button.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/time.h"
#include "engine/ui/toggle.h"
#include "framework/core/coroutine_manager.h"

namespace Brimwork {

REGISTER_COMPONENT(UIButton);
REGISTER_COMPONENT(UIToggle);
REGISTER_COMPONENT(TipsEventTrigger);
REGISTER_COMPONENT(Spin);

namespace {

constexpr float kLongPress = 0.7f;  // seconds of real time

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

void TipsEventTrigger::Describe(engine::ComponentDescription<TipsEventTrigger>& type) {
  type.Base<engine::Selectable>();
  type.Field("type", &TipsEventTrigger::type);
}

void TipsEventTrigger::AddListener(const Delegate<void()>& listener) {
  m_OnClick.Clear();
  if (listener) {
    m_OnClick.Add(listener);
    type = PointerType::Press;
  }
}

void TipsEventTrigger::RegisterData(Delegate<void()> tipsCallback, const Delegate<void()>& clickCallback,
                                    TipsFilterDelegate filter, PointerType pointerType) {
  type = pointerType;
  callback = std::move(tipsCallback);
  tipsFilter = std::move(filter);
  if (clickCallback) {
    AddListener(clickCallback);
  }
}

void TipsEventTrigger::OpenTips() {
  if (!tipsFilter || tipsFilter()) {
    callback();
  }
}

void TipsEventTrigger::OnPointerClick(engine::PointerEvent&) {
  if (type == PointerType::Press) {
    m_OnClick();
  } else {
    OpenTips();
  }
}

void TipsEventTrigger::OnPointerDown(engine::PointerEvent&) {
  if (type != PointerType::Click && _pressing == 0) {
    _pressing = CoroutineManager::Start(WaitForPress(this));
  }
}

void TipsEventTrigger::OnPointerUp(engine::PointerEvent&) {
  StopWaiting();
}
void TipsEventTrigger::OnDestroy() {
  StopWaiting();
}

void TipsEventTrigger::StopWaiting() {
  if (_pressing != 0) {
    CoroutineManager::Stop(_pressing);
    _pressing = 0;
  }
}

engine::Routine TipsEventTrigger::WaitForPress(Ref<TipsEventTrigger> self) {
  co_await engine::RealSeconds(kLongPress);
  if (self) {
    self->OpenTips();
  }
}

void Spin::Describe(engine::ComponentDescription<Spin>& type) {
  type.Field("rotationsPerSecond", &Spin::rotationsPerSecond);
  type.Field("ignoreTimeScale", &Spin::ignoreTimeScale);
}

void Spin::Stop() {
  _stop = true;
  Place().SetRotation(engine::noRotation);
}

void Spin::OnFrame() {
  if (!_stop) {
    const float seconds = ignoreTimeScale ? engine::Time::UnscaledDelta() : engine::Time::Delta();
    Place().SetRotation(Place().Rotation() * engine::Euler(rotationsPerSecond * 360.f * seconds));
  }
}

}  // namespace Brimwork
