// Brings children of a scroll view to its middle.
#include "framework/ui/ui_center_on_child.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/component_type.h"
#include "engine/time.h"
#include "engine/ui/scroll_view.h"
#include "framework/core/coroutine_manager.h"
#include "framework/ui/wheel_steps.h"

namespace Brimwork {

// Moves the content of a scroll view until one child lies in the middle. ResetDistance measures
// the children, Settle picks the nearest and OnFrame then draws the content towards it; drags and
// wheel turns both end in Settle. Settle also starts a countdown in `lastStopTime`, after which
// OnFrame may start a routine that glides from child to child through SmoothCenterTo. `_items` and
// `_distance` share their indices and must be refilled together.
REGISTER_COMPONENT(UICenterOnChild);

void UICenterOnChild::Describe(engine::ComponentDescription<UICenterOnChild>& type) {
  type.Field("CooldownTime", &UICenterOnChild::CooldownTime);
  type.Field("IntervalTime", &UICenterOnChild::IntervalTime);
  type.Field("DragGainOffset", &UICenterOnChild::DragGainOffset);
}

// Runs again from Reset, CenterToItem and the auto scroll, so it must stay harmless when repeated.
void UICenterOnChild::Init() {
  _scrollRect = Get<engine::ScrollView>();
  if (!_scrollRect) {
    return;
  }
  // The content has to move beyond its usual ends, or the first and last child could not reach the
  // middle.
  _scrollRect->movementType = engine::ScrollView::MovementType::Unrestricted;
  _content = _scrollRect->content;
  _refContentCenter =
      _scrollRect->viewport ? _scrollRect->viewport : Ref(static_cast<engine::RectTransform*>(&Place()));
  _isVertical = _scrollRect->vertical;
  _isHorizontal = _scrollRect->horizontal;
  // Assigned, not added, so a repeated Init does not make one wheel turn count twice.
  Object().GetOrAdd<WheelSteps>().onTurned =
      Delegate<void(int)>::While(this, [this](int cells) { OnWheelTurned(cells); });
}

void UICenterOnChild::OnBegin() {
  Init();
  // Copied once; a later change of IntervalTime does not reach the auto scroll.
  _waitForSeconds = IntervalTime;
}

void UICenterOnChild::Reset() {
  Init();
  ResetDistance();
}

void UICenterOnChild::ResetDistance() {
  // Cleared before the check, so that missing content leaves both lists empty, which callers take
  // as nothing to centre.
  _items.clear();
  _distance.clear();
  if (!_content || !_refContentCenter) {
    return;
  }
  const float middle = _refContentCenter->Position()[AxisOf()];
  for (const auto& child : _content->Children()) {
    if (engine::RectTransform* rect = engine::RectOf(*child)) {
      _items.emplace_back(rect);
      // With the middle at 100 and children at 40, 90 and 170 the distances are 60, 10 and 70.
      _distance.push_back(std::abs(middle - rect->Position()[AxisOf()]));
    }
  }
}

int UICenterOnChild::FindNearestIndex() const {
  int nearest = 0;
  for (size_t i = 0; i < _distance.size(); ++i) {
    // On a tie the later child wins: 30, 10, 10 gives 2. Empty lists give 0, so callers check
    // `_items` before they use the index.
    if (_distance[i] <= _distance[static_cast<size_t>(nearest)]) {
      nearest = static_cast<int>(i);
    }
  }
  return nearest;
}

engine::Vector2 UICenterOnChild::CenteredPosition(const engine::RectTransform& child) const {
  engine::Vector2 position = _content->AnchoredPosition();
  // The content moves against the child's offset: a child at 300 needs the content at -300. The
  // other axis keeps its value.
  position[AxisOf()] = -child.AnchoredPosition()[AxisOf()];
  return position;
}

void UICenterOnChild::CenterToItem(int index) {
  Init();
  ResetDistance();
  // With five children, 0 becomes 4, 1 becomes 0 and 6 becomes 5, which the range check drops. An
  // empty list turns 0 into -1, dropped as well.
  const int position = index == 0 ? static_cast<int>(_items.size()) - 1 : index - 1;
  if (position >= 0 && position < static_cast<int>(_items.size())) {
    StartRoutine(JumpTo(_items[static_cast<size_t>(position)]));
  }
}

engine::Routine UICenterOnChild::JumpTo(Ref<engine::RectTransform> child) {
  co_await engine::NextFixedStep();
  // Both may have been destroyed during the wait.
  if (child && _content) {
    // The distances date from before the jump, so OnFrame would pull the content back to the old
    // child.
    _centering = false;
    _content->SetAnchoredPosition(CenteredPosition(*child));
  }
}

void UICenterOnChild::OnBeginDrag(engine::PointerEvent&) {
  _centering = false;
  _glide.Stop();  // it would pull the content out from under the finger
  StopAutoScroll();
}

void UICenterOnChild::OnEndDrag(engine::PointerEvent& event) {
  if (!_content) {
    return;
  }
  const int axis = AxisOf();
  engine::Vector2 position = _content->AnchoredPosition();
  // With an offset of 50, a drag from 400 to 300 pushes the content by another -50, which can tip
  // the choice to the next child. The distances must be measured after this.
  position[axis] += event.position[axis] < event.pressPosition[axis] ? -DragGainOffset : DragGainOffset;
  _content->SetAnchoredPosition(position);
  ResetDistance();
  Settle();
}

/// To the next child, if there is one.
void UICenterOnChild::OnWheelTurned(int cells) {
  // During a centring move the distances describe its goal, not the present place. Keeping them
  // lets quick wheel turns count from the goal, one child per turn.
  if (!_centering || std::ranges::any_of(_items, [](const auto& item) { return !item; })) {
    ResetDistance();
  }
  if (_items.empty()) {
    return;
  }
  StopAutoScroll();
  _glide.Stop();
  const Ref<engine::RectTransform> from = _items[static_cast<size_t>(FindNearestIndex())];
  const float direction = (cells > 0) == _isVertical ? -1.f : 1.f;  // further on lies right or below
  const auto ahead = [&](const engine::RectTransform& child) {
    return (child.AnchoredPosition() - from->AnchoredPosition())[AxisOf()] * direction;
  };
  Ref<engine::RectTransform> next;
  for (const auto& item : _items) {
    // The margin of 1 leaves out the starting child itself, whose lead is 0. From -100 downwards,
    // children at -200 and -300 lead by 100 and 200, so -200 is taken.
    if (ahead(*item) > 1 && (!next || ahead(*item) < ahead(*next))) {
      next = item;
    }
  }
  // The content is put at the goal just long enough to measure there, so that Settle and OnFrame
  // find the goal as the nearest child.
  const engine::Vector2 place = _content->AnchoredPosition();
  _content->SetAnchoredPosition(CenteredPosition(next ? *next : *from));
  ResetDistance();
  _content->SetAnchoredPosition(place);  // it glides there
  Settle();
}

void UICenterOnChild::Settle() {
  if (OnCenter && !_items.empty()) {
    _currentIndex = FindNearestIndex();
    OnCenter(_items[static_cast<size_t>(_currentIndex)]->Object());
  }
  _centering = true;
  lastStopTime = engine::Time::Now();
}

void UICenterOnChild::OnFrame() {
  if (_centering && !_items.empty() && _content) {
    // The distances are not measured again while the content moves, so the goal stays the same
    // from frame to frame.
    const Ref<engine::RectTransform> child = _items[static_cast<size_t>(FindNearestIndex())];
    if (child) {
      _scrollRect->StopMovement();  // its inertia would carry the content past the child
      const engine::Vector2 target = CenteredPosition(*child);
      // At 60 frames a second this is 12 / 60, a fifth of the remaining way. The upper bound keeps
      // a long frame from overshooting.
      const float share = std::clamp(engine::Time::Delta() * _snapSpeed, 0.f, 1.f);
      _content->SetAnchoredPosition(glm::mix(_content->AnchoredPosition(), target, share));
      _centering = glm::distance(_content->AnchoredPosition(), target) > 0.001f;
    }
  }
  if (lastStopTime > 0 && engine::Time::Now() - lastStopTime > CooldownTime && _enbaleAutoScroll) {
    StartAutoScroll();
  }
}

void UICenterOnChild::SetAutoScroll(bool isOn) {
  _enbaleAutoScroll = isOn;
  if (isOn) {
    lastStopTime = engine::Time::Now() - CooldownTime;
  } else {
    StopAutoScroll();
  }
}

void UICenterOnChild::StartAutoScroll() {
  StopAutoScroll();
  // On the shared runner, so that it goes on while this object is inactive.
  _autoScrollCoroutine = CoroutineManager::Start(Advance(this, _waitForSeconds));
}

void UICenterOnChild::StopAutoScroll() {
  // Cancels the countdown too, so OnFrame does not start the routine anew each frame.
  // OnWheelTurned therefore calls this before Settle, which sets the time again.
  lastStopTime = -1;
  if (_autoScrollCoroutine != 0) {
    CoroutineManager::Stop(_autoScrollCoroutine);
    _autoScrollCoroutine = 0;
  }
}

engine::Routine UICenterOnChild::Advance(Ref<UICenterOnChild> self, float seconds) {
  co_await engine::Seconds(seconds);
  if (self) {
    // Measured after the first wait; later rounds reuse this list unless something else refills
    // it.
    self->Init();
    self->ResetDistance();
  }
  while (self) {
    if (!self->_items.empty()) {
      // Wraps round: with four children, 3 is followed by 0.
      self->SmoothCenterTo((self->_currentIndex + 1) % static_cast<int>(self->_items.size()));
    }
    co_await engine::Seconds(seconds);
  }
}

void UICenterOnChild::SmoothCenterTo(int index) {
  // An index outside the list throws, so `_items` must have been filled.
  const Ref<engine::RectTransform> child = _items.at(static_cast<size_t>(index));
  if (!child || !_content) {
    return;
  }
  // The tween works on Position(), while the goal is known as an anchored position. Placing the
  // content there briefly converts one into the other.
  const engine::Vector2 before = _content->AnchoredPosition();
  _content->SetAnchoredPosition(CenteredPosition(*child));
  const float target = _content->Position()[AxisOf()];
  _content->SetAnchoredPosition(before);
  const auto read = [content = _content, axis = AxisOf()] { return content->Position()[axis]; };
  const auto write = [content = _content, axis = AxisOf()](float value) {
    engine::Vector3 position = content->Position();
    position[axis] = value;
    content->SetPosition(position);
  };
  _glide = engine::TweenTo(_content.Get(), read, write, target, 1);
  // Otherwise OnFrame would work against the tween.
  _centering = false;
  _currentIndex = index;
  OnCenter(child->Object());
}

}  // namespace Brimwork
