// What a player would find wrong with a window at first sight.
#pragma once

#include <string>
#include <vector>

namespace Brimwork {
class UIMediator;
}

struct WindowFault {
  std::string window;
  /// One word; docs/testing.md explains them.
  std::string kind;
  std::string detail;

  std::string ToString() const { return window + ' ' + kind + ": " + detail; }
  bool operator==(const WindowFault&) const = default;
};

/// Raw text keys, uneven numbers, missing sprites, blank buttons, texts that are cut off, too small or too
/// faint, and controls off the screen, as the window is in this frame.
std::vector<WindowFault> InspectWindow(const Brimwork::UIMediator& window);
