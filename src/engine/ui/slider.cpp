// Handles that are dragged along a line.
#include "engine/ui/slider.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/ui/canvas.h"

namespace engine {

// Turns a pointer's position into a share of the area around a handle, and a share back into
// anchors. In both widgets a press stores the grip, Follow subtracts it from the pointer's place,
// and Set cuts the value, stores it, shows it and then tells the listeners. A slider's grip counts
// from the value's place, a scrollbar's from the start of its handle.
REGISTER_COMPONENT(Slider);
REGISTER_COMPONENT(Scrollbar);

namespace {

int AxisOf(SlideDirection direction) {
  // Relies on the order of the enumerators: both horizontal directions stand before BottomToTop.
  return direction < SlideDirection::BottomToTop ? 0 : 1;
}
bool IsReversed(SlideDirection direction) {
  return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}

/// Anchors a rectangle to a part of its parent, measured in the direction.
void AnchorPart(RectTransform& rect, SlideDirection direction, float from, float to) {
  Vector2 min(0);
  Vector2 max(1);
  const int axis = AxisOf(direction);
  // Reversed, the part is mirrored and its ends change places, so that min stays below max: 0 to
  // 0.3 becomes 0.7 to 1. The other axis keeps the full 0 to 1.
  min[axis] = IsReversed(direction) ? 1 - to : from;
  max[axis] = IsReversed(direction) ? 1 - from : to;
  rect.SetAnchors(min, max);
}

/// Where a pointer is along a rectangle, 0..1 in the direction.
float PlaceAlong(const RectTransform& area, SlideDirection direction, const Vector2& screen) {
  const int axis = AxisOf(direction);
  const Rect rect = area.GetRect();
  const float length = rect.Size()[axis];
  if (length <= 0) {
    return 0;
  }
  // Not cut here: a pointer outside the area gives less than 0 or more than 1, and the callers cut
  // the result after taking off the grip.
  const float place = (Canvas::ScreenToLocal(area, screen)[axis] - rect.Min()[axis]) / length;
  return IsReversed(direction) ? 1 - place : place;
}

const RectTransform* ParentRect(const Ref<RectTransform>& rect) {
  return rect ? dynamic_cast<const RectTransform*>(rect->Parent()) : nullptr;
}

}  // namespace

void Slider::OnAwake() {
  Selectable::OnAwake();
  // The inner max keeps the upper bound from falling below the lower one, which std::clamp doesn't
  // allow. No listener is told here.
  _value = std::clamp(_value, _minValue, std::max(_minValue, _maxValue));
}

void Slider::OnEnable() {
  Selectable::OnEnable();
  ShowValue();
}

void Slider::SetMaxValue(float value) {
  _maxValue = value;
  Set(_value, true);
  // Needed even when the value stays, because its place moves with the range: 5 is half of 0 to
  // 10, but a quarter of 0 to 20.
  ShowValue();
}

void Slider::SetWholeNumbers(bool isWhole) {
  _wholeNumbers = isWhole;
  Set(_value, true);
}

float Slider::NormalizedValue() const {
  return _maxValue > _minValue ? std::clamp((_value - _minValue) / (_maxValue - _minValue), 0.f, 1.f) : 0;
}

void Slider::Set(float value, bool notifies) {
  value = std::clamp(value, _minValue, std::max(_minValue, _maxValue));
  if (_wholeNumbers) {
    value = std::round(value);
  }
  // Compared after cutting and rounding, so a drag from 5 to 5.2 in whole numbers neither redraws
  // nor tells anyone.
  if (value == _value) {
    return;
  }
  _value = value;
  ShowValue();
  if (notifies) {
    onValueChanged(_value);
  }
}

void Slider::ShowValue() {
  const float place = NormalizedValue();
  if (fillRect) {
    AnchorPart(*fillRect, direction, 0, place);
  }
  if (handleRect) {
    // Both ends are the same, so the handle is anchored to a single place along the axis, while
    // the fill stretches from the start.
    AnchorPart(*handleRect, direction, place, place);
  }
}

void Slider::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  _grip = 0;
  if (!IsInteractable()) {
    return;
  }
  // A press on the handle changes no value. At 0.55 with the value's place at 0.5 the grip is
  // 0.05, which Follow takes off again. A press elsewhere leaves the grip at 0, so the value goes
  // straight to the pointer.
  if (handleRect && handleRect->GetRect().Contains(Canvas::ScreenToLocal(*handleRect, event.position))) {
    if (const RectTransform* area = ParentRect(handleRect)) {
      _grip = PlaceAlong(*area, direction, event.position) - NormalizedValue();  // the handle doesn't jump
    }
    return;
  }
  Follow(event);
}

