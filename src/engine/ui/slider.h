// Slider: chooses a number by dragging a handle. Scrollbar: shows and moves the visible part of something
// longer.
#pragma once

#include "base/delegate.h"
#include "engine/scene/transform.h"
#include "engine/ui/selectable.h"

namespace engine {

enum class SlideDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

class Slider : public Selectable, public IBeginDragHandler, public IDragHandler, public IEndDragHandler {
 public:
  float Value() const { return _value; }
  /// Cut to the range; listeners are told when it changes.
  void SetValue(float value) { Set(value, true); }
  void SetValueWithoutNotify(float value) { Set(value, false); }
  float MinValue() const { return _minValue; }
  float MaxValue() const { return _maxValue; }
  void SetMaxValue(float value);
  void SetWholeNumbers(bool isWhole);
  /// The value's place in the range, 0..1.
  float NormalizedValue() const;
  void SetNormalizedValue(float value) { SetValue(_minValue + (_maxValue - _minValue) * value); }

  Signal<float> onValueChanged;

  SlideDirection direction = SlideDirection::LeftToRight;
  /// Stretched from the start to the value; it lies in an area that is as long as the whole range.
  Ref<RectTransform> fillRect;
  Ref<RectTransform> handleRect;

  void OnAwake() override;
  void OnEnable() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent&) override {}
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent&) override {}
  static void Describe(ComponentDescription<Slider>& type);

 private:
  void Set(float value, bool notifies);
  void ShowValue();
  void Follow(const PointerEvent& event);

  float _minValue = 0;
  float _maxValue = 1;
  float _value = 0;
  bool _wholeNumbers = false;
  float _grip = 0;  // where the handle was taken, from its centre
};

class Scrollbar : public Selectable, public IBeginDragHandler, public IDragHandler, public IEndDragHandler {
 public:
  /// Place of the visible part, 0..1.
  float Value() const { return _value; }
  void SetValue(float value) { Set(value, true); }
  void SetValueWithoutNotify(float value) { Set(value, false); }
  /// Share of the visible part, 0..1.
  float Size() const { return _size; }
  void SetSize(float size);

  Signal<float> onValueChanged;

  SlideDirection direction = SlideDirection::LeftToRight;
  Ref<RectTransform> handleRect;

  void OnEnable() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent&) override {}
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent&) override {}
  static void Describe(ComponentDescription<Scrollbar>& type);

 private:
  void Set(float value, bool notifies);
  void ShowValue();
  void Follow(const PointerEvent& event);

  float _value = 0;
  float _size = 0.2f;
  float _grip = 0;
};

}  // namespace engine
