// What the system tells the program about its own life.
#pragma once

#include "base/delegate.h"

namespace engine {

struct AppEvents {
  static Signal<bool>& Pause();  // true: sent to the background, false: back again
  static Signal<bool>& Focus();  // whether the player has it before his eyes, also while he types elsewhere
  static Signal<>& LowMemory();

  /// Raises the first two: the program goes to the background, or comes back.
  static void SetAway(bool isAway);
};

}  // namespace engine
