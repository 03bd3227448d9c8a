// Turns the queue of events into the state of one frame. A touch changes its phase at most once a frame, so
// that a quick tap is seen going down first and up in the next frame.
#include "engine/input/input.h"

#include <algorithm>
#include <deque>
#include <map>
#include <vector>

#include "engine/frame.h"
#include "engine/ui/quick_taps.h"

namespace engine {

namespace {

struct TouchEvent {
  int id;
  Touch::Phase phase;
  Vector2 position;
};

struct {
  std::deque<TouchEvent> queue;
  std::vector<Touch> touches;
  Vector2 pointer{0};
  bool hasMouse = false;
  float nextScroll = 0;
  float scroll = 0;
  std::vector<Key> nextPressed;
  std::vector<Key> pressed;
  std::vector<Key> nextReleased;
  std::vector<Key> released;
  std::string nextText;
  std::string text;
  std::optional<std::string> nextComposed;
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
    input.touches.push_back({event.id, event.phase, event.position, Vector2(0), event.position});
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

void TakeInput() {
  AgeTouches();
  std::deque<TouchEvent> later;
  for (const TouchEvent& event : input.queue) {
    const bool isBlocked = std::any_of(
        later.begin(), later.end(), [&event](const TouchEvent& waiting) { return waiting.id == event.id; });
    if (isBlocked || !Apply(event)) {
      later.push_back(event);
    }
  }
  input.queue = std::move(later);
  if (!input.touches.empty()) {
    input.pointer = input.touches.front().position;
  }
  input.scroll = std::exchange(input.nextScroll, 0.0f);
  input.pressed = std::exchange(input.nextPressed, {});
  input.released = std::exchange(input.nextReleased, {});
  input.text = std::exchange(input.nextText, {});
  input.composed = std::exchange(input.nextComposed, {});
}

const FrameTask taking(Phase::Input, &TakeInput);

}  // namespace

std::span<const Touch> Input::Touches() {
  return input.touches;
}

const Touch* Input::FindTouch(int id) {
  const auto found = std::find_if(input.touches.begin(), input.touches.end(),
                                  [id](const Touch& touch) { return touch.id == id; });
  return found == input.touches.end() ? nullptr : &*found;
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

void InputQueue::TouchDown(int id, Vector2 position) {
  input.queue.push_back({id, Touch::Phase::Began, position});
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
  input.nextPressed.push_back(key);
  input.isShiftDown = isShiftDown;
}

void InputQueue::KeyUp(Key key) {
  input.nextReleased.push_back(key);
}
void InputQueue::Type(std::string_view text) {
  input.nextText += text;
}
void InputQueue::Compose(std::string_view text) {
  input.nextComposed = text;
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
    TouchUp(id, place);
  }
}
void InputQueue::Clear() {
  input = {};
  QuickTaps::Forget();
}

}  // namespace engine
