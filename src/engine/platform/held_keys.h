// Some input methods keep it to themselves when a key is let go.
#pragma once

namespace engine {

/// Ctrl and Shift end when the player lets them go, also while he puts a word together. Without this, the letters
/// that follow would be shortcuts, and clicks would select, until he changes to another window.
void WatchHeldKeys();

}  // namespace engine
