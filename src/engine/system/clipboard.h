// The text that the user has copied, shared with other programs where there is a window system.
#pragma once

#include <string>

namespace engine::Clipboard {

std::string GetText();
void SetText(const std::string& text);

}  // namespace engine::Clipboard
