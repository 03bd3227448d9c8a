// BaseSliderComponent: lets the player choose how many, by sliding, by plus and minus, or by typing.
//
// It counts steps; the field shows amounts, which are steps times MoveStep.
#pragma once

#include <cstdint>
#include <limits>

#include "framework/ui/base_component.h"
#include "framework/ui/progress_bar_tween_proxy.h"

class BaseSliderComponent : public BaseComponent {
 public:
  using Self = BaseSliderComponent;
  using Listener = Delegate<void(int64_t steps)>;

  // Amounts; they are cut down to whole steps.
  void Setup(int64_t curCount, int64_t maxCount, int64_t moveStep);
  /// `minCount` is a number of steps.
  void Setup(int64_t curCount, int64_t minCount, int64_t maxCount, int64_t moveStep);
  /// For an open window, whose limits may change: what the player has chosen for the same thing stays as long
  /// as it's possible. Any number that tells the things apart will do. The maximum limits the other two.
  void SetupFor(int64_t thing, int64_t curCount, int64_t minCount, int64_t maxCount, int64_t moveStep = 1);

  // Steps. Listeners are not told of what code sets.
  int64_t CurCount() const { return _curCount; }
  void SetCurCount(int64_t value);
  int64_t MinCount() const { return _minCount; }
  int64_t MaxCount() const { return _maxCount; }
  void SetMaxCount(int64_t value);
  /// The chosen amount.
  int64_t CurMoveCount() const { return _curCount * MoveStep; }
  void SetCurMoveCount(int64_t value) { SetCurCount(value / MoveStep); }

  void EnableInput(bool isEnabled);
  void EnableChangeValue(bool isEnabled);
  void AddChangedListener(const Listener& listener) { valueChanged.Add(listener); }
  void RemoveChangedListener(const Listener& listener) { valueChanged.Remove(listener); }

  /// The player has chosen another number of steps.
  Signal<int64_t> valueChanged;

  /// Every typed character counts at once, not only the finished number.
  bool IsEnabelInputChange = false;
  /// Speeds of held buttons; empty keeps the usual ones.
  std::vector<int> SpeedList;

  void Bind() override;
  void FeedData(const DataObject&) override {}
  void OnFrame() override;
  void OnDisable() override { proxy->Stop(); }
  static void Describe(WindowDescription<Self>& part);
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  int64_t Clamped(int64_t steps) const;
  float SliderValue() const;
  void ShowInField(const std::string& text);
  void Refresh();
  void CheckValidity();
  void OnSliderChanged();
  void OnInputChanged();
  void TakeText();
  void OnPlusDown(Ref<engine::SceneObject>) { Move(1); }
  void OnMinusDown(Ref<engine::SceneObject>) { Move(-1); }
  void OnButtonUp(Ref<engine::SceneObject>);
  void Move(int direction);

  int64_t _curCount = 0;
  int64_t _minCount = 0;
  int64_t _maxCount = std::numeric_limits<int64_t>::max();
  int64_t MoveStep = 1;
  int64_t _thing = 0;
  bool _isChosen = false;  // by the player, since Setup
  std::shared_ptr<ProgressBarTweenProxy> proxy = std::make_shared<ProgressBarTweenProxy>();
  bool ForbidInputChangedEvent = false;  // while the part itself writes to the field

  Ref<engine::Button> minusBtn;
  Ref<engine::Button> plusBtn;
  Ref<engine::Slider> slider;
  Ref<engine::InputField> input;
  Ref<engine::Text> _displayText;
  Ref<engine::Text> maxCountTxt;
};
