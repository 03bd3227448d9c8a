// ProgressBarTweenProxy: moves a slider ever faster while a button is held.
#pragma once

#include <cstdint>
#include <vector>

#include "base/ref.h"
#include "engine/ui/widgets_fwd.h"
#include "framework/core/brim_object.h"
#include "framework/core/ticker.h"

namespace Brimwork {

class ProgressBarTweenProxy : public BrimObject, public ITicker {
 public:
  Ref<engine::Slider> Slider;  // its range is 0..1
  int64_t MinSize = 0;
  int64_t MaxSize = 0;
  double CurrentValue = 0;
  int BaseValue = 1;
  /// How long each speed of the list lasts; at least one frame.
  float SecondsPerSpeed = 0;

  void SetSpeedList(const std::vector<int>& list);
  int GetSpeed() const { return direction * speeds[static_cast<size_t>(SpeedIndex())] * BaseValue; }
  int SpeedIndex() const;

  /// Starts to move up (1) or down (-1). A target of -1 is the end of the range.
  void Play(int direction, float targetValue = -1);
  void Stop() { RemoveEventHandler(); }
  /// To be called once a frame by the owner.
  void FrameTick();
  /// Speeds the movement up.
  void Tick(float delta) override;

 private:
  void AddEventHandler();
  void RemoveEventHandler();
  void OnUpdateHandler();
  bool IsPastTarget(double value) const {
    return direction < 1 ? value < _targetValue : value > _targetValue;
  }

  float _targetValue = 1;
  std::vector<int> speeds{1, 3, 5, 9, 13, 19, 27, 37, 50, 70, 100, 140, 190};
  int speedIndex = 0;
  float _secondsAtSpeed = 0;
  bool needUpdate = false;
  bool regEvent = false;
  bool isRuning = false;
  bool isInit = false;
  int direction = 1;
};

}  // namespace Brimwork
