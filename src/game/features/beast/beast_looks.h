// What the beasts' windows look alike by.
#pragma once

#include <string>

#include "framework/assets/visual_effect.h"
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
std::string OwnedOfNeeded(int64_t owned, int64_t needed, std::string (*format)(int64_t) = &std::to_string);

/// Plays an effect of the windows once, and tells when it is over; at once if it can't be had.
void PlayEffect(EffectCreater& effect, const std::string& name, engine::Transform& place,
                Delegate<void()> onEnd = {});

}  // namespace BeastLooks
