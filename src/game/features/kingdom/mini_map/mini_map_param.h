// MiniMapParam: how the mini map is left again. Whoever opens it stores one among the state machine's
// parameters.
#pragma once

#include <string>

#include "base/delegate.h"
#include "util/coordinate.h"

struct MiniMapParam {
  std::string returnState;    // a game state, by its name
  Coordinate returnLocation;  // where that state is the kingdom
  Delegate<void(const std::string& state, const Coordinate& location)> callback;
};
