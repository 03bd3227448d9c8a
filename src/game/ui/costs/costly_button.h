// Which buttons take something from the player that he can't have back.
#pragma once

namespace engine {
class SceneObject;
}

/// A button with a price that isn't free, a red one, or the green one of a part that lists what it needs. Who has
/// clicked on while it came under his pointer doesn't mean it (QuickTaps).
bool IsCostlyButton(const engine::SceneObject& control);
