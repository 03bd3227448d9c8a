// QuickTaps: quick taps at one place belong to what the first one has hit.
//
// If something else lies there by now, because a window has opened or closed or a button has changed, they
// hit nothing until the finger has rested for a moment, or for a second at most, two for a mouse in a window:
// nobody means what he hasn't seen yet. What costs something waits for that rest, however long one taps on,
// and what is paid with real money also if it was there before. With a mouse, so does what lay below a window
// that has closed with a button that cost something. The same holds for a moment after the tapped window has
// closed, also if that takes long. Drags, and taps elsewhere, are free, and so are those after a turn of the
// wheel or on a scene whose view moves.
//
// What is paid with real money takes no tap at all until it has been on the screen for a second.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/input/input.h"

namespace engine {

class SceneObject;

struct QuickTaps {
  /// Whether this touch came down on something else than it is meant for. It may still become a drag.
  static bool IsStray(const Touch& touch);
  /// This touch has only come down to stop what moved below it.
  static void MakeStray(int touch);
  /// Whether a touch that came down here now would be one.
  static bool WouldStray(Vector2 point);
  /// Whether the last touch that came down was a mouse's.
  static bool IsByMouse();
  /// Touches from now on follow no other.
  static void Forget();
  /// A control has come to the screen, or shows something else.
  static void Notice(const SceneObject& control);

  /// What a control is to the player: the same text for the same thing, also when another object shows it.
  /// With an empty text, each object is a thing of its own. None for what only keeps taps off, as a lock does.
  static inline std::function<std::optional<std::string>(const SceneObject& control)> meaningOf;
  /// Whether a control takes something from the player.
  static inline std::function<bool(const SceneObject& control)> isCostly;
  static inline std::function<bool(const SceneObject& control)> isPaidWithMoney;
};

}  // namespace engine
