// RecentChange: a button has come to do something else by itself. Whoever taps it right then means what stood
// there before, so nothing is done, and he is asked to look again.
//
//   void Window::ShowNext() { _change.Mark(); ... }
//   void Window::OnBuy() { if (!_change.IsSeen()) return; ... }
#pragma once

#include "engine/input/touch_clock.h"
#include "game/ui/messages.h"

class RecentChange {
 public:
  void Mark() { _time = engine::TouchClock::Now(); }
  /// The player has brought it about himself, so his next tap means what he sees.
  void Forget() { _time = -1; }

  /// Tells the player about the change as long as he can't have noticed it.
  bool IsSeen(const char* message = "toast_offer_changed") const {
    constexpr double Noticed = 1;  // seconds
    const bool isSeen = engine::TouchClock::Now() - _time >= Noticed;
    if (!isSeen) Toast(message);
    return isSeen;
  }

 private:
  double _time = -1;
};
