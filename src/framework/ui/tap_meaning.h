// TapMeaning: what a control of a window is to the player.
#pragma once

#include <string>

namespace engine {
class SceneObject;
}

namespace Brimwork {

/// The same text for the same deed. A list may show a row with another object once it is filled again, and
/// another row with the same one; a button may get another caption. Empty for what lies in no window.
std::string TapMeaning(const engine::SceneObject& control);

}  // namespace Brimwork
