// MiniMapParam: how the mini map is left again.
#pragma once

#include <string>

#include "base/delegate.h"
#include "util/coordinate.h"

struct MiniMapParam {
  std::string returnState;    // a game state, by its name
  Coordinate returnLocation;  // where that state is the kingdom
  /// Gets those two from the close button, and the kingdom's state with a tile from a tap on the map.
  Delegate<void(const std::string& state, const Coordinate& location)> callback;

  static MiniMapParam BackToKingdom(const Coordinate& location);
  static MiniMapParam BackToCity();

  bool ReturnsToKingdom() const;
  /// Where the player has come from: that location, or else his city.
  Coordinate StartLocation() const;
};
