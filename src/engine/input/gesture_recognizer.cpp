// Follows the fingers on the screen.
#include "engine/input/gesture_recognizer.h"

#include <algorithm>
#include <cmath>

#include "engine/frame.h"
#include "engine/input/touch_clock.h"
#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "engine/ui/event_system.h"
#include "engine/ui/quick_taps.h"

namespace engine {

REGISTER_COMPONENT(GestureRecognizer);

namespace {

constexpr double TapSeconds = 1;
constexpr double RestSeconds = 0.5;  // a thumb that has lain there for so long disturbs no tap

// In pixels, but derived from inches, so that a finger may tremble equally far on screens of
// different density.
float TapTolerance() {
  return EventSystem::DragInches * Screen::Dpi();
}

std::vector<Ref<GestureRecognizer>> recognizers;

}  // namespace

void GestureRecognizer::OnEnable() {
  recognizers.emplace_back(this);
}

void GestureRecognizer::OnDisable() {
  std::erase(recognizers, Ref<GestureRecognizer>(this));
  // Forgets the fingers without telling the listeners; LetGo is the way that reports an end.
  _fingers.clear();
  _isSwiping = false;
}

void GestureRecognizer::RunAll() {
  // Works on a copy, because a handler may enable or disable recognizers and so change the list
  // during the loop.
  for (const auto& recognizer : std::vector(recognizers)) {
    if (recognizer) {
      Guarded("gestures", [&] { recognizer->Recognize(); });
    }
  }
}

struct GestureFrames {
  inline static const FrameTask task{Phase::Touches, &GestureRecognizer::RunAll};
};

// The order matters: a new finger resets the centre before any movement is measured, and a finger
// that is lifted still has its last movement reported before its end.
void GestureRecognizer::Recognize() {
  const float scroll = Input::Scroll();
  // Taken before the check of `enable`, so that the last scroll is up to date when the recognizer
  // is switched on again.
  const float lately = std::abs(scroll) + std::abs(std::exchange(_lastScroll, scroll));
  if (!enable) {
    LetGo();
    return;
  }
  TakeNewFingers();
  Move();
  DropEndedFingers();
  if (scroll != 0 && !(isCovered && isCovered(Input::PointerPosition()))) {
    Gesture wheel;
    wheel.touchCount = 2;
    wheel.position = Input::PointerPosition();
    // A single step of 1 gives 1, and a second one right after it 1 / 2 = 0.5. Steps of 3 in a row
    // are divided by 2 at most and give 1.5.
    wheel.wheel = scroll / std::clamp(lately, 1.0f, 2.0f);  // halved at once, faster would be slower
    onPinch(wheel);
    // A wheel has no release of its own, so each step is a complete gesture.
    onTouchUp(wheel);
  }
}

/// Switched off in the middle of a gesture, it ends that.
void GestureRecognizer::LetGo() {
  EndSwipe();
  if (!std::exchange(_fingers, {}).empty()) {
    onTouchUp({1, _lastCenter, Vector2(0), 0});
  }
}

void GestureRecognizer::TakeNewFingers() {
  const size_t before = _fingers.size();
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == Touch::Phase::Began && !(isCovered && isCovered(touch.position))) {
      EndSwipe();  // one finger's way is not that of two
      // Also true when no finger is down yet, so a first finger can always tap.
      const bool canTap = std::ranges::all_of(
          _fingers, [](const Finger& finger) { return TouchClock::Now() - finger.startTime > RestSeconds; });
      _fingers.push_back({touch.id, TouchClock::Now(), canTap});
      onTouchDown({1, touch.position, Vector2(0), 0});
    }
  }
  if (_fingers.size() != before) {
    for (Finger& finger : _fingers) {
      // Only the newest finger can still become a tap; earlier ones lose the chance when another
      // arrives.
      finger.isTap = finger.isTap && &finger == &_fingers.back();
      const Touch* touch = Input::FindTouch(finger.id);
      finger.rest = touch ? touch->position : finger.rest;
    }
    // A second finger at 300 beside one at 100 shifts the centre to 200. Without this, that jump
    // would be reported as a swipe of 100.
    _lastCenter = Describe().position;
    // Zero means that no distance is known yet, so Move reports no pinch in its first step with
    // these fingers.
    _lastSpread = 0;
  }
}

