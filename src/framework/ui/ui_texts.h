// Texts of the language files, for windows.
#pragma once

#include <string>
#include <string_view>

namespace Brimwork::UITexts {

std::string Get(std::string_view key);
std::string CurrentLanguage();

}  // namespace Brimwork::UITexts
