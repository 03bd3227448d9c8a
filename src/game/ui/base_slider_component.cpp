// Keeps slider, field and count in step with each other.
#include "game/ui/base_slider_component.h"

#include <algorithm>
#include <cmath>

#include "base/json.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_event_listener.h"
#include "framework/ui/window_description.h"
#include "util/format/num_utils.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(BaseSliderComponent);

namespace {

/// Marks a piece of work for as long as it lasts.
class Flag {
 public:
  explicit Flag(bool& flag) : _flag(flag), _before(flag) { _flag = true; }
  ~Flag() { _flag = _before; }
  Flag(const Flag&) = delete;
  Flag& operator=(const Flag&) = delete;

 private:
  bool& _flag;
  bool _before;
};

}  // namespace

void BaseSliderComponent::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(minusBtn), "p_btn_minus").Text("-").Size(56, 56);
  part.Bind(FIELD(slider), "p_slider").SliderChanged(&Self::OnSliderChanged);
  part.Bind(FIELD(plusBtn), "p_btn_plus").Text("+").Size(56, 56);
  part.Bind(FIELD(input), "p_input_count")
      .TextChanged(&Self::OnInputChanged)
      .TextEntered(&Self::OnInputFinished);
  part.Bind(FIELD(maxCountTxt), "p_value_item_amount").Optional();
  part.Bind(FIELD(_displayText), "p_text_display").Optional().Hidden();
}

void BaseSliderComponent::Bind() {
  if (initialized) {
    return;
  }
  BaseComponent::Bind();
  auto& plus = UIEventListener::Get(plusBtn->Object());
  plus.onDown = To<&Self::OnPlusDown>(this);
  plus.onUp = To<&Self::OnButtonUp>(this);
  auto& minus = UIEventListener::Get(minusBtn->Object());
  minus.onDown = To<&Self::OnMinusDown>(this);
  minus.onUp = To<&Self::OnButtonUp>(this);
  proxy->SetSpeedList(SpeedList);
  proxy->SecondsPerSpeed = 1;
}

void BaseSliderComponent::Setup(int64_t curCount, int64_t maxCount, int64_t moveStep) {
  Setup(curCount, _minCount, maxCount, moveStep);
}

void BaseSliderComponent::Setup(int64_t curCount, int64_t minCount, int64_t maxCount, int64_t moveStep) {
  NLogger::Assert(curCount <= maxCount, "cur count should be less than max count");
  MoveStep = std::max<int64_t>(moveStep, 1);
  _minCount = minCount;
  _curCount = curCount / MoveStep;
  _maxCount = maxCount / MoveStep;
  CheckValidity();
  Refresh();
}

int64_t BaseSliderComponent::Clamped(int64_t steps) const {
  return steps > _maxCount ? _maxCount : std::max(steps, _minCount);
}

void BaseSliderComponent::SetCurCount(int64_t value) {
  _curCount = Clamped(value);
  Refresh();
}

void BaseSliderComponent::SetMinCount(int64_t value) {
  _minCount = value;
  CheckValidity();
  Refresh();
}

void BaseSliderComponent::SetMaxCount(int64_t value) {
  _maxCount = value;
  proxy->MaxSize = value;
  _curCount = Clamped(_curCount);
  Refresh();
  CheckValidity();
}

void BaseSliderComponent::EnableInput(bool isEnabled) {
  input->SetEnabled(isEnabled);
}

void BaseSliderComponent::EnableChangeValue(bool isEnabled) {
  EnableInput(isEnabled);
  slider->SetInteractable(isEnabled);
  minusBtn->SetInteractable(isEnabled);
  plusBtn->SetInteractable(isEnabled);
}

void BaseSliderComponent::CheckValidity() {
  const bool hasChoice = _minCount != _maxCount;
  slider->SetInteractable(hasChoice);
  BrimGUIUtils::ButtonEnable(*minusBtn, hasChoice);
  BrimGUIUtils::ButtonEnable(*plusBtn, hasChoice);
}

float BaseSliderComponent::SliderValue() const {
  return _minCount == _maxCount ? 1.f
                                : static_cast<float>(static_cast<double>(_curCount - _minCount) /
                                                     static_cast<double>(_maxCount - _minCount));
}

void BaseSliderComponent::ShowAmount(bool isShort) {
  const auto rule = isShort ? NumRuleType::SHOW_ADVANCED_ABBR : NumRuleType::SHOW_ORIGINAL_NUMBERS;
  input->SetText(NumUtils::Format(CurMoveCount(), rule, RoundOffType::TRUNC_MANTISSA));
}

void BaseSliderComponent::Refresh() {
  const Flag writesSlider(ForbidSliderChangeeEvent);
  const Flag writesInput(ForbidInputChangedEvent);
  slider->SetValueWithoutNotify(SliderValue());
  ShowAmount(true);
  if (maxCountTxt) {
    maxCountTxt->SetText(
        "/" + NumUtils::Format(_maxCount, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::TRUNC_MANTISSA));
  }
}

void BaseSliderComponent::OnSliderChanged() {
  if (ForbidSliderChangeeEvent) {
    return;
  }
  const float steps = static_cast<float>(_maxCount - _minCount) * slider->Value();
  _curCount = _minCount + static_cast<int64_t>(std::nearbyint(steps));  // halves go to the even neighbour
  const Flag writesInput(ForbidInputChangedEvent);
  ShowAmount(false);
  valueChanged(_curCount);
}

void BaseSliderComponent::OnInputChanged() {
  if (IsEnabelInputChange) {
    TakeText();
  }
}

void BaseSliderComponent::OnInputFinished() {
  TakeText();
}

void BaseSliderComponent::TakeText() {
  if (ForbidInputChangedEvent) {
    return;
  }
  std::string text = input->GetText();
  std::erase(text, ',');
  const int64_t amount = text.empty() ? 0 : Json(text).AsLong(CurMoveCount());
  const int64_t steps = Clamped(amount / MoveStep);
  const bool hasChanged = steps != _curCount;
  {
    const Flag writesInput(ForbidInputChangedEvent);
    if (hasChanged) {
      _curCount = steps;
      const Flag writesSlider(ForbidSliderChangeeEvent);
      slider->SetValueWithoutNotify(SliderValue());
    }
    if (_curCount == 0 && text.empty()) {
      input->SetText("");  // the player is about to type another number
    } else {
      ShowAmount(false);
    }
    input->SetCaretPosition(std::numeric_limits<int>::max());
  }
  if (hasChanged) {
    valueChanged(_curCount);
  }
}

void BaseSliderComponent::Move(int direction) {
  if (slider->Interactable()) {
    proxy->MaxSize = _maxCount - _minCount;
    proxy->Slider = slider;
    proxy->Play(direction);
  }
}

void BaseSliderComponent::OnFrame() {
  proxy->FrameTick();
}
