// What the system tells the program about its own life.
#pragma once

#include "base/delegate.h"

namespace engine {

struct AppEvents {
  static Signal<bool>& Pause();  // true: sent to the background, false: back again
  static Signal<bool>& Focus();
  static Signal<>& LowMemory();
};

}  // namespace engine
