// Keeps slider, field and count in step with each other.
#include "game/ui/base_slider_component.h"

#include <algorithm>
#include <cmath>

#include "base/parse_number.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_event_listener.h"
#include "framework/ui/window_description.h"
#include "game/ui/amount_format.h"
#include "util/ui/brim_gui_utils.h"
#include "util/ui/brim_utils.h"

// Holds one count of steps in _curCount and makes slider, buttons and field show it. Setup or
// SetupFor binds the widgets, turns amounts into steps and redraws through Refresh. Player input
// comes back through OnSliderChanged or TakeText, which change the count, mark it as chosen and
// tell the listeners of valueChanged. The buttons don't count themselves: they start and stop a
// proxy that is given the slider. ForbidInputChangedEvent keeps the part's own writes to the field
// from being read as typing.
REGISTER_PART(BaseSliderComponent);

namespace {

/// Without commas, and without what the player's language puts between thousands: the field shows those.
std::string WithoutSeparators(std::string text) {
  // The formatted 1000 serves as a sample of the separator: if it reads "1.000", the dot is
  // dropped and a typed "12.500" becomes "12500". Its digits must stay, hence the test for
  // isDigit.
  const std::string thousand = AmountFormat::Whole(1000);
  std::erase_if(text, [&thousand](char c) {
    const bool isDigit = c >= '0' && c <= '9';
    return c == ',' || (!isDigit && thousand.find(c) != std::string::npos);
  });
  return text;
}

/// A number with too many digits means the limit: who holds 9 wants all.
std::optional<int64_t> AmountIn(std::string_view text) {
  const bool isNegative = text.starts_with('-');
  // The search starts behind a minus sign, so only digits may follow it. Other long text is not a
  // number and gives no amount.
  const bool isTooLong = text.size() > 18 && text.find_first_not_of("0123456789", isNegative) == text.npos;
  using Limits = std::numeric_limits<int64_t>;
  const std::optional<int64_t> amount = ToLong(text);
  // A long number that still fits is taken as it is; only one that ToLong refuses becomes a limit,
  // which the caller then clamps.
  return amount || !isTooLong ? amount : isNegative ? Limits::min() : Limits::max();
}

}  // namespace

void BaseSliderComponent::Describe(WindowDescription<Self>& part) {
  part.Size(0, 56).Prefab("child_count_slider");
  part.Bind(FIELD(minusBtn), "p_btn_minus");
  part.Bind(FIELD(slider), "p_slider_track").SliderChanged(&Self::OnSliderChanged);
  part.Bind(FIELD(plusBtn), "p_btn_plus");
  // While typing, OnInputChanged decides whether the text counts already; on entry TakeText runs
  // in any case.
  part.Bind(FIELD(input), "p_input_count").TextChanged(&Self::OnInputChanged).TextEntered(&Self::TakeText);
  part.Bind(FIELD(maxCountTxt), "p_value_item_amount").Optional();
  part.Bind(FIELD(_displayText), "p_text_display").Optional();
}

void BaseSliderComponent::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("isEnabelInputChange", &Self::IsEnabelInputChange);
  type.Field("speedList", &Self::SpeedList);
}

void BaseSliderComponent::Bind() {
  // Setup calls this each time, so without the check the handlers would be attached again and
  // again.
  if (initialized) {
    return;
  }
  BaseComponent::Bind();
  input->contentType = engine::InputField::ContentType::IntegerNumber;
  auto& plus = UIEventListener::Get(plusBtn->Object());
  plus.onDown = To<&Self::OnPlusDown>(this);
  plus.onUp = To<&Self::OnButtonUp>(this);
  auto& minus = UIEventListener::Get(minusBtn->Object());
  minus.onDown = To<&Self::OnMinusDown>(this);
  minus.onUp = To<&Self::OnButtonUp>(this);
  // SpeedList is handed over only here, so it has to be filled before the first Bind.
  proxy->SetSpeedList(SpeedList);
  proxy->SecondsPerSpeed = 1;
}

