// Progress bars and the driver of held buttons.
#include "framework/ui/progress_bar.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/time.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/slider.h"
#include "framework/core/game_facade.h"

namespace Brimwork {

REGISTER_COMPONENT(ProgressBar);
REGISTER_COMPONENT(CalibrationProgressBar);

void ProgressBar::Describe(engine::ComponentDescription<ProgressBar>& type) {
  type.Field("RootLayout", &ProgressBar::RootLayout);
}

void ProgressBar::OnAwake() {
  if (!RootLayout) {
    RootLayout = Object().GetInChildren<engine::LayoutGroup>(true);
  }
  for (const auto& child : RootLayout ? RootLayout->Place().Children() : Place().Children()) {
    _allChildren.emplace_back(child.get());
  }
}

void ProgressBar::SetValue(float value) {
  const auto shown = static_cast<int>(std::floor(static_cast<float>(_allChildren.size()) * value));
  for (int i = 0; i < static_cast<int>(_allChildren.size()); ++i) {
    if (_allChildren[static_cast<size_t>(i)]) {
      _allChildren[static_cast<size_t>(i)]->SetActive(i < shown);
    }
  }
}

void CalibrationProgressBar::Describe(engine::ComponentDescription<CalibrationProgressBar>& type) {
  type.Field("slider", &CalibrationProgressBar::slider);
  type.Field("divider", &CalibrationProgressBar::divider);
  type.Field("layout", &CalibrationProgressBar::layout);
  type.Field("division", &CalibrationProgressBar::_division);
}

void CalibrationProgressBar::OnEnable() {
  CalculateProgress();
  GenerateDivisions();
}

void CalibrationProgressBar::SetDivision(int division) {
  division = std::max(division, 1);
  if (_division != division) {
    _division = division;
    CalculateProgress();
    GenerateDivisions();
  }
}

void CalibrationProgressBar::SetValue(int value) {
  if (_value != value) {
    _value = value;
    CalculateProgress();
  }
}

void CalibrationProgressBar::CalculateProgress() {
  if (slider) {
    slider->SetValue(std::clamp(static_cast<float>(_value) / static_cast<float>(_division), 0.f, 1.f));
  }
}

void CalibrationProgressBar::GenerateDivisions() {
  if (!layout) {
    return;
  }
  for (const auto& mark : std::vector(layout->Place().Children())) {
    mark->Place().SetParent(nullptr);
    engine::Destroy(Ref<engine::SceneObject>(mark.get()));
  }
  if (!divider || _division == 1) {
    return;
  }
  for (int i = 1; i < _division; ++i) {
    engine::SceneObject& mark = engine::Instantiate(*divider, &layout->Place());
    mark.SetLayer(Object().Layer(), true);
    mark.SetActive(true);
  }
  const float width = engine::RectOf(layout->Object())->Size().x;
  const float markWidth = engine::RectOf(*divider)->Size().x;
  const auto parts = static_cast<float>(_division);
  layout->SetSpacing((width - markWidth * parts) / parts);
}

void ProgressBarTweenProxy::SetSpeedList(const std::vector<int>& list) {
  if (!list.empty()) {
    speeds = list;
  }
}

int ProgressBarTweenProxy::SpeedIndex() const {
  return std::min(speedIndex, static_cast<int>(speeds.size()) - 1);
}

void ProgressBarTweenProxy::Play(int newDirection, float targetValue) {
  if (!Slider || Slider->Value() == targetValue) {
    return;
  }
  speedIndex = 0;
  direction = newDirection;
  isRuning = true;
  const float least = MaxSize > 0 ? static_cast<float>(MinSize) / static_cast<float>(MaxSize) : 0;
  _targetValue = targetValue != -1 ? targetValue : direction >= 1 ? 1 : least;
  if (isInit) {
    return;
  }
  if (MaxSize > 0) {
    CurrentValue =
        Slider->Value() + static_cast<double>(direction) * BaseValue / static_cast<double>(MaxSize);
    if (IsPastTarget(CurrentValue)) {
      Slider->SetValue(_targetValue);
      return;
    }
    Slider->SetValue(static_cast<float>(CurrentValue));
  }
  AddEventHandler();
  isInit = true;
}

void ProgressBarTweenProxy::AddEventHandler() {
  needUpdate = true;
  if (!std::exchange(regEvent, true)) {
    GameFacade::Instance().AddTicker(this);
  }
}

void ProgressBarTweenProxy::RemoveEventHandler() {
  needUpdate = false;
  speedIndex = 0;
  isInit = false;
  if (std::exchange(regEvent, false)) {
    GameFacade::Instance().RemoveTicker(this);
  }
}

void ProgressBarTweenProxy::Tick(float) {
  ++speedIndex;
}

void ProgressBarTweenProxy::FrameTick() {
  if (needUpdate) {
    OnUpdateHandler();
  }
}

void ProgressBarTweenProxy::OnUpdateHandler() {
  if (!isRuning || !Slider) {
    return;
  }
  // Without a range the first step reaches the end.
  const double range = static_cast<double>(MaxSize);
  CurrentValue = MaxSize > 0 ? CurrentValue + engine::Time::Delta() * (GetSpeed() / range) : direction * 1e9;
  if (IsPastTarget(CurrentValue)) {
    isRuning = false;
    RemoveEventHandler();
    CurrentValue = _targetValue;
  }
  Slider->SetValue(static_cast<float>(CurrentValue));
}

}  // namespace Brimwork
