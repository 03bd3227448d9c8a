// Hands keys and what fills them to the current language.
#include "util/localization/i18n.h"

#include "util/localization/localization.h"

namespace Utils {

// Passes keys to the shared Localization object, alone, with named values or with numbered ones;
// an empty key gives the empty text without a lookup.
std::string I18N(std::string_view source) {
  return source.empty() ? std::string() : Localization::Instance().Get(source);
}

std::string I18NWithPairs(std::string_view source, std::span<const FormatArgument> args) {
  if (source.empty() || args.size() % 2 != 0) {
    return I18N(source);
  }
  Localization::Parameters parameters;
  // Two arguments make one entry: "0" and 5 become the pair "0", "5", which fills {0}.
  for (size_t i = 0; i < args.size(); i += 2) {
    parameters.emplace_back(ToText(args[i]), ToText(args[i + 1]));
  }
  return Localization::Instance().GetWithPara(source, parameters);
}

std::string I18N(std::string_view source, const std::vector<std::string>& args) {
  return source.empty() ? std::string() : Localization::Instance().GetWithMultyContents(source, args);
}

}  // namespace Utils
