// Touches, keys and typed text, as they are in this frame.
//
// The window, and tests, hand over what happens with the functions of InputQueue; both go the same road. The
// primary pointer is the first touch; where there is a mouse, its left button is that touch.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/math/vector.h"

namespace engine {

struct Touch {
  enum class Phase {
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled  // nobody has lifted the finger, so it means nothing
  };

  int id = 0;
  Phase phase = Phase::Began;
  Vector2 position{0};  // pixels from the lower left corner
  Vector2 delta{0};     // since the last frame
  Vector2 start{0};
  bool isShiftDown = false;  // as it came down

  bool IsDown() const { return phase != Phase::Ended && phase != Phase::Canceled; }
};

enum class Key {
  Back,
  Enter,
  Backspace,
  Delete,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  TextStart,
  TextEnd,
  WordLeft,
  WordRight,
  WordBackspace,
  WordDelete,
  Tab,
  Copy,
  Cut,
  Paste,
  SelectAll,
  Undo,
  Letter  // any that an input method lets through while it is composing
};

struct Input {
  /// Those that are on the screen, and in their last frame those that have just left it.
  static std::span<const Touch> Touches();
  static const Touch* FindTouch(int id);
  /// The left button of a mouse is the touch 0; fingers count from 1.
  static bool IsMouse(int touch);

  /// Where the primary pointer is, or was last. A mouse has a place also when no button is down.
  static Vector2 PointerPosition();
  static bool HasMouse();
  /// How far the wheel was turned in this frame; away from the user is positive.
  static float Scroll();

  /// Keys that went down in this frame, repeats included, in their order.
  static std::span<const Key> PressedKeys();
  static bool IsPressed(Key key);
  static bool IsReleased(Key key);
  /// Whether Shift was held with this frame's keys. For a click, its touch tells that.
  static bool IsShiftDown();
  /// What was typed in this frame.
  static const std::string& TypedText();
  /// What an input method is putting together out of several keys, if that has changed in this frame. It is
  /// empty once that is typed or given up.
  static const std::optional<std::string>& ComposedText();
};

struct InputQueue {
  static void TouchDown(int id, Vector2 position, bool isShiftDown = false);
  static void TouchMove(int id, Vector2 position);
  static void TouchUp(int id, Vector2 position);
  static void MouseMove(Vector2 position);
  static void Scroll(float steps);
  static void KeyDown(Key key, bool isShiftDown = false);
  static void KeyUp(Key key);
  static void Type(std::string_view text);
  static void Compose(std::string_view text);
  /// Cancels all touches where they are: nobody will tell of their ends any more.
  static void ReleaseTouches();
  /// Forgets everything, touches on the screen included.
  static void Clear();
};

}  // namespace engine
