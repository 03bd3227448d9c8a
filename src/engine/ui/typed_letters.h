// What the player would lose if a window closed now.
#pragma once

namespace engine {

class SceneObject;

/// Whether an input field there holds letters that the player has typed since it was shown. A mere number is
/// soon typed again.
bool HoldsTypedLetters(const SceneObject& window);

}  // namespace engine
