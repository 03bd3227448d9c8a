// TouchClock: the time for which somebody has looked at the screen between two touches.
#pragma once

namespace engine {

struct TouchClock {
  /// In seconds. A long frame counts as a quarter of one: it showed nothing new, and nobody knows when in it a
  /// finger came down or was lifted.
  static double Now();
};

}  // namespace engine
