// The device's clipboard.
#pragma once

#include <string>
#include <string_view>

namespace engine {

struct Clipboard {
  static std::string GetText();
  static void SetText(std::string_view text);
};

}  // namespace engine