// Keeps the minimum of the previous Setup, or 0 if there was none.
void BaseSliderComponent::Setup(int64_t curCount, int64_t maxCount, int64_t moveStep) {
  Setup(curCount, _minCount, maxCount, moveStep);
}

void BaseSliderComponent::Setup(int64_t curCount, int64_t minCount, int64_t maxCount, int64_t moveStep) {
  NLogger::Assert(curCount <= maxCount, "cur count should be less than max count");
  Bind();  // it may lie in a group that has never been shown
  _isChosen = false;
  // At least 1, because the amounts below and in TakeText are divided by it.
  MoveStep = std::max<int64_t>(moveStep, 1);
  _minCount = minCount;
  // The division drops the remainder: 17 with a MoveStep of 5 gives 3 steps, which CurMoveCount
  // turns into 15.
  _curCount = curCount / MoveStep;
  _maxCount = maxCount / MoveStep;
  CheckValidity();
  Refresh();
}

void BaseSliderComponent::SetupFor(int64_t thing, int64_t curCount, int64_t minCount, int64_t maxCount,
                                   int64_t moveStep) {
  Bind();
  curCount = std::min(curCount, maxCount);
  // Keeps the minimum from passing the maximum, which std::clamp below requires.
  minCount = std::min(minCount, maxCount);
  const bool isSame = std::exchange(_thing, thing) == thing;
  if (!isSame || !_isChosen) {
    return Setup(curCount, minCount, maxCount, moveStep);
  }
  // Text and choice are read before Setup, which overwrites the count and may rewrite the field.
  const std::string typed = input->GetText();
  const int64_t chosen = CurMoveCount();
  Setup(std::clamp(chosen, minCount, maxCount), minCount, maxCount, moveStep);
  // Setup has just reset the flag; without this the next call would drop the player's choice.
  _isChosen = true;
  // With 8 chosen, a new maximum of 20 leaves both the 8 and its text alone, while a maximum of 5
  // lowers the choice and lets the new number stand.
  if (CurMoveCount() == chosen) {
    ShowInField(typed);
  }
}

int64_t BaseSliderComponent::Clamped(int64_t steps) const {
  // The maximum is tested first, so it wins should the minimum lie above it.
  return steps > _maxCount ? _maxCount : std::max(steps, _minCount);
}

void BaseSliderComponent::SetCurCount(int64_t value) {
  _curCount = Clamped(value);
  // A count set by code is marked like one of the player's, so SetupFor keeps it too.
  _isChosen = true;
  Refresh();
}

void BaseSliderComponent::SetMaxCount(int64_t value) {
  _maxCount = value;
  _curCount = Clamped(_curCount);
  Refresh();
  CheckValidity();
}

void BaseSliderComponent::EnableInput(bool isEnabled) {
  input->SetEnabled(isEnabled);
}

void BaseSliderComponent::EnableChangeValue(bool isEnabled) {
  // Setup, SetupFor and SetMaxCount decide anew through CheckValidity whether slider and buttons
  // react, so a lock has to be set after them.
  EnableInput(isEnabled);
  slider->SetInteractable(isEnabled);
  BrimGUIUtils::ButtonEnable(*minusBtn, isEnabled);
  BrimGUIUtils::ButtonEnable(*plusBtn, isEnabled);
  BrimUtils::SetVisible(minusBtn, isEnabled);  // a fixed amount is only a bar and a number
  BrimUtils::SetVisible(plusBtn, isEnabled);
  BrimUtils::SetVisible(slider->handleRect, isEnabled);
  if (auto* box = input->Get<engine::Image>()) {
    box->SetEnabled(isEnabled);
  }
  using engine::TextAnchor;  // without its box, the number stands beside the maximum
  input->textComponent->SetAlignment(isEnabled ? TextAnchor::MiddleCenter : TextAnchor::MiddleRight);
}

void BaseSliderComponent::CheckValidity() {
  // With equal limits there is nothing to choose; the field is left as it is.
  const bool hasChoice = _minCount != _maxCount;
  slider->SetInteractable(hasChoice);
  BrimGUIUtils::ButtonEnable(*minusBtn, hasChoice);
  BrimGUIUtils::ButtonEnable(*plusBtn, hasChoice);
}

