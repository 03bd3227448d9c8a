// The text lookup of the whole game.
//
//   Utils::I18N("id_level")                          // the text of a key; a missing one gives the key itself
//   Utils::I18N("id_num_day_ago", "0", days)         // names and values fill {0} or {name}
//   Utils::I18N("id_of", std::vector<std::string>{"5", "9"})   // fills {0}, {1}, ...
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/format.h"

namespace Utils {

std::string I18N(std::string_view source);

/// Name, value, name, value, ... An odd number of arguments is ignored.
std::string I18NWithPairs(std::string_view source, std::span<const FormatArgument> args);

std::string I18N(std::string_view source, const std::vector<std::string>& args);

template <class... A>
requires(sizeof...(A) > 0 && (std::is_convertible_v<const A&, FormatArgument> && ...)) std::string
    I18N(std::string_view source, const A&... args) {
  const FormatArgument list[] = {FormatArgument(args)...};
  return I18NWithPairs(source, list);
}

/// Fills {0}, {1}, ...; null stands for the empty text.
template <class... A>
std::string I18NEX(std::string_view source, const A&... args) {
  return I18N(source, std::vector<std::string>{ToText(args)...});
}

}  // namespace Utils
