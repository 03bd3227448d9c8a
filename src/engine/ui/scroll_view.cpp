// Movement of scrolled contents.
#include "engine/ui/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/input/input.h"
#include "engine/scene/component_type.h"
#include "engine/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/slider.h"

namespace engine {

// Pointer events and the late frame both move the content by way of Shift, and Overshoot tells
// each of them how far it would then lie beyond its ends. While dragging, OnDrag places the
// content and Move merely measures its speed; after OnEndDrag, Move turns that speed into a fling
// or a return to the end. OnLateFrame then brings the scrollbars up to date and raises
// onValueChanged. ContentBounds needs a content, so the callers check for one first.
REGISTER_COMPONENT(ScrollView);

namespace {

constexpr float LeastHandle = 0.08f;  // share of a scrollbar that can still be touched
constexpr float SpeedMemory = 0.1f;   // seconds over which the speed of a drag is averaged
constexpr float AllSeen = 0.999f;     // with that share in the window a content needs no scrollbar

/// How far a content follows that is pulled beyond its end: ever less.
float Stretched(float pulled, float windowSize) {
  // In a window of 1000, a pull of 100 gives about 52 and one of 1000 about 355. The result keeps
  // the sign of the pull and stays below the window's size.
  if (windowSize <= 0) {
    return 0;
  }
  return (1 - 1 / (std::abs(pulled) * 0.55f / windowSize + 1)) * windowSize * (pulled < 0 ? -1.f : 1.f);
}

}  // namespace

void ScrollView::SetHorizontalScrollbar(Ref<Scrollbar> scrollbar) {
  // The listener leaves the old scrollbar before the new one gets it, so passing the present
  // scrollbar again, as OnEnable does, leaves just one registration.
  const auto listener = To<&ScrollView::OnHorizontalScrollbar>(this);
  if (_horizontalScrollbar) {
    _horizontalScrollbar->onValueChanged.Remove(listener);
  }
  _horizontalScrollbar = scrollbar;
  if (_horizontalScrollbar) {
    _horizontalScrollbar->onValueChanged.AddOnce(listener);
  }
}

void ScrollView::SetVerticalScrollbar(Ref<Scrollbar> scrollbar) {
  const auto listener = To<&ScrollView::OnVerticalScrollbar>(this);
  if (_verticalScrollbar) {
    _verticalScrollbar->onValueChanged.Remove(listener);
  }
  _verticalScrollbar = scrollbar;
  if (_verticalScrollbar) {
    _verticalScrollbar->onValueChanged.AddOnce(listener);
  }
}

void ScrollView::OnHorizontalScrollbar(float value) {
  SetNormalizedPosition(0, value);
}
void ScrollView::OnVerticalScrollbar(float value) {
  SetNormalizedPosition(1, value);
}

const RectTransform& ScrollView::Window() const {
  // Without a viewport, the view itself must sit on a RectTransform, or the cast is invalid.
  return viewport ? *viewport : static_cast<const RectTransform&>(Place());
}

Rect ScrollView::ContentBounds() const {
  const RectTransform& window = Window();
  const auto corners = content->WorldCorners();
  Vector2 min(window.ToLocal(corners[0]));
  Vector2 max(window.ToLocal(corners[2]));
  // A content smaller than the window counts as filling it, and stays at the side where its pivot is.
  const Vector2 missing = glm::max(window.Size() - (max - min), Vector2(0));
  // With a window 500 high, a content of 300 and a pivot of 1 in y, the missing 200 all go below
  // it, so Overshoot holds it at the top. A pivot of 0.5 would add 100 on both sides.
  min -= missing * content->Pivot();
  max += missing * (Vector2(1) - content->Pivot());
  return Rect::MinMax(min.x, min.y, max.x, max.y);
}

Vector2 ScrollView::Overshoot(const Vector2& delta) const {
  Vector2 back(0);
  if (movementType == MovementType::Unrestricted) {
    return back;
  }
  const Rect window = Window().GetRect();
  const Rect bounds = ContentBounds();
  for (const int axis : {0, 1}) {
    if (!(axis == 0 ? horizontal : vertical)) {
      continue;
    }
    // A negative low is a gap at the lower end, a positive high one at the upper end. With a
    // window from 0 to 500 and a content from 20 to 820, low is -20 and the content has to go back
    // by 20. Both can't happen at once, as the bounds are at least as large as the window.
    const float low = window.Min()[axis] - (bounds.Min()[axis] + delta[axis]);
    const float high = window.Max()[axis] - (bounds.Max()[axis] + delta[axis]);
    back[axis] = low < 0 ? low : high > 0 ? high : 0;
    // Callers compare the result with zero exactly, so rounding errors must not count as an
    // overshoot.
    if (std::abs(back[axis]) < 0.001f) {
      back[axis] = 0;
    }
  }
  return back;
}

void ScrollView::Shift(const Vector2& delta) {
  if (delta != Vector2(0)) {
    content->SetAnchoredPosition(content->AnchoredPosition() + delta);
  }
}

Vector2 ScrollView::NormalizedPosition() const {
  Vector2 result(0);
  if (!content) {
    return result;
  }
  const Rect window = Window().GetRect();
  const Rect bounds = ContentBounds();
  for (const int axis : {0, 1}) {
    const float hidden = bounds.Size()[axis] - window.Size()[axis];
    const float before = window.Min()[axis] - bounds.Min()[axis];
    // With 300 units hidden and 75 of them before the window, this is 0.25. When nothing is
    // hidden, a division would blow up, so the place is one of the two ends.
    result[axis] = hidden > 0.01f ? before / hidden : before > 0 ? 1 : 0;
  }
  return result;
}

void ScrollView::SetNormalizedPosition(const Vector2& position) {
  SetNormalizedPosition(0, position.x);
  SetNormalizedPosition(1, position.y);
}

void ScrollView::SetNormalizedPosition(int axis, float position) {
  if (!content) {
    return;
  }
  const Rect window = Window().GetRect();
  const Rect bounds = ContentBounds();
  const float hidden = std::max(bounds.Size()[axis] - window.Size()[axis], 0.f);
  Vector2 delta(0);
  // With a window starting at 0, bounds from -75 to 725 and 300 hidden, position 0.5 wants the
  // lower end at -150, so delta is -75. The position isn't clamped here.
  delta[axis] = window.Min()[axis] - position * hidden - bounds.Min()[axis];
  // Differences from rounding neither move the content nor end a fling; a real jump stops the
  // speed on this axis alone.
  if (std::abs(delta[axis]) > 0.01f) {
    Shift(delta);
    _velocity[axis] = 0;
  }
}

void ScrollView::OnEnable() {
  SetHorizontalScrollbar(_horizontalScrollbar);
  SetVerticalScrollbar(_verticalScrollbar);
  if (content) {
    // Movement from while the view was disabled shall not count as a change or as speed in the
    // next frame.
    _lastPosition = content->AnchoredPosition();
  }
  _isDragging = false;
}

void ScrollView::OnDisable() {
  _isDragging = false;
  _velocity = Vector2(0);
}

void ScrollView::OnPointerDown(PointerEvent&) {
  _velocity = Vector2(0);
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
  // A second finger can't take over a running drag; the first one keeps it until its own
  // OnEndDrag.
  if (!content || _isDragging) {
    return;
  }
  _isDragging = true;
  _dragPointer = event.pointerId;
  _dragStart = Canvas::ScreenToLocal(Window(), event.position);
  _contentStart = content->AnchoredPosition();
}

void ScrollView::OnDrag(PointerEvent& event) {
  if (!content || !_isDragging || event.pointerId != _dragPointer) {
    return;
  }
  const Vector2 axes(horizontal, vertical);
  const Vector2 place = content->AnchoredPosition();
  const Vector2 before = Canvas::ScreenToLocal(Window(), event.position - event.delta);
  // How far the content is from where the finger had it before this event. After a pull beyond the
  // end this is large, but then Overshoot isn't zero and the drag keeps its start. Only if the
  // content could go there by now is the start reset, or it would leap by that distance.
  const Vector2 missing = (_contentStart + before - _dragStart - place) * axes;
  if (place != _contentStart && glm::length(missing) > 1 && Overshoot(missing) == Vector2(0)) {
    // More has come beyond the end at which it was held, or rows above have gone: it goes on from there.
    _contentStart = place;
    _dragStart = before;
  }
  // Measured from the start of the drag, not summed up from event to event, so what was held back
  // at an end is made up for as the finger returns.
  Vector2 delta = _contentStart + Canvas::ScreenToLocal(Window(), event.position) - _dragStart - place;
  delta *= axes;
  const Vector2 back = Overshoot(delta);
  // First back to the end exactly, then for elastic ends out again by the damped part: 100 beyond
  // in a window of 500 becomes about 50.
  delta += back;
  if (movementType == MovementType::Elastic) {
    const Vector2 size = Window().Size();
    delta -= Vector2(Stretched(back.x, size.x), Stretched(back.y, size.y));
  }
  Shift(delta);
}

void ScrollView::OnEndDrag(PointerEvent& event) {
  if (event.pointerId != _dragPointer) {
    return;
  }
  if (_isDragging && content && content->AnchoredPosition() != _lastPosition) {
    // The finger's last stretch counts for the fling; on a slow device it is all of it.
    Move(Time::UnscaledDelta());
  }
  _isDragging = false;
}

void ScrollView::OnScroll(PointerEvent& event) {
  if (!content) {
    return;
  }
  // A wheel step of (0, 1) gives (0, -80) at the default sensitivity; in a view that only scrolls
  // sideways, the next step makes it 80 in x.
  Vector2 delta = Vector2(event.scrollDelta.x, -event.scrollDelta.y) * scrollSensitivity;
  if (!vertical && delta.x == 0) {
    delta.x = -delta.y;  // a plain wheel moves the only axis
  }
  delta *= Vector2(horizontal, vertical);
  if (delta != Vector2(0)) {
    StopMovement();  // or a fling would carry it on
  }
  // The wheel stops right at the ends, without elastic stretch.
  Shift(delta + Overshoot(delta));
}

void ScrollView::Move(float seconds) {
  if (seconds <= 0) {
    return;
  }
  const Vector2 back = Overshoot(Vector2(0));
  if (_isDragging) {
    Vector2 moved = content->AnchoredPosition() - _lastPosition;
    if (const Touch* finger = Input::FindTouch(_dragPointer)) {  // it also leaps when rows above have gone
      const Vector2 way = Canvas::ScreenToLocal(Window(), finger->position) -
                          Canvas::ScreenToLocal(Window(), finger->position - finger->delta);
      for (const int axis : {0, 1}) {
        const bool isWithinEnds = moved[axis] != 0 && back[axis] == 0;
        // Within the ends the finger's own way counts, whatever else has shifted the content.
        // Beyond them the content lags behind the finger, and its smaller movement is kept.
        if (isWithinEnds || std::abs(moved[axis]) > std::abs(way[axis])) {
          moved[axis] = way[axis];
        }
      }
    }
    const Vector2 speed = moved / seconds;
    // The weight of the new speed depends on the frame time, so the average is alike at any frame
    // rate: about 0.15 for a sixtieth of a second, 0.63 for a tenth. A finger that rests before it
    // lifts thereby lets the fling fade.
    _velocity = inertia ? glm::mix(_velocity, speed, 1 - std::exp(-seconds / SpeedMemory)) : Vector2(0);
    return;
  }
  if (back == Vector2(0) && _velocity == Vector2(0)) {
    return;
  }
  Vector2 delta(0);
  for (const int axis : {0, 1}) {
    if (movementType == MovementType::Elastic && back[axis] != 0) {
      // The way back starts from the speed the fling still has. It works without inertia too, and
      // the last tenth of a unit is taken in one go so that it ends.
      delta[axis] = SmoothDamp(0, back[axis], _velocity[axis], elasticity, seconds);
      _velocity[axis] = std::abs(_velocity[axis]) < 1 ? 0 : _velocity[axis];
      if (std::abs(back[axis] - delta[axis]) < 0.1f) {
        delta[axis] = back[axis];
        _velocity[axis] = 0;
      }
    } else if (inertia) {
      // At the default rate, 1000 units per second become about 367 after half a second and 135
      // after a whole one. Below 1 the speed is set to zero, which it would never reach by itself,
      // and Move can return early again.
      _velocity[axis] *= std::pow(decelerationRate, seconds);
      _velocity[axis] = std::abs(_velocity[axis]) < 1 ? 0 : _velocity[axis];
      delta[axis] = _velocity[axis] * seconds;
    } else {
      _velocity[axis] = 0;
    }
  }
  if (movementType == MovementType::Clamped) {
    // Only the axis that has met its end loses its speed; a slanting fling goes on along the other
    // one.
    const Vector2 beyond = Overshoot(delta);
    delta += beyond;
    _velocity *= Vector2(glm::equal(beyond, Vector2(0)));  // it stands still there, and takes the next click
  }
  Shift(delta);
}

void ScrollView::OnLateFrame() {
  if (!content) {
    return;
  }
  if (_isDragging || !EventSystem::IsCaught(*this)) {
    Move(Time::UnscaledDelta());
  }
  UpdateScrollbars();
  const Vector2 position = content->AnchoredPosition();
  // The new position is stored before the signal is raised, so if a listener moves the content,
  // that is reported in the next frame.
  if (std::exchange(_lastPosition, position) != position) {
    onValueChanged(NormalizedPosition());
  }
}

void ScrollView::UpdateScrollbars() {
  if (!_horizontalScrollbar && !_verticalScrollbar) {
    return;
  }
  const Vector2 place = NormalizedPosition();
  // A window of 500 on a content of 10000 would give a handle of 0.05, which is raised to 0.08.
  // The lower bound of 1 keeps an empty content from dividing by zero.
  const Vector2 shares =
      glm::max(Window().Size() / glm::max(ContentBounds().Size(), Vector2(1)), Vector2(LeastHandle));
  for (const int axis : {0, 1}) {
    if (const Ref<Scrollbar>& scrollbar = axis == 0 ? _horizontalScrollbar : _verticalScrollbar) {
      // Read before SetSize overwrites it. A content that grows too long shows its scrollbar one
      // frame later, if it still is; one that fits hides it at once.
      const bool wasTooLong = scrollbar->Size() < AllSeen;
      const bool isTooLong = shares[axis] < AllSeen;
      scrollbar->SetSize(shares[axis]);
      // With a notification, the value would come back through SetNormalizedPosition, which can
      // stop a fling.
      scrollbar->SetValueWithoutNotify(place[axis]);
      if (wasTooLong || !isTooLong) {  // what has just come is still to be laid out
        scrollbar->Object().SetActive(isTooLong);
      }
    }
  }
}

void ScrollView::Describe(ComponentDescription<ScrollView>& type) {
  type.Field("content", &ScrollView::content);
  type.Field("viewport", &ScrollView::viewport);
  type.Field("horizontal", &ScrollView::horizontal);
  type.Field("vertical", &ScrollView::vertical);
  type.Field("movementType", &ScrollView::movementType);
  type.Field("elasticity", &ScrollView::elasticity);
  type.Field("inertia", &ScrollView::inertia);
  type.Field("decelerationRate", &ScrollView::decelerationRate);
  type.Field("scrollSensitivity", &ScrollView::scrollSensitivity);
  // Bound to the fields themselves, past the setters, so OnEnable has to attach the listeners.
  type.Field("horizontalScrollbar", &ScrollView::_horizontalScrollbar);
  type.Field("verticalScrollbar", &ScrollView::_verticalScrollbar);
}

}  // namespace engine
