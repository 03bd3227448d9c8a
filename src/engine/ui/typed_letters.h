// What the player is typing, for those who would take it from him.
#pragma once

#include "base/ref.h"

namespace engine {

class Button;
class InputField;
class SceneObject;

/// Whether an input field there holds letters that the player has typed since it was shown. A mere number is
/// soon typed again.
bool HoldsTypedLetters(const SceneObject& window);
/// As when he touches something else. False when he isn't typing.
bool EndTyping();
/// For a window that is there to be written in. Whoever has a mouse types into it at once; a phone opens its
/// keyboard when asked. Until the first letter it doesn't count as typing, and that letter takes the place of
/// what stands in a single line. Enter presses the button: one that costs nothing and asks nothing.
void OfferTyping(InputField& field, const Ref<Button>& onEnter = nullptr);

}  // namespace engine