void Slider::OnDrag(PointerEvent& event) {
  if (IsInteractable()) {
    Follow(event);
  }
}

void Slider::Follow(const PointerEvent& event) {
  // The handle's parent is the measure, without a handle the fill's, and without either the
  // slider's own rectangle.
  const RectTransform* area = ParentRect(handleRect ? handleRect : fillRect);
  if (area == nullptr) {
    area = static_cast<const RectTransform*>(&Place());
  }
  SetNormalizedValue(std::clamp(PlaceAlong(*area, direction, event.position) - _grip, 0.f, 1.f));
}

void Slider::Describe(ComponentDescription<Slider>& type) {
  type.Base<Selectable>();
  type.Field("direction", &Slider::direction);
  type.Field("minValue", &Slider::_minValue);
  type.Field("maxValue", &Slider::_maxValue);
  type.Field("wholeNumbers", &Slider::_wholeNumbers);
  type.Field("value", &Slider::_value);
  type.Field("fillRect", &Slider::fillRect);
  type.Field("handleRect", &Slider::handleRect);
}

void Scrollbar::OnEnable() {
  Selectable::OnEnable();
  ShowValue();
}

void Scrollbar::Set(float value, bool notifies) {
  value = std::clamp(value, 0.f, 1.f);
  if (value == _value) {
    return;
  }
  _value = value;
  ShowValue();
  if (notifies) {
    onValueChanged(_value);
  }
}

void Scrollbar::SetSize(float size) {
  size = std::clamp(size, 0.f, 1.f);
  if (size != _size) {
    _size = size;
    ShowValue();
  }
}

void Scrollbar::ShowValue() {
  if (handleRect) {
    // The handle travels only through the part it doesn't cover: with size 0.2, the value 0.5
    // gives 0.4 to 0.6, and 1 gives 0.8 to 1.
    const float from = _value * (1 - _size);
    AnchorPart(*handleRect, direction, from, from + _size);
  }
}

void Scrollbar::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  const RectTransform* area = ParentRect(handleRect);
  if (!IsInteractable() || area == nullptr) {
    return;
  }
  const float place = PlaceAlong(*area, direction, event.position) - _value * (1 - _size);
  const bool isOnHandle = place >= 0 && place <= _size;
  // A press beside the handle takes it by its middle, so Follow centres it under the pointer, as
  // far as the ends allow.
  _grip = isOnHandle ? place : _size / 2;
  if (!isOnHandle) {
    Follow(event);
  }
}

void Scrollbar::OnDrag(PointerEvent& event) {
  if (IsInteractable()) {
    Follow(event);
  }
}

void Scrollbar::Follow(const PointerEvent& event) {
  const RectTransform* area = ParentRect(handleRect);
  // The reverse of ShowValue: pointer at 0.7, grip 0.1 and size 0.2 give 0.6 / 0.8 = 0.75. At size
  // 1 there is no way to travel, and the division would be by zero.
  if (area != nullptr && _size < 1) {
    SetValue((PlaceAlong(*area, direction, event.position) - _grip) / (1 - _size));
  }
}

void Scrollbar::Describe(ComponentDescription<Scrollbar>& type) {
  type.Base<Selectable>();
  type.Field("direction", &Scrollbar::direction);
  type.Field("value", &Scrollbar::_value);
  type.Field("size", &Scrollbar::_size);
  type.Field("handleRect", &Scrollbar::handleRect);
}

}  // namespace engine