float BaseSliderComponent::SliderValue() const {
  // Equal limits would divide zero by zero, so a fixed amount fills the bar and a fixed zero
  // leaves it empty. Otherwise it is the share of the range: 6 between 1 and 11 gives 0.5.
  return _minCount == _maxCount ? (_maxCount > 0 ? 1.f : 0.f)
                                : static_cast<float>(static_cast<double>(_curCount - _minCount) /
                                                     static_cast<double>(_maxCount - _minCount));
}

void BaseSliderComponent::ShowInField(const std::string& text) {
  // The former value is put back rather than false, so a write within another write doesn't lift
  // the outer guard.
  const bool wasForbidden = std::exchange(ForbidInputChangedEvent, true);
  input->SetText(text);
  ForbidInputChangedEvent = wasForbidden;
}

void BaseSliderComponent::Refresh() {
  slider->SetValueWithoutNotify(SliderValue());
  // The proxy's position is set only when the range has changed, since the same count then lies
  // elsewhere on the slider.
  if (const int64_t range = _maxCount - _minCount; std::exchange(proxy->MaxSize, range) != range) {
    proxy->CurrentValue = SliderValue();  // a held button goes on from the same count
  }
  if (!input->IsFocused()) {  // what the player is typing counts once he is done
    ShowInField(AmountFormat::Short(CurMoveCount()));
  }
  if (maxCountTxt) {
    maxCountTxt->SetText("/" + AmountFormat::Short(_maxCount * MoveStep));
  }
}

void BaseSliderComponent::OnSliderChanged() {
  // At its end the slider means the maximum, also one that has more digits than a float holds.
  const float steps = static_cast<float>(_maxCount - _minCount) * slider->Value();
  _isChosen = true;
  // Between 1 and 11, a slider at 0.25 is 2.5 steps from the minimum, rounded to 2, so the count
  // is 3.
  _curCount = slider->Value() >= 1 ? _maxCount : _minCount + std::llrint(steps);  // halves to the even one
  ShowInField(AmountFormat::Whole(CurMoveCount()));
  valueChanged(_curCount);
}

void BaseSliderComponent::OnInputChanged() {
  if (IsEnabelInputChange) {
    TakeText();
  }
}

void BaseSliderComponent::TakeText() {
  if (ForbidInputChangedEvent) {
    return;
  }
  const std::string text = WithoutSeparators(input->GetText());
  // An empty field means 0, and text that is no number keeps the present amount.
  const int64_t amount = text.empty() ? 0 : AmountIn(text).value_or(CurMoveCount());
  // With a MoveStep of 5, a typed 23 becomes 4 steps, and the field then shows 20 if the limits
  // allow it.
  const int64_t before = std::exchange(_curCount, Clamped(amount / MoveStep));
  _isChosen = true;
  slider->SetValueWithoutNotify(SliderValue());
  const bool isCleared = _curCount == 0 && text.empty();  // the player is about to type another number
  ShowInField(isCleared ? "" : AmountFormat::Whole(CurMoveCount()));
  // The text may have changed its length, so the caret goes behind its last character.
  input->SetCaretPosition(std::numeric_limits<int>::max());
  if (_curCount != before) {
    valueChanged(_curCount);
  }
}

void BaseSliderComponent::Move(int direction) {
  // The slider's state also locks the buttons, so no move starts while the count is fixed.
  if (slider->Interactable()) {
    proxy->MaxSize = _maxCount - _minCount;
    proxy->Slider = slider;
    proxy->Play(direction);
  }
}

/// Back to a whole step: what several short touches have moved the slider beyond it would add up to one more.
void BaseSliderComponent::OnButtonUp(Ref<engine::SceneObject>) {
  proxy->Stop();
  slider->SetValueWithoutNotify(SliderValue());
}

void BaseSliderComponent::OnFrame() {
  proxy->FrameTick();
}
