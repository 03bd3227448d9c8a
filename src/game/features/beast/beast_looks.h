// What the beasts' windows look alike by.
#pragma once

#include <string>

#include "game/ui/kit.h"

namespace BeastLooks {

/// A dark card: the green and red of benefits' values are made for one.
inline Pane DarkCard(Pane parent, Binding binding = {}) {
  return parent.Card(std::move(binding)).On("sp_panel_dark").Light();
}

inline Pane DarkScroll(Pane parent) {
  return parent.Scroll().On("sp_panel_dark").Light();
}

/// "3/5", with the first number in red while it is too small.
std::string OwnedOfNeeded(int64_t owned, int64_t needed);

}  // namespace BeastLooks