/// The middle of all fingers, and in deltaPinch how far the first two are from each other.
Gesture GestureRecognizer::Describe() const {
  Gesture gesture;
  gesture.touchCount = static_cast<int>(_fingers.size());
  std::vector<Vector2> places;
  for (const Finger& finger : _fingers) {
    if (const Touch* touch = Input::FindTouch(finger.id)) {
      places.push_back(touch->position);
      gesture.position += touch->position;
    }
  }
  gesture.position /= std::max(1.0f, static_cast<float>(places.size()));
  gesture.deltaPinch = places.size() > 1 ? glm::distance(places[0], places[1]) : 0;
  return gesture;
}

void GestureRecognizer::Move() {
  if (_fingers.empty()) {
    return;
  }
  // While the newest finger may be a tap beside resting ones, movement is held back. `_lastCenter`
  // stays as it is, so the way made meanwhile isn't lost if a swipe follows.
  if (_fingers.size() > 1 && _fingers.back().isTap) {
    _fingers.back().isTap = std::ranges::all_of(_fingers, [](const Finger& finger) {
      const Touch* touch = Input::FindTouch(finger.id);
      return touch && glm::distance(touch->position, finger.rest) <= TapTolerance();
    });
    if (_fingers.back().isTap) {
      return;
    }
  }
  Gesture now = Describe();
  const float spread = now.deltaPinch;
  now.deltaPinch = _lastSpread > 0 ? spread - _lastSpread : 0;
  _lastSpread = spread;

  if (!_isSwiping) {
    const Touch* first = Input::FindTouch(_fingers.front().id);
    const bool isFar = first && glm::distance(first->position, first->start) > TapTolerance();
    if (_fingers.size() == 1 && !isFar) {
      return;  // the way so far becomes part of the swipe's first step
    }
    _fingers.front().isTap = false;
    _isSwiping = true;
    // Kept for EndSwipe, because the number of fingers may have changed by then.
    _swipeCount = now.touchCount;
    Gesture start = now;
    // The swipe starts where the finger went down: from 100 to 130, if that is beyond the
    // tolerance, it starts at 100 and its first step is 30.
    start.position = _lastCenter;
    onSwipeStart(start);
  }
  now.deltaPosition = now.position - _lastCenter;
  _lastCenter = now.position;
  // Asked again because a handler of onSwipeStart may have disabled the component.
  if (_isSwiping) {
    onSwipe(now);
  }
  if (now.deltaPinch != 0) {
    onPinch(now);
  }
}

void GestureRecognizer::EndSwipe() {
  // The flag is cleared before the handlers run, so each start gets at most one end.
  if (std::exchange(_isSwiping, false)) {
    onSwipeEnd({_swipeCount, _lastCenter, Vector2(0), 0});
  }
}

void GestureRecognizer::DropEndedFingers() {
  // A copy, since ended fingers are erased from the list inside the loop.
  for (const Finger finger : std::vector(_fingers)) {
    const Touch* touch = Input::FindTouch(finger.id);
    if (touch != nullptr && touch->IsDown()) {
      continue;
    }
    // Comes before the centre is computed anew, so the swipe ends where it last was and not at the
    // middle of the remaining fingers.
    EndSwipe();
    std::erase_if(_fingers, [&finger](const Finger& other) { return other.id == finger.id; });
    _lastCenter = Describe().position;
    _lastSpread = 0;
    const Gesture end{1, touch ? touch->position : _lastCenter, Vector2(0), 0};
    // A touch that has vanished or was broken off ends the finger too, but never counts as a tap.
    const bool isDone = touch != nullptr && touch->phase == Touch::Phase::Ended;
    if (isDone && finger.isTap && !QuickTaps::IsStray(*touch) &&
        TouchClock::Now() - finger.startTime < TapSeconds) {
      onSimpleTap(end);
    }
    onTouchUp(end);
  }
}

}  // namespace engine
