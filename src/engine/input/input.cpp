// Turns the queue of events into the state of one frame. A touch changes its phase at most once a frame, so
// that a quick tap is seen going down first and up in the next frame. Where frames take long, taps have to wait,
// and those that come too late are dropped: something else may lie there by then.
#include "engine/input/input.h"

#include <algorithm>
#include <deque>
#include <map>
#include <vector>

#include "engine/frame.h"
#include "engine/input/touch_clock.h"
#include "engine/time.h"
#include "engine/ui/quick_taps.h"

namespace engine {

namespace {

constexpr double LongestWait = 0.5;  // seconds

struct TouchEvent {
  int id;
  Touch::Phase phase;
  Vector2 position;
  bool isShiftDown = false;
  std::optional<double> heldAt = {};  // when it could have been taken, had the one before not been in the way
};

/// In the order in which a frame tells of them.
enum class TypingKind { Text, Composition, Key };

struct Typing {
  TypingKind kind;
  std::string text;
  Key key = Key::Enter;
  bool isShiftDown = false;
};

double touchClock = 0;

struct {
  std::deque<TouchEvent> queue;
  std::vector<Touch> touches;
  Vector2 pointer{0};
  bool hasMouse = false;
  float nextScroll = 0;
  float scroll = 0;
  std::deque<Typing> typing;
  std::vector<Key> pressed;
  std::vector<Key> nextReleased;
  std::vector<Key> released;
  std::string text;
  std::optional<std::string> composed;
  bool isShiftDown = false;
} input;

void AgeTouches() {
  std::erase_if(input.touches, [](const Touch& touch) { return !touch.IsDown(); });
  for (Touch& touch : input.touches) {
    touch.phase = Touch::Phase::Stationary;
    touch.delta = Vector2(0);
  }
}

/// False when the event has to wait for the next frame.
bool Apply(const TouchEvent& event) {
  const auto touch = std::find_if(input.touches.begin(), input.touches.end(),
                                  [&event](const Touch& touch) { return touch.id == event.id; });
  if (event.phase == Touch::Phase::Began) {
    if (touch != input.touches.end()) {
      return touch->IsDown();  // a second press of the same finger is noise
    }
    input.touches.push_back(
        {event.id, event.phase, event.position, Vector2(0), event.position, event.isShiftDown});
    return true;
  }
  if (touch == input.touches.end() || !touch->IsDown()) {
    return true;
  }
  if (touch->phase == Touch::Phase::Began) {
    return false;
  }
  touch->delta += event.position - touch->position;
  touch->position = event.position;
  touch->phase = event.phase;
  return true;
}

/// A finger that is still on the screen means what it lies on, however late that is seen.
bool IsTooLate(std::deque<TouchEvent>::const_iterator event) {
  return event->phase == Touch::Phase::Began && event->heldAt &&
         Time::RealSinceStartup() - *event->heldAt >= LongestWait &&
         std::any_of(event, input.queue.cend(), [event](const TouchEvent& later) {
           return later.id == event->id && later.phase == Touch::Phase::Ended;
         });
}

void TakeTouches() {
  std::deque<TouchEvent> later;
  for (auto event = input.queue.cbegin(); event != input.queue.cend(); ++event) {
    const bool isBlocked = std::any_of(
        later.begin(), later.end(), [event](const TouchEvent& waiting) { return waiting.id == event->id; });
    if (isBlocked || !(IsTooLate(event) || Apply(*event))) {
      later.push_back(*event);
      later.back().heldAt = event->heldAt.value_or(Time::RealSinceStartup());
    }
  }
  input.queue = std::move(later);
}

/// Up to what would be told out of its turn, or belongs to the control that a tabulator leads to: that waits for
/// the next frame.
void TakeTyping() {
  input.pressed.clear();
  input.text.clear();
  input.composed.reset();
  for (TypingKind last = TypingKind::Text; !input.typing.empty(); input.typing.pop_front()) {
    const Typing& next = input.typing.front();
    const bool isFirstKey = input.pressed.empty();
    if (next.kind < last ||
        (!isFirstKey && (next.isShiftDown != input.isShiftDown || input.pressed.back() == Key::Tab))) {
      return;
    }
    last = next.kind;
    if (next.kind == TypingKind::Text) {
      input.text += next.text;
    } else if (next.kind == TypingKind::Composition) {
      input.composed = next.text;
    } else {
      input.pressed.push_back(next.key);
      input.isShiftDown = next.isShiftDown;
    }
  }
}

void TakeInput() {
  touchClock += Time::UnscaledDelta();
  AgeTouches();
  TakeTouches();
  TakeTyping();
  if (!input.touches.empty()) {
    input.pointer = input.touches.front().position;
  }
  input.scroll = std::exchange(input.nextScroll, 0.0f);
  input.released = std::exchange(input.nextReleased, {});
}

const FrameTask taking(Phase::Input, &TakeInput);

}  // namespace

double TouchClock::Now() {
  return touchClock;
}

std::span<const Touch> Input::Touches() {
  return input.touches;
}

const Touch* Input::FindTouch(int id) {
  const auto found = std::find_if(input.touches.begin(), input.touches.end(),
                                  [id](const Touch& touch) { return touch.id == id; });
  return found == input.touches.end() ? nullptr : &*found;
}

bool Input::IsMouse(int touch) {
  return touch == 0 && input.hasMouse;
}

Vector2 Input::PointerPosition() {
  return input.pointer;
}
bool Input::HasMouse() {
  return input.hasMouse;
}
float Input::Scroll() {
  return input.scroll;
}
std::span<const Key> Input::PressedKeys() {
  return input.pressed;
}
bool Input::IsPressed(Key key) {
  return std::find(input.pressed.begin(), input.pressed.end(), key) != input.pressed.end();
}
bool Input::IsReleased(Key key) {
  return std::find(input.released.begin(), input.released.end(), key) != input.released.end();
}
bool Input::IsShiftDown() {
  return input.isShiftDown;
}
const std::string& Input::TypedText() {
  return input.text;
}
const std::optional<std::string>& Input::ComposedText() {
  return input.composed;
}

void InputQueue::TouchDown(int id, Vector2 position, bool isShiftDown) {
  input.queue.push_back({id, Touch::Phase::Began, position, isShiftDown});
}
void InputQueue::TouchMove(int id, Vector2 position) {
  input.queue.push_back({id, Touch::Phase::Moved, position});
}
void InputQueue::TouchUp(int id, Vector2 position) {
  input.queue.push_back({id, Touch::Phase::Ended, position});
}

void InputQueue::MouseMove(Vector2 position) {
  input.hasMouse = true;
  input.pointer = position;
}

void InputQueue::Scroll(float steps) {
  input.nextScroll += steps;
}

void InputQueue::KeyDown(Key key, bool isShiftDown) {
  input.typing.push_back({.kind = TypingKind::Key, .key = key, .isShiftDown = isShiftDown});
}

void InputQueue::KeyUp(Key key) {
  input.nextReleased.push_back(key);
}
void InputQueue::Type(std::string_view text) {
  input.typing.push_back({.kind = TypingKind::Text, .text = std::string(text)});
}
void InputQueue::Compose(std::string_view text) {
  input.typing.push_back({.kind = TypingKind::Composition, .text = std::string(text)});
}
void InputQueue::ReleaseTouches() {
  std::map<int, Vector2> places;
  for (const Touch& touch : input.touches) {
    places[touch.id] = touch.position;
  }
  for (const TouchEvent& event : input.queue) {
    places[event.id] = event.position;
  }
  for (const auto& [id, place] : places) {
    input.queue.push_back({id, Touch::Phase::Canceled, place});
  }
}
void InputQueue::Clear() {
  input = {};
  QuickTaps::Forget();
}

}  // namespace engine
