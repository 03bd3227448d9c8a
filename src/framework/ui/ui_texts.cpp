// Asks the game's localization.
#include "framework/ui/ui_texts.h"

#if __has_include("util/localization/localization.h")
#include "util/localization/localization.h"
namespace Brimwork::UITexts {
// Texts come from Localization when its header can be included. A build without it still works:
// each key then serves as its own text, and the language is en.
std::string Get(std::string_view key) {
  return Localization::Instance().Get(key, true);
}
std::string CurrentLanguage() {
  return Localization::Instance().CurrentLanguage();
}
}  // namespace Brimwork::UITexts
#else
namespace Brimwork::UITexts {
std::string Get(std::string_view key) {
  return std::string(key);
}
std::string CurrentLanguage() {
  return "en";
}
}  // namespace Brimwork::UITexts
#endif
