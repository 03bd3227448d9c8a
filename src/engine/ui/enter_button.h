// EnterButton: on an input field, the button that belongs to it. The Enter key presses that, and the field stays
// ready for the next line, also when the button itself is tapped.
#pragma once

#include "engine/ui/button.h"

namespace engine {

class EnterButton : public Component {
 public:
  Ref<Button> button;
  /// Whoever holds Shift then means a new line, which is a blank here.
  bool sendsLines = false;
};

}  // namespace engine
