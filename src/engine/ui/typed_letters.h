// What the player is typing, for those who would take it from him.
#pragma once

namespace engine {

class SceneObject;

/// Whether an input field there holds letters that the player has typed since it was shown. A mere number is
/// soon typed again.
bool HoldsTypedLetters(const SceneObject& window);
/// As when he touches something else. False when he isn't typing.
bool EndTyping();

}  // namespace engine
