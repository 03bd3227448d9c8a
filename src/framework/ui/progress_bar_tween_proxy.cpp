// The first step, the steady movement and its growing speed.
#include "framework/ui/progress_bar_tween_proxy.h"

#include <algorithm>
#include <utility>

#include "engine/time.h"
#include "engine/ui/slider.h"
#include "framework/core/game_facade.h"

namespace Brimwork {

// Moves a slider towards a target, first by one step at once, then steadily and ever faster. Play
// sets the target and registers a ticker; from then on Tick raises the speed, and FrameTick moves
// the slider. Passing the target or calling Stop takes the ticker off again.
void ProgressBarTweenProxy::SetSpeedList(const std::vector<int>& list) {
  if (!list.empty()) {
    speeds = list;
  }
}

// The last speed stays in use once the list runs out. An empty list would give -1 here, so
// SetSpeedList ignores one.
int ProgressBarTweenProxy::SpeedIndex() const {
  return std::min(speedIndex, static_cast<int>(speeds.size()) - 1);
}

void ProgressBarTweenProxy::Play(int newDirection, float targetValue) {
  if (!Slider || Slider->Value() == targetValue) {
    return;
  }
  speedIndex = 0;
  _secondsAtSpeed = 0;
  direction = newDirection;
  isRuning = true;
  const float least = MaxSize > 0 ? static_cast<float>(MinSize) / static_cast<float>(MaxSize) : 0;
  _targetValue = targetValue != -1 ? targetValue : direction >= 1 ? 1 : least;
  // A movement under way only takes the new direction and target and falls back to the first
  // speed; the step at once belongs to a fresh start.
  if (isInit) {
    return;
  }
  if (MaxSize > 0) {
    // With MaxSize 100 and BaseValue 1, a press at 0.5 moves up to 0.51.
    CurrentValue =
        Slider->Value() + static_cast<double>(direction) * BaseValue / static_cast<double>(MaxSize);
    if (IsPastTarget(CurrentValue)) {
      Slider->SetValue(_targetValue);
      return;
    }
    Slider->SetValue(static_cast<float>(CurrentValue));
    // FrameTick follows in this frame, whose time passed before the press.
    CurrentValue -= engine::Time::Delta() * (GetSpeed() / static_cast<double>(MaxSize));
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

void ProgressBarTweenProxy::Tick(float delta) {
  _secondsAtSpeed += delta;
  if (_secondsAtSpeed >= SecondsPerSpeed) {
    _secondsAtSpeed = 0;
    ++speedIndex;
  }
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
  // With BaseValue 1 and MaxSize 100, speed 5 adds 0.005 in a frame of 0.1 seconds.
  CurrentValue = MaxSize > 0 ? CurrentValue + engine::Time::Delta() * (GetSpeed() / range) : direction * 1e9;
  if (IsPastTarget(CurrentValue)) {
    isRuning = false;
    RemoveEventHandler();
    // Set back to the target before the slider gets it, so the slider doesn't overshoot.
    CurrentValue = _targetValue;
  }
  Slider->SetValue(static_cast<float>(CurrentValue));
}

}  // namespace Brimwork
