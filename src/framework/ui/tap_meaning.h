// TapMeaning: what a control of a window is to the player.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/scene/component.h"

namespace Brimwork {

/// Stands on a button that is the same in each row of a list and only gives, such as CLAIM. The row goes away
/// with the first tap, and whoever goes on tapping means the next one.
class AnyRowButton : public engine::Component {
 public:
  /// The row shows this one now. What was tapped for another one may still be under way, and doesn't lock it.
  void Serve(int64_t item);

 private:
  int64_t _item = 0;
};

/// The same text for the same deed. A list may show a row with another object once it is filled again, and
/// another row with the same one; a button may get another caption. Empty for what lies in no window, none for
/// what only locks something.
std::optional<std::string> TapMeaning(const engine::SceneObject& control);

}  // namespace Brimwork
